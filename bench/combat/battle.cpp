#include "combat/battle.h"

#include <algorithm>

#include "act/system/act_layer_utils.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "audio/act_runtime_sound_player.h"
#include "combat/skill/skill_manager.h"
#include "config/tables/xml_manager.h"
#include "engine/core/constants/battle_attri_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/world/async_mgr.h"
#include "engine/start/bare_driver.h"
#include "foundation/crypto/secrets.h"
#include "lua/api/bound_classes.h"
#include "lua/driver/lua_driver.h"
#include "net/definitions/def_parser.h"
#include "net/messages/pluto.h"
#include "platform/core/mailbox.h"
#include "platform/physics/terrain_collider.h"
#include "platform/render/camera.h"
#include "platform/scene/frame.h"
#include "platform/types/type_registry.h"
#include "proto/codec/data_serializer.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "support/sample_assets.h"
#include "support/sample_definitions.h"

using namespace platform;

namespace bench {
namespace {
constexpr int32_t Guard = 1, Warrior = 1;  // model and vocation, of the content

// The slash of the content, but without its stun and its push.
constexpr int32_t Slash = 9001;  // the skill, and its action
constexpr const char* SlashRow = R"(
  <spell><row><id>9001</id><sp_level>1</sp_level><cd>600,300,0</cd><search_type>1</search_type>
    <search_region_type>2</search_region_type><search_region_arg>300</search_region_arg>
    <search_tgt_type2>1</search_tgt_type2><target_filter_orders>0,1</target_filter_orders>
    <face_lock_mode>1</face_lock_mode><actions>9001</actions><action_active_time>150</action_active_time>
    <action_probs>10000</action_probs><action_cut_time>500</action_cut_time>
    <events>1001,1,0;1001,3,-1;1001,7,-1</events><sound_events>1001,6,-1</sound_events></row></spell>)";
constexpr const char* ActionRow = R"(
  <spell_action><row><id>9001</id><effect_events>1001,8,0;1001,9,0</effect_events>
    <region_judge_time>3</region_judge_time><attack_region_type>1</attack_region_type>
    <attack_region_arg>300,120,200</attack_region_arg><target_type2>1</target_type2>
    <target_max_count>3</target_max_count><dmg_type>1</dmg_type></row></spell_action>)";

constexpr int64_t ManyHitPoints = 1'000'000'000'000;

// One class, whose methods do nothing.
constexpr const char* Script = R"(
  local nothing = function() end
  local Person = setmetatable({}, {__index = function() return nothing end})
  Person.__index = Person
  function CSCALL_CREATE_ENTITY() return setmetatable({}, Person) end)";

void MakeMeadow() {
  const Ref<SceneObject> land = SceneObject::Create("land");
  land->SetLayer(ACTLayerUtils::Instance().Terrain);
  const Ref<Terrain> terrain = land->Add<Terrain>();
  land->Add<TerrainCollider>()->SetTerrain(terrain);
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->GetTransform().SetLocalPlacement({{0, 15, -40}, Quaternion::FromEuler({20, 0, 0})});
  eye->Add<Camera>()->isMain = true;
}

// The bytes of a server's call to the player, with a record.
template <class Record> std::string Call(std::string_view method, const Record& record) {
  net::MessageWriter call;
  call.Push(MSGIDType::MSGID_CLIENT_RPC_RESP);
  call.Push(static_cast<uint16_t>(Pluto::CurrentEntity()->TryGetClientMethod(method)->FuncID));
  call.PushCounted(DataSerializer::Write(record));
  return std::string(call.Bytes());
}

void Hear(std::string& message) { Pluto::Decode(message).HandleData(); }
}  // namespace

void StartGame() {
  engine::BareDriver::Create();
  LuaDriver::BindClasses.Set<&lua_api::BindClasses>();
  SceneObject::Create("scripts")->Add<LuaDriver>();  // without the content's own scripts
  LuaDriver::Instance()->DoString(Script);
  test::StartSampleAssets();
  test::LoadSampleDefinitions();
  ACTLayerUtils::Init();
  AsyncMgr::Instance().IsAsync = false;
  ACTSystemAdapter::InitACTSystem({});
  ACTSystemDriver::GetInstance()->SoundPlayer = std::make_unique<ACTRuntimeSoundPlayer>();
  const TypeRegistry& types = TypeRegistry::Instance();
  EntityMgr::Instance().RegisterDefaultEntityType(types.Get("EntityCreature"));
  EntityMgr::Instance().RegisterEntityType("PlayerAvatar", types.Get("EntityPlayer"));
}

Battle::Battle(Judge judge) : judge(judge) {
  StartGame();
  XMLManager::OverrideData("spell", SlashRow);
  XMLManager::OverrideData("spell_action", ActionRow);
  MakeMeadow();
  EntityMgr::Instance().CreateClientEntity("PlayerAvatar", {});
  EntityPlayer::Shared().battleServerMode = judge != Judge::Client;
  MakeFighters();
  LearnWhatIsTold();
}

void Battle::MakeFighters() {
  constexpr int PairsInARow = 10;
  constexpr float BetweenPairs = 4, BetweenEnemies = 1.5f;
  while (fighters.size() < Fighters) {
    const int number = static_cast<int>(fighters.size()), pair = number / 2, side = number % 2;
    const Vector3 corner{(pair % PairsInARow - PairsInARow / 2) * BetweenPairs, 0,
                         (pair / PairsInARow - PairsInARow / 2) * BetweenPairs};
    Fighter fighter = Ref(EntityMgr::Instance().CreateClientEntity("Avatar", {})).As<EntityCreature>();
    fighter->position = corner + Vector3::Forward * (BetweenEnemies * side);
    fighter->vocation = Warrior;
    fighter->faction_id = fighter->clientCamp = 1 + side;
    fighter->SetBattleAttributes({battle_attri_config::ATTRI_ID_HIT_RATE, battle_attri_config::ATTRI_ID_LEVEL,
                                  battle_attri_config::ATTRI_ID_PHY_ATK_BASE},
                                 {10000, 1, 100});
    fighter->SetCurHp(ManyHitPoints);
    fighter->SetActor(Guard);
    fighters.push_back(fighter);
  }
  while (!std::ranges::all_of(fighters, [](const Fighter& fighter) { return bool(fighter->actor); })) {
    Mailbox::Instance().Settle();
    Frame::Step(1.0 / Frames);
  }
  for (int frame = 0; frame < Frames; ++frame) Frame::Step(1.0 / Frames);  // until all stand still
}

void Battle::LearnWhatIsTold() {
  // With this key the same bytes can be read again and again.
  foundation::Secrets::Use("wireKey = 0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0");
  Pluto::CurrentEntity() = DefParser::Instance().GetEntityByName("Avatar");
  for (size_t i = 0; i < fighters.size(); ++i) {
    constexpr float CmPerMetre = 100;
    const uint32_t caster = fighters[i]->id, target = fighters[i ^ 1]->id;
    const Vector3 place = fighters[i]->position * CmPerMetre;
    const auto x = static_cast<int32_t>(place.x), z = static_cast<int32_t>(place.z);
    told.push_back(
        {Call("OtherCastSpellResp", PbSpellOtherCastSpellResp{.caster_id = caster,
                                                              .spell_id = Slash,
                                                              .pos_x = x,
                                                              .pos_z = static_cast<uint32_t>(z),
                                                              .target_id = target}),
         Call("SpellActionResp",
              PbSpellAction{.caster_id = caster, .spell_id = Slash, .action_id = Slash, .target_id = target}),
         Call("SpellDamageResp",
              PbSpellDamageInfo{.caster_id = caster,
                                .spell_id = Slash,
                                .action_id = Slash,
                                .damages = {{.target_id = target, .damage = 100, .events = 1}},
                                .ent_x = x,
                                .ent_z = z})});
  }
}

void Battle::PlaySecond() {
  for (int frame = 0; frame < Frames; ++frame) {
    if (judge != Judge::Nobody) Fight(frame);
    Frame::Step(1.0 / Frames);
  }
}

// The fighters' turns are spread over the second.
void Battle::Fight(int frame) {
  constexpr int UntilAction = 5, UntilHit = 10;
  const auto forThose = [&](int delay, const auto& act) {
    for (size_t i = (frame + Frames - delay) % Frames; i < fighters.size(); i += Frames) act(i);
  };
  if (judge == Judge::Client)
    return forThose(0, [&](size_t i) { fighters[i]->skillManager->PlaySkill(Slash); });
  forThose(0, [&](size_t i) { Hear(told[i].cast); });
  forThose(UntilAction, [&](size_t i) { Hear(told[i].action); });
  forThose(UntilHit, [&](size_t i) { Hear(told[i].hit); });
}

bool Battle::IsFierce() const {
  const auto countThose = [this](const auto& test) { return std::ranges::count_if(fighters, test); };
  const auto casting =
      countThose([](const Fighter& it) { return !it->skillManager->GetCurSkillSubjects().empty(); });
  const auto struck = countThose([](const Fighter& it) { return it->cur_hp() < ManyHitPoints; });
  return casting > Fighters / 3 && (judge == Judge::Server || struck == Fighters);
}
}  // namespace bench
