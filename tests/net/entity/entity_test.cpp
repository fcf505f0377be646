/*
 * Drives entities through the gate on repeated actions, the script binding, the setters and
 * handlers found by name, and the transform. The fixture registers Hero with the type registry and
 * makes servers the proxy that calls go out to. A call that is sent and the RPCWait event of a
 * call that is refused are both noted in servers.calls, so their order can be compared. Act sets
 * the time that the hero's clock reads, tries action 9 and takes what was noted.
 */
#include "net/entity/entity.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/table_text/table_codec.h"
#include "foundation/text/format.h"
#include "net/proxy/local_proxy.h"
#include "platform/script/binding.h"
#include "platform/script/lua_state.h"
#include "support/game_test.h"

namespace {
using namespace platform;
using std::string;
using test::Lines, test::Raises;
using testing::ElementsAre;

struct Hero : Entity {
  void OnHit(int32_t damage, std::string_view by) { hits.push_back(fmt::format("{} {}", damage, by)); }

  int16_t hp = 0;
  std::vector<string> hits;
};

class Entities : public test::GameTest {
 protected:
  // Notes each call as "cast 9 {1=5}".
  struct Servers : LocalProxy {
    // A table is packed with its keys, so {5, 'x'} becomes {1=5,2=s001x}; other arguments go
    // through ToText, which turns true into True.
    void RpcCall(std::string_view funcName, const List& args) override {
      string& call = calls.emplace_back(funcName);
      for (const Value& arg : args) {
        const auto* table = arg.GetIf<std::shared_ptr<LuaTable>>();
        call += ' ' + (table ? CommonUtils::PackLuaTable(**table) : foundation::ToText(arg));
      }
    }
    void OnWait() { calls.emplace_back("wait"); }
    uint64_t Now() { return now; }

    std::vector<string> calls;
    uint64_t now = 0;
  };

  Entities() {
    // Some entries are there to be refused: hits has only a getter, Jump is no Handler, and Twice
    // and TWICE differ in nothing but case.
    TypeRegistry::Instance()
        .Add<Hero, Entity>("Hero")
        .Field("hp", &Hero::hp)
        .Property("hits", [](const Hero& hero) { return hero.hits; })
        .Handler("OnHit", &Hero::OnHit)
        .Method("Jump", [](Hero&) {})
        .Handler("Twice", [](Hero&) {})
        .Handler("TWICE", [](Hero&, int32_t) {});
    ServerProxy::Switch(servers);
    EventDispatcher::AddEventListener<&Servers::OnWait>(RPCEvents::Instance().RPCWait, &servers);
  }

  // What goes out, or "wait".
  string Act(Entity& entity, uint64_t now) {
    servers.now = now;
    entity.ActionRpcCall("act", 9, {});
    // Taking the list empties it for the next call, and at(0) throws if the action was neither
    // sent nor refused.
    return std::exchange(servers.calls, {}).at(0);
  }

  Servers servers;
};

TEST_F(Entities, RefuseAnActionUntilItsAnswerOrForFiveSeconds) {
  constexpr const char* Sent = "act 9 {}";
  Entity hero, pet;
  hero.timeStamp = decltype(hero.timeStamp)::Of<&Servers::Now>(&servers);
  EXPECT_EQ(Act(hero, 3000), Sent);
  EXPECT_EQ(Act(hero, 3000), Sent);

  // The first call after registering goes out and starts the wait at 3000. Registering again does
  // not restart it: 7999 is 4999 ms later and refused, 8000 is 5000 ms later and passes.
  hero.RegisterWait(9);
  EXPECT_EQ(Act(hero, 3000), Sent);
  hero.RegisterWait(9);
  EXPECT_EQ(Act(hero, 7999), "wait");
  EXPECT_EQ(Act(hero, 8000), Sent);
  EXPECT_EQ(Act(hero, 7000), Sent);  // a clock that was set back

  // None of these answers ends the wait: 9 as a double, a text or an int64 does not count, and 8
  // is another action. The wait runs from 7000, so 7001 is refused.
  for (const Value& other : {Value(9.0), Value("9"), Value(int64_t{9}), Value(int32_t{8})}) {
    pet.RpcCallResp("done", {other});
  }
  pet.RpcCallResp("done", {});
  EXPECT_EQ(Act(hero, 7001), "wait");
  // The pet receives the answer and the hero is let through, so waits are shared between entities.
  // The registration stays, and the call at 7001 starts the next wait.
  pet.RpcCallResp("done", {uint16_t{9}, 1});
  EXPECT_EQ(Act(hero, 7001), Sent);
  EXPECT_EQ(Act(hero, 7001), "wait");
  hero.isOpenWait = false;
  EXPECT_EQ(Act(hero, 7001), Sent);

  hero.ClearWait(9);
  EXPECT_EQ(Act(pet, 0), Sent);  // a pet has no clock
  EXPECT_EQ(Act(pet, 0), "wait");
}

TEST_F(Entities, AreCalledByScripts) {
  LuaState lua;
  lua.BindAll();
  Hero hero;
  lua.Globals().Set("hero", hero);
  // The second cast meets the wait of the first, whereas ListRpcCall goes out with the same 9
  // during that wait. The time does not fit 32 bits, so it is an int64 made from text. Lua counts
  // from 1, so columns[4] holds the position.
  lua.RunChunk(R"(
    hero.OnEnterWorldCB = function() hero:RpcCall('enter', {true, 'x'}) end
    hero:OnEnterWorld()
    hero.timeStamp = function() return int64.new('1700000000000') end
    hero:RegisterWait(9)
    for i = 1, 2 do hero:ActionRpcCall('cast', 9, {5, 'x'}) end
    hero:ListRpcCall('list', 9, {10, 20})
    hero:SetPosition({x = 1, y = 2, z = 3})
    assert(hero.localToWorldMatrix.columns[4].z == 3))");
  EXPECT_TRUE(hero.isInWorld);
  EXPECT_THAT(servers.calls,
              ElementsAre("enter True x", "cast 9 {1=5,2=s001x}", "wait", "list 9 {1=10,2=20}"));

  // The returned lambda copies script, because the parameter is gone by the time it runs.
  const auto run = [&](std::string_view script) { return [&, script] { lua.RunChunk(script); }; };
  EXPECT_THAT(run("hero:ListRpcCall('list', 9, {'x'})"), Raises("ListRpcCall expects"));
  EXPECT_THAT(run("hero:ActionRpcCall('cast', 8, {print})"), Raises("a function cannot be sent"));
  EXPECT_THAT(run("hero.timeStamp = function() return 'noon' end hero:ActionRpcCall('cast', 9, {})"),
              Raises("uint64"));
}

TEST_F(Entities, FindSettersAndHandlersByName) {
  Hero hero;
  // The second round must log nothing. Names without a handler are passed over silently too, as
  // the log taken further down shows.
  for (int i = 0; i < 2; ++i) {
    hero.RegisterPropertySetDelegate(Conversion<int16_t>::shape, "hp");
    hero.RegisterPropertySetDelegate(Conversion<uint32_t>::shape, "owner_id");
    for (const char* name : {"onhit", "jump", "ClearWait", "missing"}) hero.RegisterMethodDelegate(name);
  }
  hero.GetPropertySetDelegate("hp")->Set(&hero, uint32_t{70});
  hero.GetPropertySetDelegate("owner_id")->Set(&hero, 3);
  EXPECT_EQ(hero.hp, 70);
  EXPECT_EQ(hero.owner_id, 3u);

  // The lookup ignores case. The hero is the first parameter, so it also leads the message, and
  // the uint8 5 is converted to int32.
  const Overload* onHit = hero.GetMethodDelegate("onhit");
  EXPECT_EQ(onHit->Signature(), "(Hero, int32, text)");
  EXPECT_TRUE(onHit->CallByMessage(List{hero, uint8_t{5}, "wolf"}));
  EXPECT_THAT(hero.hits, ElementsAre("5 wolf"));
  for (const char* name : {"jump", "ClearWait", "missing"})
    EXPECT_FALSE(hero.GetMethodDelegate(name)) << name;

  hero.RegisterPropertySetDelegate(Conversion<int16_t>::shape, "mp");
  hero.RegisterPropertySetDelegate(Conversion<int32_t>::shape, "canBeAttached");
  hero.RegisterPropertySetDelegate(Conversion<std::vector<string>>::shape, "hits");
  // Without regard to case this fits both Twice and TWICE, so neither is taken.
  hero.RegisterMethodDelegate("twice");
  EXPECT_THAT(TakeLog(), Lines("委托设置失败 mp\n", "委托设置失败 canBeAttached\n", "委托设置失败 hits\n",
                               "Entity方法委托设置失败 "));
  for (const char* name : {"mp", "canBeAttached", "hits"})
    EXPECT_FALSE(hero.GetPropertySetDelegate(name)) << name;
  EXPECT_FALSE(hero.GetMethodDelegate("twice"));
}

TEST_F(Entities, RegisterOnceForTheirClass) {
  struct Rider : Hero {
    Rider() {
      // This constructor runs four times, for two captains and two riders, yet the missing mp is
      // logged once: the callback runs once for the class, and later objects find its setters.
      RegisterForClass([this] {
        for (const char* name : {"hp", "mp"}) RegisterPropertySetDelegate(Conversion<int16_t>::shape, name);
      });
    }
  };
  struct Captain : Rider {
    Captain() {
      // Rider's part is built first, so a captain has hp from there. Its own mp is found although
      // Rider's attempt at that name failed.
      RegisterForClass([this] {
        RegisterPropertySetDelegate(Conversion<uint32_t>::shape, "owner_id");
        RegisterPropertySetDelegate(Conversion<int16_t>::shape, "mp");
      });
    }
    int16_t mp = 0;
  };
  TypeRegistry::Instance().Add<Captain, Hero>("Captain").Field("mp", &Captain::mp);
  for (int i = 0; i < 2; ++i) {
    Captain captain;
    const Rider rider;
    for (const char* name : {"hp", "owner_id", "mp"}) EXPECT_TRUE(captain.GetPropertySetDelegate(name));
    EXPECT_TRUE(rider.GetPropertySetDelegate("hp") && !rider.GetPropertySetDelegate("owner_id"));

    // A setter registered outside RegisterForClass belongs to one object, so the second captain
    // does not see the pet_eid of the first.
    EXPECT_FALSE(captain.GetPropertySetDelegate("pet_eid")) << "another one's own";
    captain.RegisterPropertySetDelegate(Conversion<uint32_t>::shape, "pet_eid");
    EXPECT_TRUE(captain.GetPropertySetDelegate("pet_eid") && captain.GetPropertySetDelegate("hp"));
  }
  EXPECT_THAT(TakeLog(), Lines("委托设置失败 mp\n"));
}

TEST_F(Entities, TellWhereTheyStand) {
  Entity entity;
  EXPECT_EQ(entity.localToWorldMatrix(), Matrix());
  EXPECT_EQ(entity.rotation.w, 1);
  entity.SetPosition({1, 2, 3});
  entity.SetEuler({0, 90, 0});
  // A quarter turn about y takes (0, 0, 1) to (1, 0, 0), and the position (1, 2, 3) is added to
  // that.
  EXPECT_EQ(entity.localToWorldMatrix().TransformPoint({0, 0, 1}), Vector3(2, 2, 3));
}
}  // namespace
