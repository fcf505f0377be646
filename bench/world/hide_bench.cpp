#include <algorithm>

#include "act/actor/act_actor.h"
#include "act/system/act_system_adapter.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/world/async_mgr.h"
#include "engine/start/bare_driver.h"
#include "lua/api/bound_classes.h"
#include "lua/driver/lua_driver.h"
#include "platform/scene/frame.h"
#include "platform/types/type_registry.h"
#include "support/comparison.h"
#include "support/sample_assets.h"
#include "support/sample_definitions.h"
#include "support/world.h"
#include "world/entity/entity_creature.h"
#include "world/player/hide_setting.h"

namespace {
using namespace platform;

constexpr int Others = 500;

// One class, whose methods do nothing.
constexpr const char* Script = R"(
  local nothing = function() end
  local Person = setmetatable({}, {__index = function() return nothing end})
  Person.__index = Person
  function CSCALL_CREATE_ENTITY() return setmetatable({}, Person) end)";

// Other players of the content.
struct Crowd {
  Crowd() {
    constexpr int32_t Guard = 1, Warrior = 1;  // model and vocation
    engine::BareDriver::Create();
    LuaDriver::BindClasses.Set<&lua_api::BindClasses>();
    SceneObject::Create("scripts")->Add<LuaDriver>();  // which needs no main script
    LuaDriver::Instance()->DoString(Script);
    test::StartSampleAssets();
    test::LoadSampleDefinitions();
    ACTLayerUtils::Init();
    AsyncMgr::Instance().IsAsync = false;
    ACTSystemAdapter::InitACTSystem({});
    PlayerSettingManager::GetInstance().maxScreenPlayerCount = Others;
    EntityMgr& registry = EntityMgr::Instance();
    registry.RegisterDefaultEntityType(TypeRegistry::Instance().Get("EntityCreature"));
    for (uint32_t id = 1; id <= Others; ++id) {
      Entity& made = registry.CreateEntity(EntityMgr::ClientEntityIDMax + id, "Avatar", {});
      players.push_back(Ref(made).As<EntityCreature>());
      players.back()->vocation = Warrior;
      players.back()->isLoadImmediately = true;
      players.back()->SetActor(Guard);
    }
    while (!std::ranges::all_of(players, [](const auto& player) { return bool(player->actor); }))
      Frame::Step(1 / 30.0);
  }

  const bench::World world;
  std::vector<Ref<EntityCreature>> players;
};

void HideBySetting(benchmark::State& state) {
  const Crowd crowd;
  const auto& settings = HideSetting::All();
  const HideSetting& setting = *std::ranges::find(settings, "SetHideOtherPlayer", &HideSetting::name);
  for (auto _ : state) {
    for (const int32_t mode : {HideSetting::Hide, HideSetting::Show}) setting.Set(mode);
  }
}

void HideEach(benchmark::State& state) {
  const Crowd crowd;
  for (auto _ : state) {
    for (const bool isVisible : {false, true}) {
      for (const Ref<EntityCreature>& player : crowd.players) player->SetActorVisible(isVisible);
    }
  }
}

const bench::Row HideSwitch({.name = "hide_switch",
                             .measured = HideBySetting,
                             .atMost = 1.5,
                             .baseline = HideEach,
                             .baselineText = "SetActorVisible on each of 500 players"});
}  // namespace
