/*
 * Runs the commands that the tables give to buffs. The constructor turns the constant table of
 * effects into a map from command text to function, and `ExecEffects` looks up each command of a
 * list, wraps its texts as arguments and calls the function on the creature. Some commands reach
 * beyond the creature, to the camera, the time scale or the scripts. A command may end the very
 * creature it works on, so whoever goes on after such a call first asks a `Stay` that was taken
 * before it.
 */
#include "combat/buff/buffer_effect_handler.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_time_scale_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/buff/condition_event_manager.h"
#include "combat/managers/control_ui.h"
#include "combat/move/move_manager.h"
#include "combat/range/entity_filter.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "lua/driver/tell_scripts.h"
#include "platform/core/singleton.h"
#include "platform/data/contains.h"
#include "platform/math/scalar.h"
#include "view/camera/camera_manager.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
// The arguments of a command, as they were written. Asking for one that is missing or no number raises.
class Arguments {
 public:
  // Nothing is parsed here. A text that no command asks for is never checked, so a malformed
  // surplus argument does no harm.
  explicit Arguments(const std::vector<std::string>& texts) : texts(texts) {}

  size_t Count() const { return texts.size(); }
  const std::string& Text(size_t place) const {
    // Places count from 0 in the code but from 1 in the message: `Text(0)` of an empty list
    // reports argument 1.
    if (place >= texts.size()) throw Error("argument {} is missing", place + 1);
    return texts[place];
  }
  template <class Number> Number Get(size_t place) const {
    return foundation::ParseNumber<Number>(Text(place));
  }
  int32_t Int(size_t place) const { return Get<int32_t>(place); }
  float Float(size_t place) const { return Get<float>(place); }

  // Calls the method with as many arguments as it takes.
  template <class Target, class... Args> void PassTo(Target& target, void (Target::*method)(Args...)) const {
    // The method's own signature sets how many arguments are read and as what types. A method with
    // two parameters reads places 0 and 1, ignores a third text and raises if there is only one.
    PassTo(target, method, std::index_sequence_for<Args...>());
  }

 private:
  // `decay_t` lets a parameter taken by const reference be parsed as a plain value. C++ doesn't
  // fix the order in which the arguments are evaluated, so of two bad ones either may be reported.
  template <class Target, class... Args, size_t... Places>
  void PassTo(Target& target, void (Target::*method)(Args...), std::index_sequence<Places...>) const {
    (target.*method)(Get<std::decay_t<Args>>(Places)...);
  }

  // Only a reference, so the object mustn't outlive the list. `ExecEffects` makes one for the
  // length of a single call.
  const std::vector<std::string>& texts;
};
}  // namespace

// It stands outside the unnamed namespaces because `Find`, a member of the handler, returns a
// pointer to it.
struct BuffEffect {
  int32_t name;                       // the id of its text
  enum Buffs { Client, Both } buffs;  // which buffs have it: the client's own, or the server's, too
  void (*run)(EntityCreature& creature, const Arguments& arguments);
};

namespace {
using Creature = EntityCreature;

// Commands that are a single call of the creature, or of one of its managers.
template <auto Method> void Own(Creature& creature, const Arguments& arguments) {
  // The method is a template argument, so each command gets a plain function of the signature that
  // `run` needs, with no state of its own.
  arguments.PassTo(creature, Method);
}
template <auto Method> void Scale(Creature& creature, const Arguments& arguments) {
  arguments.PassTo(creature.scale, Method);
}
template <auto Manager, auto Method> void Its(Creature& creature, const Arguments& arguments) {
  // The manager is dereferenced unasked, so the creature must have it.
  arguments.PassTo(*(creature.*Manager), Method);
}

// ---- Hit points ----

// As if the server had said so. At 0 the creature dies, even if it had none before.
void SetHP(Creature& creature, double hp) {
  // Taken before the attribute changes, because that may already end the creature. Only if `stay`
  // still holds may the creature be asked for its hit points.
  const PooledManager::Stay stay(*creature.stateManager);
  // `clamp` needs an upper bound that isn't below the lower one, hence the inner `max` for a
  // negative `max_hp`. With 900 of 1000, adding 250 gives 1150 and so 1000; taking 950 gives -50
  // and so 0.
  const auto newHp = std::clamp<int64_t>(ToInt<int64_t>(hp), 0, std::max<int64_t>(creature.max_hp, 0));
  VornWorld::SynEntityAttr(creature, EntityPropertyDefine::Instance().cur_hp, newHp);
  if (stay && creature.cur_hp() == 0) creature.stateManager->SetState(CreatureStateId::Death, true);
}

void AddHP(Creature& creature, const Arguments& arguments) {
  // The sum is made in double, so a large amount can't overflow before `SetHP` limits it.
  SetHP(creature, static_cast<double>(creature.cur_hp()) + arguments.Int(0));
}

// The argument is a fraction and not a percentage, and the change is cut towards zero: 0.1 of 1255
// adds 125, and -0.1 takes 125.
void AddHPPer(Creature& creature, const Arguments& arguments) {
  const double delta = std::trunc(arguments.Get<double>(0) * static_cast<double>(creature.max_hp));
  SetHP(creature, static_cast<double>(creature.cur_hp()) + delta);
}

// ---- Its model ----

// Without a model nothing happens.
void PlayAction(Creature& creature, const Arguments& arguments) {
  if (creature.actor) creature.actor->animationController->PlayAction(arguments.Int(0));
}
// The argument is the name of a state. If the model has gone on to another one meanwhile, that
// isn't interrupted.
void StopAction(Creature& creature, const Arguments& arguments) {
  if (!creature.actor) return;
  ACTAnimationController& animation = *creature.actor->animationController;
  if (animation.IsInState(arguments.Text(0))) animation.ReturnReady();
}
void PauseAction(Creature& creature, const Arguments& arguments) {
  if (creature.actor) creature.actor->animationController->PauseTo(arguments.Int(0));
}

template <bool IsVisible> void ShowWeapon(Creature& creature, const Arguments&) {
  if (creature.actor) creature.actor->boneController->SetWeaponSlotVisible(IsVisible);
}
void PackUpWeapon(Creature& creature, const Arguments& arguments) {
  if (creature.actor) creature.actor->equipController->PackUpWeapon(arguments.Int(0) != 0);
}

void ChangeGravity(Creature& creature, const Arguments& arguments) {
  // This replaces the value and remembers no earlier one, so a buff that is to restore it needs a
  // second command with the number.
  if (creature.actor) creature.actor->actorController->gravity = arguments.Float(0);
}

void ChangeMaterial(Creature& creature, const Arguments& arguments) {
  // The cast gives null for an event of another kind, and then nothing plays. Both arguments are
  // read before the model is asked for, so a malformed one raises even without a model.
  const auto event = std::dynamic_pointer_cast<const ACTEventChangeMaterial>(
      ACTRunTimeData::GetEventBySkillIDAndEventIdx(arguments.Int(0), arguments.Int(1)));
  if (event && creature.actor) creature.actor->materialAnimationController->PlayMaterialAnimation(*event);
}

// ---- Its moves and its skills ----

void StopHorizontal(Creature& creature, const Arguments&) { creature.moveManager->Stop(); }
// Two calls of the same manager, and the first may end it; hence the `Stay`, which
// `StopHorizontal` with its single call can do without.
void StopMovement(Creature& creature, const Arguments&) {
  const PooledManager::Stay stay(*creature.moveManager);
  creature.moveManager->Stop();
  if (stay) creature.moveManager->StopVertical();
}

// Setting and unsetting are one call with opposite signs, 1 and -1, for the state in the first
// argument.
template <int32_t Change> void ChangeState(Creature& creature, const Arguments& arguments) {
  creature.stateManager->AccumulateState(arguments.Int(0), Change);
}

void CastSpell(Creature& creature, const Arguments& arguments) {
  creature.skillManager->PlaySkill(arguments.Int(0));
}

void AddBuff(Creature& creature, const Arguments& arguments) {
  // Marked as the client's own, like the buff that asks for it, since only such buffs have this
  // command.
  creature.bufferManager->AddBuffer(arguments.Int(0), arguments.Float(1), {.isClient = true});
}

void AddShieldAgainst(Creature& creature, const Arguments& arguments) {
  // The order of the arguments isn't that of the fields: 90, 0, 3, 11, 12, 13 means an angle of
  // 90, three hits and the buffs 11 to 13. The second one isn't read but has to be there to keep
  // the places. The whole record is replaced, so an earlier shield leaves nothing behind and the
  // count starts anew.
  creature.skillManager->shieldAgainstData = {
      .isShieldAgainst = true,
      .maxHitCount = arguments.Int(2),
      .angle = arguments.Int(0),
      .curHitCount = 0,
      .buffIdList = {arguments.Int(3), arguments.Int(4), arguments.Int(5)}};
}

// The angle, the limit and the buffs keep their old values, so they mean something only while
// `isShieldAgainst` is true.
void DelShieldAgainst(Creature& creature, const Arguments&) {
  ShieldAgainstData& shield = creature.skillManager->shieldAgainstData;
  shield.isShieldAgainst = false;
  shield.curHitCount = 0;
}

void SetSuperArmorLevel(Creature& creature, const Arguments& arguments) {
  creature.superArmorLevel = arguments.Int(0);
}
// A negative number takes back what was added. A set in between doesn't keep the sum: add 2, set
// 5, add -2 leaves 3.
void AddSuperArmorLevel(Creature& creature, const Arguments& arguments) {
  creature.superArmorLevel += arguments.Int(0);
}

// Between these two the creature gets that buff whenever it lands.
void StartBuffEvent(Creature& creature, const Arguments& arguments) {
  // For other kinds of event nothing happens, and the second argument isn't even read.
  if (ConditionEventType{arguments.Int(0)} == ConditionEventType::OnGround)
    creature.conditionEventManager->AddBuffOnGround(arguments.Int(1));
}
void EndBuffEvent(Creature& creature, const Arguments& arguments) {
  // It ends by the same call with `NoBuff`. Which buff was started doesn't matter, as the second
  // argument isn't read.
  if (ConditionEventType{arguments.Int(0)} == ConditionEventType::OnGround)
    creature.conditionEventManager->AddBuffOnGround(ConditionEventManager::NoBuff);
}

// ---- What the player sees ----

void CameraShake(Creature& creature, const Arguments& arguments) {
  enum { ForPlayer, ForEverybody };
  constexpr size_t CountPlace = 3;
  constexpr int32_t AnyCount = -1;
  const int32_t whose = arguments.Int(0);
  // A shake for the player needs the creature to be the player himself. Numbers other than these
  // two shake nothing.
  if (whose != ForEverybody && !(whose == ForPlayer && creature.IsPlayer())) return;
  // The count is optional: 1, 2, 500 shakes for everybody over half a second with `AnyCount`, and
  // a fourth argument would take its place.
  const int32_t count = arguments.Count() > CountPlace ? arguments.Int(CountPlace) : AnyCount;
  CameraManager::GetInstance().ShakeCamera(arguments.Int(1), arguments.Float(2) / config::MsPerSecond, count);
}

// The creature isn't asked for, so this works on the player's camera whoever has the buff.
void CameraStretch(Creature&, const Arguments& arguments) {
  arguments.PassTo(CameraManager::GetInstance(), &CameraManager::StretchCamera);
}

void ControlCamera(Creature& creature, const Arguments& arguments) {
  enum { Back, Drag };
  constexpr float Metres = 10;
  if (!creature.IsPlayer()) return;
  CameraManager& camera = CameraManager::GetInstance();
  const int32_t mode = arguments.Int(0);
  if (mode == Back) camera.ChangeToLastMotion();
  // Only this mode needs the model, whose slot the camera takes; going back works without one.
  if (mode == Drag && creature.actor)
    camera.ChangeToDragSkillMotion(creature.actor->boneController->GetCameraSlot(), Vector3::One, Metres);
}

// The time scale belongs to no creature. A negative rate counts as 0, and the second argument is
// in milliseconds: 0.5 and 2000 ask for a rate of one half for two seconds.
void AddTimeScale(Creature&, const Arguments& arguments) {
  const float seconds = static_cast<float>(arguments.Int(1)) / config::MsPerSecond;
  ACTTimeScaleManager::GetInstance().KeepTimeScale(std::max(0.0f, arguments.Float(0)), seconds);
}

void DelTimeScale(Creature&, const Arguments&) { ACTTimeScaleManager::GetInstance().CancelTimeScale(); }

void ControlInterface(Creature& creature, const Arguments& arguments) {
  enum { Show, Hide };
  // 0 shows the part, and any other number hides it, not only `Hide`. For other creatures the
  // arguments stay unread.
  if (creature.IsPlayer()) ControlUI(arguments.Int(0) == Show, InterfacePart{arguments.Int(1)});
}

constexpr int32_t TakesShape = 1;  // any other number ends the transformation

void SetTransform(Creature& creature, const Arguments& arguments) {
  constexpr std::string_view Function = "CSCALL_ON_NORMAL_TRANSFORM";
  // The second argument is needed only for taking a shape, so a command that ends the
  // transformation may leave it out.
  if (arguments.Int(0) == TakesShape) {
    TellScripts(Function, creature.id, true, arguments.Int(1));
  } else {
    TellScripts(Function, creature.id, false);
  }
}

void SetAngelTransform(Creature& creature, const Arguments& arguments) {
  // Here the scripts get one flag for both cases and no number of a shape.
  TellScripts("CSCALL_ON_ANGEL_TRANSFORM", creature.id, arguments.Int(0) == TakesShape);
}

// The player's target becomes whoever stands nearest to him, of those around the place where his aimed skill
// strikes. If his present target is there, he keeps it.
void SetLockTarget(Creature& creature, const Arguments& arguments) {
  constexpr int32_t Nearest = 1;
  constexpr float Everywhere = 10000;
  if (!creature.IsPlayer() || arguments.Int(0) != Nearest) return;
  std::vector<uint32_t> found;
  EntityFilter::GetEntitiesInCylinderRange(found,
                                           Matrix::Compose(creature.pickUpSkillPosition, {}, Vector3::One),
                                           arguments.Float(1), arguments.Float(2));
  // This comes before the search, so a present target is kept even if somebody else stands nearer.
  if (Contains(found, creature.target_id())) return;
  uint32_t chosen = 0;
  float best = Everywhere;
  for (const uint32_t id : found) {
    const float distance = Distance(VornWorld::GetEntity(id)->position, creature.position);
    // The distance counts from the creature, though the range lies around the aimed place. He
    // can't choose himself, and of two at the same distance the first found stays: at 4, 2 and 2
    // metres it is the second.
    if (id == creature.id || distance >= best) continue;
    chosen = id;
    best = distance;
  }
  // If nobody else was found, the old target stays, even though it is outside the range.
  if (chosen != 0) creature.SetTargetId(chosen);
}

// For commands that the tables may name, but that change nothing in the client.
void Nothing(Creature&, const Arguments&) {}

constexpr auto Client = BuffEffect::Client;
constexpr auto Both = BuffEffect::Both;
// Pointers to members, which `Its` takes as a template argument to find the manager in whichever
// creature it is given.
constexpr auto Moves = &Creature::moveManager;
constexpr auto Skills = &Creature::skillManager;

// Effects go by the id of the text that is their command. Where the function has another name, that text
// stands behind it.
constexpr BuffEffect Effects[] = {
    {11048, Client, AddHP},
    {11049, Client, AddHPPer},
    {11050, Client, Nothing},        // AddAttri
    {11051, Both, ChangeState<1>},   // SetState
    {11052, Both, ChangeState<-1>},  // UnsetState
    {11053, Both, CastSpell},
    {11054, Both, Its<Skills, &SkillManager::AddAdjustSkillID>},           // AddAdjustSpell
    {11055, Both, Its<Skills, &SkillManager::RemoveAdjustSkillID>},        // DelAdjustSpell
    {11056, Both, Its<Skills, &SkillManager::AddAdjustSkillActionID>},     // AddSpellAction
    {11057, Both, Its<Skills, &SkillManager::RemoveAdjustSkillActionID>},  // DelSpellAction
    {11058, Both, PlayAction},
    {11059, Both, StopAction},
    {11060, Both, Its<Moves, &MoveManager::AddSpeedMlp>},     // AddSpeedRate
    {11061, Both, Its<Moves, &MoveManager::RemoveSpeedMlp>},  // DelSpeedRate
    {11062, Both, CameraShake},
    {11063, Both, CameraStretch},
    {11064, Both, Nothing},  // AddShader
    {11065, Both, Nothing},  // DelShader
    {11066, Client, AddBuff},
    {11067, Both, Nothing},  // AddNotice
    {11068, Both, Nothing},  // DelNotice
    {11069, Both, AddTimeScale},
    {11070, Both, DelTimeScale},
    {11071, Both, Scale<&ModelScale::AddFactor>},     // AddScaleRate
    {11072, Both, Scale<&ModelScale::RemoveFactor>},  // DelScaleRate
    {11073, Both, Own<&Creature::BreakCurSkill>},     // BreakSpells
    {11074, Both, ChangeGravity},
    {11075, Both, StopHorizontal},
    {11076, Both, Its<Moves, &MoveManager::StopVertical>},
    {11077, Client, StopMovement},
    {11078, Client, ShowWeapon<true>},   // ShowWeapon
    {11079, Client, ShowWeapon<false>},  // HideWeapon
    {11080, Client, PackUpWeapon},
    {11081, Both, AddShieldAgainst},
    {11082, Both, DelShieldAgainst},
    {11083, Both, Its<Moves, &MoveManager::Jump>},  // SetJumpSpeed
    {11084, Both, ControlInterface},                // ControlUI
    {11085, Both, StartBuffEvent},
    {11086, Both, EndBuffEvent},
    {11087, Client, ControlCamera},
    {11088, Client, SetLockTarget},
    {11089, Both, SetTransform},  // SetTransformt
    {11090, Both, PauseAction},
    {11091, Both, ChangeMaterial},
    {11092, Client, SetSuperArmorLevel},
    {11093, Client, AddSuperArmorLevel},
    {11094, Both, SetAngelTransform},
};
}  // namespace

BufferEffectHandler& BufferEffectHandler::GetInstance() { return Singleton<BufferEffectHandler>(); }

BufferEffectHandler::BufferEffectHandler() {
  // The map points into the constant table, which lasts as long as the program, so nothing has to
  // be freed. Were two ids to have the same text, the later entry would win.
  for (const BuffEffect& effect : Effects) effects[a10001::GetString(effect.name)] = &effect;
}

void BufferEffectHandler::ExecEffects(EntityCreature& creature, bool isClientBuff,
                                      std::span<const BufferEffectData> list) const {
  // It has to be taken before the first command, since any of them may end the buff manager.
  const PooledManager::Stay stay(*creature.bufferManager);
  for (const auto& [name, values] : list) {
    const BuffEffect* const effect = Find(name, isClientBuff);
    // An unknown command and one that this buff may not use are both passed over without a word,
    // and the list goes on.
    if (!effect) continue;
    try {
      effect->run(creature, Arguments(values));
    } catch (const std::exception& error) {
      // The first failure ends the list: the commands before it have taken effect, and those after
      // it don't run. The message shows the whole command, such as AddHP(abc), followed by the
      // reason.
      throw Error("{}({}): {}", name, fmt::join(values, ","), error.what());
    }
    // After this neither the creature nor the rest of the list may be touched.
    if (!stay) return;
  }
}

const BuffEffect* BufferEffectHandler::Find(std::string_view name, bool isClientBuff) const {
  const auto found = effects.find(name);
  // A client's buff may use each command in the table, a server's buff only those marked `Both`.
  // So AddHP from a server's buff gives null, while CastSpell is found for either.
  const bool isKnown = found != effects.end() && (isClientBuff || found->second->buffs == BuffEffect::Both);
  return isKnown ? found->second : nullptr;
}
