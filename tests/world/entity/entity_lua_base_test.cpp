/*
 * Checks the bridge between an entity and its script object. OnInit has the script function
 * CSCALL_CREATE_ENTITY build that object, later events, attribute changes and server calls are
 * passed to it, and OnLeaveWorld lets go of it. The scripts here record what reaches them, with
 * types, so that the tests can compare the calls and their order. Other tests cover failing or
 * absent script functions, an entity that ends during its own call, and a script state that is
 * already gone.
 */
#include "world/entity/entity_lua_base.h"

#include "foundation/table_text/cs_lua_table_utils.h"
#include "foundation/time/global.h"
#include "net/codec/v_object.h"
#include "platform/core/pool.h"
#include "platform/physics/box_collider.h"
#include "platform/types/type_registry.h"
#include "support/allocations.h"
#include "support/script_test.h"
#include "world/entity/entity_account.h"
#include "world/entity/entity_drop_items.h"
#include "world/entity/entity_player.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class ScriptedEntity : public ScriptTest {
 protected:
  // Show writes a value with its type, so that the number 7 and the string 7 differ, and sorts the
  // entries of a table because `pairs` has no fixed order. CSCALL_CREATE_ENTITY keeps its result
  // in the global `hero`, which lets later scripts change or clear its functions. The asserts on
  // self fail if a function is called without the object as its first argument.
  ScriptedEntity() {
    RunMain(R"(
      function Show(value)
        if type(value) ~= 'table' then return type(value) .. ' ' .. tostring(value) end
        local entries = {}
        for key, item in pairs(value) do entries[#entries + 1] = tostring(key) .. '=' .. Show(item) end
        table.sort(entries)
        return '{' .. table.concat(entries, ', ') .. '}'
      end

      function CSCALL_CREATE_ENTITY(entityType, entity)
        Record('create', entityType, entity.id)
        hero = Recorder('hero', 'OnEnterWorld', 'OnEnterSpace', 'OnCellAttached', 'OnLeaveSpace',
                        '__release__', '__reuse__', '__desctor__', 'OnLeaveWorld', 'sync_time_resp')
        function hero:__setattr__(name, value) assert(self == hero) Record('set', name, Show(value)) end
        function hero:__setattr64__(name, value) Record('set64', name, Show(value)) end
        function hero:__setattrstable__(attributes) Record('setall', Show(attributes)) end
        function hero:hear(...) assert(self == hero) Record('hear', Show({...})) end
        hero.on_mail_action_resp = hero.hear
        return hero
      end)");
  }

  // Id and type must be set before OnInit, since the creating script function reads them.
  // TakeCalls then drops the record of that creation, and a test starts with an empty list.
  template <class T = EntityLuaBase> std::unique_ptr<T> Make() {
    auto entity = std::make_unique<T>();
    entity->id = 7;
    entity->entityType = "Avatar";
    entity->OnInit();
    TakeCalls();
    return entity;
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
};

TEST_F(ScriptedEntity, HearsOfItsLife) {
  EntityDropItems hero;
  hero.id = 7;
  hero.entityType = "Chest";
  hero.OnInit();
  hero.OnEnterWorld();
  hero.OnEnterSpace();
  hero.OnCellAttached();
  hero.OnLeaveSpace();
  // Release and reuse keep the script object and merely switch isInWorld off and on; the script
  // gets the new id 8 with __reuse__. OnLeaveWorld is the real end: the script hears __desctor__,
  // then OnLeaveWorld, and luaEntity is empty afterwards.
  hero.OnRelease();
  EXPECT_FALSE(hero.isInWorld);
  hero.OnReuse(8);
  EXPECT_TRUE(hero.isInWorld);
  hero.OnLeaveWorld();
  EXPECT_FALSE(hero.luaEntity());
  EXPECT_THAT(TakeCalls(), ElementsAre("create(Chest, 7)", "hero:OnEnterWorld()", "hero:OnEnterSpace()",
                                       "hero:OnCellAttached()", "hero:OnLeaveSpace()", "hero:__release__()",
                                       "hero:__reuse__(8)", "hero:__desctor__()", "hero:OnLeaveWorld()"));
}

TEST_F(ScriptedEntity, HearsEachTypeOfTheServersAsChangeAndAsArgument) {
  // 64-bit integers take two ways. As a change they go to __setattr64__ as decimal text, whatever
  // their size. As an argument, 7 becomes a plain number, but -9007199254740993 is -(2^53 + 1),
  // which a double cannot hold, so it arrives as userdata with all its digits. In the packed
  // table, s003 announces three bytes, so the quote, the backslash and the n are plain text.
  const struct {
    Value value;
    std::string_view change, argument;
  } cases[] = {
      {"Ann", "set(it, string Ann)", "string Ann"},
      {int8_t{-128}, "set(it, number -128)", "number -128"},
      {uint16_t{65535}, "set(it, number 65535)", "number 65535"},
      {uint32_t{4294967295}, "set(it, number 4294967295)", "number 4294967295"},
      {int64_t{7}, "set64(it, string 7)", "number 7"},
      {int64_t{-9007199254740993}, "set64(it, string -9007199254740993)", "userdata -9007199254740993"},
      {uint64_t{18446744073709551615u}, "set64(it, string 18446744073709551615)",
       "userdata 18446744073709551615"},
      {1.5f, "set(it, number 1.5)", "number 1.5"},
      {0.1, "set(it, number 0.1)", "number 0.1"},
      {true, "set(it, boolean true)", "boolean true"},
      {ToBytes("a'b"), "set(it, string a'b)", "string a'b"},
      {CSLuaTableUtils::ParseLuaTable("{1={s001a=s003'\\n}}"), "set(it, {1={a=string '\\n}})",
       "{1={a=string '\\n}}"},
  };
  const auto hero = Make();
  for (const auto& [value, change, argument] : cases) {
    hero->SetAttr("it", value);
    hero->RpcCallResp("hear", {value});
    EXPECT_THAT(TakeCalls(), ElementsAre(change, fmt::format("hear({{1={}}})", argument)));
  }
  hero->SetAttr("it", nullptr);  // a table that did not parse
  hero->RpcCallResp("hear", {});
  // The whole table reaches the script in a single call of __setattrstable__, not as one change
  // for each attribute.
  hero->SetAttrsByLuaTable("return {hp=1,name='Ann',}");
  EXPECT_THAT(TakeCalls(),
              ElementsAre("set(it, nil nil)", "hear({})", "setall({hp=number 1, name=string Ann})"));
}

TEST_F(ScriptedEntity, PassesNumbersOnWithoutAllocating) {
  const auto hero = Make();
  // The recording functions would allocate by themselves, so empty ones take their place before
  // the count.
  Run("function hero:__setattr__() end function hero:__setattr64__() end");
  const Value hp = 300, exp = int64_t{4200};
  const auto change = [&] {
    hero->SetAttr("cur_hp", hp);
    hero->SetAttr("exp", exp);
  };
  // One round goes uncounted, so that what is set up at the first use does not enter the count.
  change();
  EXPECT_EQ(CountAllocations(change), 0u);
}

// A backslash before an n is no line feed, and a quote behind it ends no text.
TEST_F(ScriptedEntity, GetsMailsWithoutTheirLineBreaks) {
  // The text mixes real control characters with backslashes that merely look like escapes, and
  // with quotes around a call that would run if the text were pasted into Lua source. It is 25
  // bytes long, so its packed form starts with s025.
  const std::string text = "a\r\n\tb\\n\\\n'..f()..'\\\\r\\009";
  const auto table = CSLuaTableUtils::ParseLuaTable(fmt::format("{{1=s{:03}{}}}", text.size(), text));
  const auto hero = Make();
  // For this function name, CR, LF and tab vanish from the strings inside the table: a, CR, LF,
  // tab, b becomes ab. The backslash before a removed line feed stays, and so does the line feed
  // in "x\ny", which is an argument of its own. The same table sent to `hear` arrives unchanged.
  hero->RpcCallResp("on_mail_action_resp", {table, "x\ny"});
  hero->RpcCallResp("hear", {table});
  EXPECT_THAT(TakeCalls(), ElementsAre("hear({1={1=string ab\\n\\'..f()..'\\\\r\\009}, 2=string x\ny})",
                                       fmt::format("hear({{1={{1=string {}}}}})", text)));
}

TEST_F(ScriptedEntity, FreesTheTablesOfACallThatFails) {
  const auto hero = Make();
  // `kept` holds its values weakly, so a table stays in it just as long as something else refers
  // to it. A reference that the bridge forgot to release after the error would keep the table
  // alive through the collection, and the last assert would fail.
  Run(R"(
    kept = setmetatable({}, {__mode = 'v'})
    function hero.hear(_, ...) for _, it in ipairs({...}) do kept[#kept + 1] = it end error('no') end
    function hero:__setattr__(_, it) kept[#kept + 1] = it error('no') end)");
  const auto table = CSLuaTableUtils::ParseLuaTable("{1=2}");
  // The two kinds of call treat a script error differently: RpcCallResp logs it and returns, while
  // SetAttr lets it through to the caller.
  hero->RpcCallResp("hear", {table, table});
  EXPECT_THAT(TakeLog(), Lines("RpcCallResp Error: function name: hear"));
  EXPECT_THAT([&] { hero->SetAttr("bag", table); }, Raises("no"));
  LuaDriver::Instance()->GetState().CollectGarbage();
  Run("assert(next(kept) == nil)");
}

TEST_F(ScriptedEntity, ReportsWhatTheScriptsLack) {
  const auto hero = Make();
  // Lua allows fields to be cleared while `pairs` walks over them. The object itself remains, but
  // without functions: OnEnterWorld and RpcCallResp report that, while the three ways to set
  // attributes stay silent.
  Run("for name in pairs(hero) do hero[name] = nil end");
  hero->OnEnterWorld();
  hero->SetAttr("hp", 1);
  hero->SetAttr("exp", int64_t{1});
  hero->SetAttrsByLuaTable("return {}");
  hero->RpcCallResp("hear", {1});
  hero->RpcCallResp("", {});
  EXPECT_THAT(TakeLog(),
              Lines("OnEnterWorld function not found in luaState!",
                    "RpcCallResp: function hear is not exist!", "RpcCallResp Error: empty function name"));
  hero->SetAttrs();
  EXPECT_THAT(TakeLog(), Lines("SetAttrs;废弃的接口，不应进入这里！！"));

  // Without the creating function the entity has no script object at all. OnInit reports it once,
  // and each later call names the entity's id, here 7.
  Run("CSCALL_CREATE_ENTITY = nil");
  const auto stray = Make();
  stray->OnEnterWorld();
  stray->SetAttr("hp", 1);
  EXPECT_THAT(TakeLog(), Lines("function CSCALL_CREATE_ENTITY is not exsit", "_luaEntity is null: 7",
                               "_luaEntity is null: 7"));
}

TEST_F(ScriptedEntity, MayEndInsideItsOwnCalls) {
  const auto hero = Make();
  LuaDriver::Instance()->GetState().Globals().Set("entity", *hero);
  hero->OnLeaveWorldCB = Action<>();
  // The callback runs before the script's own OnEnterWorld. As it ends the entity, that function
  // must not be called any more, and so it is absent from the expected calls.
  Run("entity.OnEnterWorldCB = function() entity:OnLeaveWorld() end");
  hero->OnEnterWorld();
  EXPECT_THAT(TakeCalls(), ElementsAre("hero:__desctor__()", "hero:OnLeaveWorld()"));

  hero->OnInit();
  // Here the entity gives up its script object while a function of that object is still running
  // with a table argument. RpcCallResp has to finish without using the object again.
  Run("function hero:hear() entity:OnLeaveWorld() end");
  const auto table = CSLuaTableUtils::ParseLuaTable("{1=2}");
  hero->RpcCallResp("hear", {table});
  EXPECT_FALSE(hero->luaEntity());

  hero->OnInit();
  // `other` is no field of hero, so looking it up runs __index, which ends the entity before the
  // function is even called. The lookup still returns `print`, so the caller holds a function but
  // no longer an entity.
  Run("setmetatable(hero, {__index = function() entity:OnLeaveWorld() return print end})");
  hero->RpcCallResp("other", {table});
  EXPECT_FALSE(hero->luaEntity());
}

TEST_F(ScriptedEntity, IsSilentOnceTheScriptsHaveEnded) {
  const auto hero = Make();
  // The script state goes first and the entity outlives it, as may happen at shutdown. There is
  // nothing to compare: each call, even a new OnInit, must simply return without touching the dead
  // state.
  LuaDriver::Instance()->Destroy();
  hero->OnEnterWorld();
  hero->SetAttr("hp", 1);
  hero->SetAttr("exp", int64_t{1});
  hero->SetAttrsByLuaTable("return {}");
  hero->RpcCallResp("hear", {CSLuaTableUtils::ParseLuaTable("{1=2}")});
  hero->OnLeaveWorld();
  hero->OnInit();
}

TEST_F(ScriptedEntity, TellsThePlayerFromTheOthers) {
  const auto hero = Make(), other = Make();
  other->entityType = "Monster";
  LuaDriver::Instance()->GetState().Globals().Set("entity", *hero);
  EXPECT_TRUE(hero->IsAvatar());
  EXPECT_FALSE(other->IsAvatar());
  EXPECT_FALSE(hero->IsPlayer());

  EntityPlayer player;
  // One entity is put into both roles, so that the flag alone decides the answer: while
  // IsPlayerCanDelActor is true he is not the ShowPlayer, and once it is false he is.
  EntityPlayer::Shared() = {.Player = player, .ShowPlayer = player};
  EXPECT_TRUE(player.IsPlayer());
  EXPECT_FALSE(player.IsShowPlayer());
  Run("assert(EntityLuaBase.IsPlayerCanDelActor) EntityLuaBase.IsPlayerCanDelActor = false");
  EXPECT_TRUE(player.IsShowPlayer());
  EXPECT_FALSE(hero->IsShowPlayer());
}

TEST_F(ScriptedEntity, IsCalledByScripts) {
  const auto hero = Make<EntityDropItems>();
  const Ref<SceneObject> camp = SceneObject::Create("camp");
  camp->GetTransform().SetPosition({5, 0, 0});
  LuaState& lua = LuaDriver::Instance()->GetState();
  lua.Globals().Set("entity", *hero);
  lua.Globals().Set("camp", *camp);
  // `hero == nil` puts false into the table, a value that must not be lost as if it were nil. The
  // 64-bit number is 2^53 + 1, so one digit would change if it passed through a double.
  Run(R"(
    assert(entity.luaEntity == hero)
    entity:SetModelIds({1, 2})
    entity:SetAttr64('exp', int64.new('9007199254740993'))
    entity:SetAttr('bag', {hero == nil})
    entity:CreateTempCube({x = 1, y = 2, z = 3}, camp))");
  EXPECT_THAT(TakeCalls(), ElementsAre("set64(exp, string 9007199254740993)", "set(bag, {1=boolean false})"));
  const Ref<BoxCollider> box = camp->GetInChildren<BoxCollider>();
  EXPECT_FALSE(box->IsEnabled());
  // The cube is a child of the camp at (5, 0, 0), yet stands at (1, 2, 3) and not at (6, 2, 3):
  // the point is meant in the world, not relative to the parent.
  EXPECT_EQ(box->GetOwner().GetTransform().GetPosition(), Vector3(1, 2, 3));
}

TEST_F(ScriptedEntity, TakesTheTimeForTheAccount) {
  const auto account = Make<EntityAccount>();
  const Overload* handler = account->GetMethodDelegate("sync_time_resp");
  ASSERT_TRUE(handler);
  // The handler is found by name and takes the entity as the first item of the list. The clock
  // keeps the milliseconds, while the script gets whole seconds: 1893456000999 becomes 1893456000.
  handler->CallByMessage(List{*account, int64_t{1893456000999}});
  EXPECT_THAT(TakeCalls(), ElementsAre("hero:sync_time_resp(1893456000)"));
  EXPECT_EQ(Global::serverTimeStamp(), 1893456000999u);

  // 999 ms make zero whole seconds, -5000 is negative, and 4294967296000 ms are 2^32 seconds, one
  // more than an unsigned 32-bit number holds. Each is refused with an error before the scripts
  // hear of it.
  for (const int64_t broken : {int64_t{999}, int64_t{-5000}, int64_t{4294967296000}}) {
    EXPECT_THAT([&] { account->sync_time_resp(broken); }, Raises("cannot be the server's time")) << broken;
  }
  EXPECT_THAT(TakeCalls(), IsEmpty());
}
}  // namespace
}  // namespace test
