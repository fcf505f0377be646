#include "engine/core/entity/entity_mgr.h"

#include "engine/core/entity/entity_property_manager.h"
#include "engine/core/entity/registry_test.h"
#include "engine/core/world/vorn_world.h"
#include "net/messages/pluto.h"
#include "net/proxy/local_proxy.h"
#include "net/proxy/remote_proxy.h"

namespace {
using namespace platform;
using test::Actor, test::Lines, test::Raises;
using testing::ElementsAre, testing::IsEmpty;

constexpr uint32_t FirstOfServers = EntityMgr::ClientEntityIDMax;

struct Registry : test::RegistryTest {
  Entity& Make(uint32_t id, std::string_view type = "Monster") { return registry.CreateEntity(id, type, {}); }
  static const std::vector<uint32_t>& Ids() { return VornWorld::EntityIDs().items; }
};

TEST_F(Registry, TakesAnEntityThroughItsLife) {
  const auto name = Action<Entity&>::Unowned([](Entity& entity) { entity.SetAttr("name", "rat"); });
  EXPECT_EQ(registry.CreateClientEntity("Monster", name).id, 1u);
  EXPECT_EQ(TakeNotes(), "1 OnInit, 1 SetAttr name=rat, 1 OnEnterWorld, ");
  registry.OnEnterScene();
  EXPECT_EQ(registry.CreateClientEntity("Rock", {}).id, 2u);
  EXPECT_EQ(TakeNotes(), "1 OnEnterSpace, 2 OnInit, 2 OnEnterWorld, 2 OnEnterSpace, ");

  Make(2);  // the id is known, so this stays a rock
  EXPECT_EQ(VornWorld::GetEntity(2)->entityType, "Rock");
  EXPECT_EQ(TakeNotes(), "2 OnEnterWorld, 2 OnEnterSpace, ");
  EXPECT_EQ(Pluto::GetEntity(1)->Name, "Monster");
  EXPECT_EQ(Pluto::GetEntity(2), nullptr);

  registry.OnLeaveScene();
  registry.DestroyEntity(1);
  registry.DestroyEntity(1);
  EXPECT_EQ(TakeNotes(), "1 OnLeaveSpace, 2 OnLeaveSpace, 1 OnLeaveWorld, ");
  EXPECT_THAT(Ids(), ElementsAre(2));
  EXPECT_EQ(VornWorld::Entities().Count(), 1);
}

TEST_F(Registry, SurvivesWhatHooksRaise) {
  const auto fail = [](Entity&) { throw Error("no way"); };
  registry.CreateEntity(1, "Monster", Action<Entity&>::Unowned(fail));
  EXPECT_EQ(TakeNotes(), "1 OnInit, 1 OnEnterWorld, ");
  EXPECT_THAT(TakeLog(), Lines("CreateClientEntity error:entityID:1:Monster:no way"));

  On("OnLeaveWorld", fail);
  registry.DestroyEntity(1);
  EXPECT_THAT(TakeLog(), Lines("no way"));
  On("OnInit", fail);
  EXPECT_THAT([&] { Make(2); }, Raises("no way"));
  EXPECT_THAT(Ids(), IsEmpty());
}

TEST_F(Registry, HasOnePlayerAndOneShowEntity) {
  Make(1, "PlayerAvatar");
  On("OnLeaveWorld", [&](Actor& leaving) { EXPECT_TRUE(registry.HasEntity(leaving.id + 1)); });
  Make(2, "PlayerAvatar");
  Make(3, "SkillShowAvatar");
  Make(4, "SkillShowAvatar");
  EXPECT_THAT(Ids(), ElementsAre(2, 4));
  EXPECT_EQ(VornWorld::Player()->id, 2u);

  On("OnLeaveWorld", [](Actor&) { EXPECT_FALSE(VornWorld::Player()); });
  registry.DestroyEntity(2);
  EXPECT_FALSE(registry.IsCurrentEntity(2));
  registry.DestroyEntity(4);
  Make(4, "SkillShowAvatar");  // the role is free, so nobody ends
  EXPECT_THAT(Ids(), ElementsAre(4));
}

TEST_F(Registry, LetsEveryHookCreateAndDestroy) {
  On("OnLeaveWorld", [&](Actor& self) { registry.DestroyEntity(self.id); });
  On("OnEnterSpace", [&](Actor& self) {
    registry.DestroyEntity(self.id);
    registry.DestroyEntity(2);
    if (self.id == 1) Make(4, "Rock");
    self.SetAttr("name", "ghost");  // its memory is still there
  });
  for (const uint32_t id : {1, 2, 3}) Make(id);
  TakeNotes();
  registry.OnEnterScene();
  EXPECT_THAT(Ids(), IsEmpty());
  EXPECT_EQ(TakeNotes(),
            "1 OnEnterSpace, 1 OnLeaveWorld, 2 OnLeaveWorld, 4 OnInit, 4 OnEnterWorld, 4 OnEnterSpace, "
            "4 OnLeaveWorld, 4 SetAttr name=ghost, 1 SetAttr name=ghost, "
            "3 OnEnterSpace, 3 OnLeaveWorld, 3 SetAttr name=ghost, ");
}

TEST_F(Registry, AnAttributeReachesHookSetterAndListenersUntilOneDestroysTheEntity) {
  Entity& rat = Make(1);
  EntityPropertyManager& listeners = EntityPropertyManager::Instance();
  const auto listen = [&](Entity& entity) {
    listeners.AddEventListener(entity, "level",
                               Action<>::Unowned([] { Actor::GetStage().notes += "heard, "; }));
  };
  listen(rat);
  TakeNotes();
  VornWorld::SynEntityAttr(rat, "level", uint16_t{3});
  EXPECT_EQ(TakeNotes(), "1 SetAttr level=3, 1 level 3, heard, ");

  for (const char* hook : {"SetAttr", "level"}) {
    Entity& entity = Make(1);
    listen(entity);
    On(hook, [&](Actor& self) { registry.DestroyEntity(self.id); });
    TakeNotes();
    registry.SetAttr(entity, "level", uint16_t{3});
    EXPECT_EQ(TakeNotes(), hook == std::string("SetAttr") ? "1 SetAttr level=3, 1 OnLeaveWorld, "
                                                          : "1 SetAttr level=3, 1 level 3, 1 OnLeaveWorld, ");
    Actor::GetStage().acts.clear();
  }
}

// An entity that still waits for its arrival never comes.
TEST_F(Registry, KnowsWhoSurvivesASceneAndWhoAClose) {
  struct Case {
    bool hasPlayer;
    std::function<void()> end;
    std::vector<uint32_t> survivors;
  };
  const auto changeScene = [&] { registry.DestroyAllOtherEntities(); };
  const auto close = [] { RemoteProxy::DestroyAllOtherServerEntities(); };
  enum : uint32_t { Player = FirstOfServers, Monster, Pet, Mine, Foreign, Model = 10, Show, Rock };
  const Case cases[] = {{true, changeScene, {Player, Pet, Mine, Model, Show}},
                        {false, changeScene, {Show}},
                        {true, close, {Player, Model, Show, Rock}},
                        {false, close, {Model, Show, Rock}}};
  for (const auto& [hasPlayer, end, survivors] : cases) {
    if (hasPlayer) Make(Player, "PlayerAvatar").pet_eid = Pet;
    Make(Monster);
    Make(Pet);
    Make(Mine, "Peri").owner_id = Player;
    Make(Foreign, "Peri").owner_id = Monster;
    Make(Model, "UIShowEntity");
    Make(Show, "SkillShowAvatar");
    Make(Rock, "Rock");
    Arrive(FirstOfServers + 100, "Monster");
    end();
    Step();
    EXPECT_EQ(Ids(), survivors);

    TakeNotes();
    registry.DestroyAllEntities();
    EXPECT_THAT(Ids(), IsEmpty());
    EXPECT_FALSE(registry.CurrentEntity());
    EXPECT_EQ(std::ranges::count(TakeNotes(), ','), std::ssize(survivors));
  }
}

TEST_F(Registry, GivesClientIdsAnewWhenTheyRunOut) {
  constexpr uint32_t Last = ClientIDs::End - 1;
  EXPECT_TRUE(VornWorld::IsClientEntity(Make(Last)));
  EXPECT_FALSE(VornWorld::IsClientEntity(Make(Last + 1)));
  Make(1);
  ClientIDs ids(Last - 1);
  EXPECT_EQ(ids.Take(VornWorld::Entities()), Last);
  EXPECT_EQ(ids.Take(VornWorld::Entities()), 2u);
}

TEST_F(Registry, CallsTheServerForThePlayerAlone) {
  struct Servers : LocalProxy {
    void RpcCall(std::string_view function, const List& args) override {
      calls.push_back(fmt::format("{}/{}", function, args.size()));
    }
    std::vector<std::string> calls;
  } servers;
  ServerProxy::Switch(servers);
  VornWorld::RpcCall("say_req", {"hi"});
  EXPECT_THAT(TakeLog(), Lines("say_req"));
  VornWorld::CreateEntity("PlayerAvatar", {});
  EXPECT_THAT(TakeLog(), Lines("CreateEntity:PlayerAvatar"));
  VornWorld::RpcCall("say_req");
  EXPECT_THAT(servers.calls, ElementsAre("say_req/0"));
}
}  // namespace
