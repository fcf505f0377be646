/*
 * Runs buff commands on creatures and checks what they change. Do parses command text and hands it
 * to BufferEffectHandler; Try wraps Do between two calls of Look, which describes a creature as a
 * list of texts, and returns the texts that differ. Cases holds the expected difference for each
 * run of commands, and two tests walk through it, one for a client's buffs and one for a server's.
 * The others cover hit point limits, malformed commands, landings, reuse of a creature's parts,
 * the camera and the choice of a target.
 */
#include "combat/buff/buffer_effect_handler.h"

#include <fmt/ranges.h>

#include <set>

#include "act/actor/act_actor.h"
#include "act/system/act_time_scale_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "platform/core/clock.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "support/tables.h"
#include "view/camera/camera_manager.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// A command marked ThePlayer must leave a monster unchanged even when it has a model, while one
// marked AModel is expected to do nothing to a creature without one.
enum class Needs { Nobody, AModel, ThePlayer };

// What commands do to a creature that walks and rises, with an empty left hand. A creature that lacks what a
// command needs stays as it is.
constexpr struct Case {
  // States are shown as a hexadecimal mask: setting 4 and 10 gives 1 << 4 | 1 << 10, which is 410.
  // A state set twice must be unset twice to go. DelAdjustSpell removes only the first match, so
  // 7, 8, 7 becomes 8, 7. AddHPPer(0.25) takes 250.25 from the maximum of 1001, cuts it to 250 and
  // adds it to the monster's 100.
  const char* commands;
  // Only the net result counts, so the text is empty when a later command takes back what an
  // earlier one did.
  const char* changes;
  Needs needs = Needs::Nobody;
} Cases[] = {
    {"AddHP(-30)", "hp 70"},
    {"AddHPPer(0.25)", "hp 350"},
    {"AddAttri(1,2)", ""},
    {"SetState(4);SetState(10)", "states 410"},
    {"SetState(4);SetState(4);UnsetState(4)", "states 10"},
    {"SetState(4);UnsetState(4);UnsetState(4)", ""},
    {"CastSpell(7)", "casts 7"},
    {"AddAdjustSpell(7);AddAdjustSpell(8);AddAdjustSpell(7);DelAdjustSpell(7)", "skills [8, 7]"},
    {"AddSpellAction(7);AddSpellAction(8);DelSpellAction(7);DelSpellAction(9)", "actions [8]"},
    {"PlayAction(78)", "plays win", Needs::AModel},
    {"StopAction(idle)", "plays ready; ready", Needs::AModel},
    {"StopAction(run)", ""},
    {"AddSpeedRate(0.5);AddSpeedRate(2);DelSpeedRate(0.5)", "speeds [2]"},
    {"CameraShake(1,3,60000)", "shake 3"},
    {"CameraShake(0,3,60000,9)", "shake 3", Needs::ThePlayer},
    {"CameraShake(2,3,60000)", ""},
    {"AddShader();DelShader();AddNotice();DelNotice()", ""},
    {"AddBuff(1001,500)", "speeds [0.5]; buffs [1001]"},
    {"AddTimeScale(0.5,60000)", "time 0.5"},
    {"AddTimeScale(-0.5,60000)", "time 0"},
    {"AddTimeScale(0.5,60000);DelTimeScale()", ""},
    {"AddScaleRate(2);AddScaleRate(3);DelScaleRate(2)", "size 3", Needs::AModel},
    {"BreakSpells()", ""},
    {"ChangeGravity(3)", "gravity 3", Needs::AModel},
    {"StopHorizontal()", "mode 1", Needs::AModel},
    {"StopVertical()", "rises 0", Needs::AModel},
    {"StopMovement()", "mode 1; rises 0", Needs::AModel},
    {"ShowWeapon()", "weapons shown, shown", Needs::AModel},
    {"HideWeapon()", "weapons hidden, hidden", Needs::AModel},
    {"PackUpWeapon(1)", "weapons on the back", Needs::AModel},
    {"PackUpWeapon(1);PackUpWeapon(0)", ""},
    {"AddShieldAgainst(60,0,3,7,8,9)", "shield up, 60 degrees, 3 hits, [7, 8, 9]"},
    {"AddShieldAgainst(60,0,3,7,8,9);AddShieldAgainst(30,0,2,4,5,6)",
     "shield up, 30 degrees, 2 hits, [4, 5, 6]"},
    {"AddShieldAgainst(60,0,3,7,8,9);DelShieldAgainst()", "shield down, 60 degrees, 3 hits, [7, 8, 9]"},
    {"SetJumpSpeed(250)", "rises 2.5", Needs::AModel},
    {"ControlUI(0,5);ControlUI(1,6)", "interface(true, 5) interface(false, 6)", Needs::ThePlayer},
    {"ControlCamera(1)", "camera 8", Needs::ThePlayer},
    {"ControlCamera(1);ControlCamera(0)", ""},
    {"SetTransformt(1,5);SetTransformt(0)", "transform(true, true, 5) transform(true, false)"},
    {"PauseAction(99)", "paused", Needs::AModel},
    {"PauseAction(99);PauseAction(0)", ""},
    {"ChangeMaterial(1001,4)", "wears Glow", Needs::AModel},
    {"SetSuperArmorLevel(3);AddSuperArmorLevel(2)", "armour 5"},
    {"AddSuperArmorLevel(-2)", "armour -2"},
    {"SetAngelTransform(1);SetAngelTransform(0)", "angel(true, true) angel(true, false)"},
    {"NoSuchEffect(1)", ""},
};

class BuffEffects : public world::PlayersTest {
 protected:
  // The scripts compare the id they're given with it.id, so the first true in a recorded transform
  // or angel call says that the right creature was passed.
  BuffEffects() {
    test::AddRows("spell", {"<id>7</id><cd>0,0</cd><action_cut_time>60000</action_cut_time>"});
    Run(R"(function news.CONTROL_UI(...) Record('interface', ...) end
           function CSCALL_ON_NORMAL_TRANSFORM(id, ...) Record('transform', id == it.id, ...) end
           function CSCALL_ON_ANGEL_TRANSFORM(id, ...) Record('angel', id == it.id, ...) end)");
    // The player is declared further down but already exists here, since members are initialised
    // before the constructor's body runs.
    Dress(player, Guard);
  }

  static void Do(const Ref<EntityCreature>& it, std::string_view commands, bool isClientBuff = true) {
    BufferEffectHandler::GetInstance().ExecEffects(*it, isClientBuff,
                                                   CombatDataTools::ParseBufferEffect(commands));
  }

  // All of the creature that a command may change, part by part.
  static std::vector<std::string> Look(const EntityCreature& it) {
    // Try compares two looks index by index, so the order and number of parts must stay the same
    // for a creature; only having a model adds some. Looking also has a side effect: TakeCalls
    // empties the record of script calls, so each look holds just the calls since the last.
    const SkillManager& skills = *it.skillManager;
    const auto& [isUp, hits, angle, count, buffs] = skills.shieldAgainstData;
    const CameraManager& camera = CameraManager::GetInstance();
    std::vector<std::string> looks = {
        fmt::format("hp {}", it.cur_hp()),
        fmt::format("states {:x}", it.stateManager->currentState()),
        fmt::format("casts {}", skills.curSkillId()),
        fmt::format("skills {}", skills.GetCurAdjustSkillIDList()),
        fmt::format("actions {}", skills.GetCurAdjustSkillActionIDList()),
        fmt::format("speeds {}", it.moveManager->speedMlps()),
        fmt::format("mode {}", static_cast<int>(it.moveManager->accordingMode())),
        fmt::format("buffs {}", it.bufferManager->GetCurBufferIDList()),
        fmt::format("armour {}", it.superArmorLevel),
        fmt::format("shield {}, {} degrees, {} hits, {}", isUp ? "up" : "down", angle, hits, buffs),
        fmt::format("time {}", Clock::TimeScale()),
        fmt::format("shake {}", camera.mainCamera->shake.GetId()),
        fmt::format("camera {}", static_cast<int>(camera.curCameraMotionType())),
        fmt::format("{}", fmt::join(TakeCalls(), " ")),
    };
    if (it.actor) LookAtModel(*it.actor, looks);
    return looks;
  }

  // What the commands change of the creature.
  static std::string Try(const Ref<EntityCreature>& it, std::string_view commands, bool isClientBuff = true) {
    // Calls recorded earlier are thrown away so that the first look has none, and a call made by
    // the commands shows as a difference.
    TakeCalls();
    const std::vector<std::string> before = Look(*it);
    Do(it, commands, isClientBuff);
    if (it->actor) Finish();
    const std::vector<std::string> after = Look(*it);
    std::vector<std::string_view> changes;
    for (size_t i = 0; i < before.size(); ++i) {
      if (before[i] != after[i]) changes.push_back(after[i]);
    }
    // Time scale and camera shake belong to the whole game, not to the creature, so they must end
    // here or the next case would start with them. The looks are already text and don't change.
    ACTTimeScaleManager::GetInstance().CancelTimeScale();
    CameraManager::GetInstance().mainCamera->shake.End();
    return fmt::format("{}", fmt::join(changes, "; "));
  }

  // A monster with 100 of 1001 hit points.
  static Ref<EntityCreature> MakeMonster(bool hasModel) {
    const Ref<EntityCreature> it = Make("Monster");
    it->max_hp = 1001;
    it->SetCurHp(100);
    if (!hasModel) return it;
    Dress(it, Guard);
    it->actor->actorController->isStatic = true;
    // The starting values must differ from what the commands set, or no change would show: the
    // rise gives StopVertical something to end, the walk does so for StopHorizontal, and with one
    // hand hidden both ShowWeapon and HideWeapon have a hand to change.
    it->actor->actorController->verticalSpeed = 3;
    HandOf(*it->actor, 1).SetActive(false);
    it->moveManager->MoveByLine({50, 0, 0}, 2);
    return it;
  }

  const Ref<EntityCreature> player = Enter();

 private:
  static SceneObject& HandOf(const ACTActor& model, int side) {
    const auto& names = ACTBoneController::BoneNames::Instance().WEAPON_SLOTS;
    return model.boneController->GetBoneByName(names[side])->GetOwner();
  }
  static void LookAtModel(const ACTActor& model, std::vector<std::string>& looks) {
    const Ref<Animator> animator = model.animationController->GetAnimator();
    const auto hand = [&](int side) { return HandOf(model, side).IsActive() ? "shown" : "hidden"; };
    const Ref<Material> skin = model.equipController->GetSkinnedMeshRenderers().at(0)->GetSharedMaterial();
    looks.insert(looks.end(),
                 {fmt::format("plays {}", animator->GetStateName(0)),
                  animator->speed == 0 ? "paused" : "moves", model.actorState->IsReady ? "ready" : "at ease",
                  fmt::format("size {}", model.GetBody().GetLocalScale().x),
                  fmt::format("gravity {}", model.actorController->gravity),
                  fmt::format("rises {}", model.actorController->verticalSpeed),
                  fmt::format("weapons {}, {}", hand(0), hand(1)),
                  fmt::format("weapons {}", model.equipController->IsPackedUp() ? "on the back" : "at hand"),
                  fmt::format("wears {}", skin ? skin->name : "nothing")});
  }
};

TEST_F(BuffEffects, ChangeTheirCreature) {
  for (const auto& [commands, changes, needs] : Cases) {
    SCOPED_TRACE(commands);
    for (const bool hasModel : {false, true}) {
      const Ref<EntityCreature> it = MakeMonster(hasModel);
      const bool isFit = needs == Needs::Nobody || (needs == Needs::AModel && hasModel);
      EXPECT_EQ(Try(it, commands), isFit ? changes : "") << hasModel;
      Leave(it);
    }
    // Each run gets a new monster, but the player is the same one throughout, so what a command
    // leaves on him is where his next case starts.
    if (needs == Needs::ThePlayer) {
      EXPECT_EQ(Try(player, commands), changes);
    }
  }
}

// What the other commands do, the server tells.
TEST_F(BuffEffects, AreFewerForTheServersBuffs) {
  std::set<std::string_view> unknown;
  for (const auto& [commands, changes, needs] : Cases) {
    const Ref<EntityCreature> monster = MakeMonster(true);
    const Ref<EntityCreature> it = needs == Needs::ThePlayer ? player : monster;
    const std::string_view text = commands;
    // A case that expects no change can't tell whether the command was known, so it is skipped.
    // The others are booked under their first command alone:
    // SetSuperArmorLevel(3);AddSuperArmorLevel(2) counts as SetSuperArmorLevel.
    if (*changes && Try(it, text, false).empty()) unknown.insert(text.substr(0, text.find('(')));
    Leave(monster);
  }
  EXPECT_THAT(unknown,
              ElementsAre("AddBuff", "AddHP", "AddHPPer", "AddSuperArmorLevel", "ControlCamera", "HideWeapon",
                          "PackUpWeapon", "SetSuperArmorLevel", "ShowWeapon", "StopMovement"));
}

TEST_F(BuffEffects, KeepHitPointsWithinTheirLimits) {
  // Each case starts from 100 points. The limits apply after each command and not just at the end:
  // -5000 stops at 0, so the 1 that follows gives 1. Shares are cut towards zero: a tenth of 999
  // is 99.9, which costs 99 and leaves 1. The maximum of 5'000'000'001 doesn't fit into 32 bits,
  // and a maximum of 0 leaves no points, so even AddHP(0) ends in death.
  const struct {
    const char* commands;
    int64_t max, hp;
    bool isDead = false;
  } cases[] = {
      {"AddHP(5000)", 1001, 1001},  {"AddHP(-100)", 1001, 0, true}, {"AddHP(-5000);AddHP(1)", 1001, 1},
      {"AddHPPer(0.7)", 1000, 800}, {"AddHPPer(-0.1)", 999, 1},     {"AddHPPer(-1)", 5'000'000'001, 0, true},
      {"AddHP(0)", 0, 0, true},
  };
  for (const auto& [commands, max, hp, isDead] : cases) {
    SCOPED_TRACE(commands);
    const Ref<EntityCreature> it = MakeMonster(false);
    Set(it, "max_hp", max);
    Do(it, commands);
    EXPECT_EQ(it->cur_hp(), hp);
    EXPECT_EQ(it->InState(CreatureStateId::Death), isDead);
  }
}

// The commands before the malformed one count, and so do the other lists of its buff and all other buffs.
TEST_F(BuffEffects, ThatCannotBeReadCostTheirListAndOneLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"AddHP(ten)", "ten"},
      {"AddHP()", "AddHP()"},
      {"AddHP(99999999999)", "99999999999"},
      {"StartBuffEvent(1)", "argument 2 is missing"},
      {"AddBuff(1001)", "argument 2 is missing"},
      {"CameraShake(1,3,50,often)", "often"},
      {"AddTimeScale(0.5,1.5)", "1.5"},
  };
  for (const auto& [command, problem] : cases) {
    SCOPED_TRACE(command);
    // The malformed command stands between two good ones. State 4 is set before it, state 5 after
    // it is never reached, and state 6 comes from the list run on removal, so the mask ends as 1
    // << 4 | 1 << 6. State 4 stays because removing a buff doesn't undo its start effects.
    test::AddRows("buff", {fmt::format("<id>9</id><start_effect>SetState(4);{};SetState(5)</start_effect>"
                                       "<end_effect>SetState(6)</end_effect>",
                                       command)});
    // Row 9 is written anew for each case, and the pool would otherwise go on handing out the data
    // of the first.
    CombatLogicObjectPool::ClearAllData();
    const Ref<EntityCreature> it = MakeMonster(false);
    EXPECT_TRUE(it->AddBuffer(9, BufferManager::WithoutEnd));
    EXPECT_THAT(TakeProblems(),
                ElementsAre(AllOf(HasSubstr("buff 9"), HasSubstr(command), HasSubstr(problem))));
    it->bufferManager->RemoveBuffer(9);
    EXPECT_EQ(it->stateManager->currentState(), 1u << 4 | 1u << 6);
  }
}

TEST_F(BuffEffects, WaitForEachLanding) {
  const Ref<EntityCreature> it = MakeMonster(true);
  const auto land = [&] {
    // Buffs from the landing before are cleared, so the list returned holds only what this landing
    // brought. A landing is the change from air to ground, hence false and then true.
    it->bufferManager->ClearBufferSubjects();
    for (const bool isOnGround : {false, true}) it->actor->actorState->SetOnGround(isOnGround);
    return it->bufferManager->GetCurBufferIDList();
  };
  EXPECT_THAT(land(), IsEmpty());
  Do(it, "StartBuffEvent(2,2001)");
  EXPECT_THAT(land(), IsEmpty()) << "nobody knows that event";
  Do(it, "StartBuffEvent(1,2001)");
  EXPECT_THAT(land(), ElementsAre(2001));
  EXPECT_EQ(it->bufferManager->GetBufferRemainTime(2001), 1.5f) << "that of its table";
  // Ending another event leaves the wait for event 1 in place, and that wait also outlasts the
  // landing it has already answered.
  Do(it, "EndBuffEvent(2)");
  EXPECT_THAT(land(), ElementsAre(2001));
  Do(it, "EndBuffEvent(1)");
  EXPECT_THAT(land(), IsEmpty());
}

TEST_F(BuffEffects, EndWithTheirCreature) {
  const Ref<EntityCreature> first = MakeMonster(true);
  TakeCalls();
  const std::vector<std::string> fresh = Look(*first);
  Do(first,
     "SetState(4);AddAdjustSpell(7);AddSpellAction(8);AddSpeedRate(2);AddShieldAgainst(60,0,3,7,8,9);"
     "SetSuperArmorLevel(3);StartBuffEvent(1,2001)");
  EXPECT_NE(Look(*first), fresh);
  const Ref<SkillManager> skills = first->skillManager;
  // The first creature has to leave before the second is made, because only then is its
  // SkillManager free to be used again. The same object coming back is what makes the test count:
  // any spell, shield or awaited landing left in it would show in the second creature's look,
  // which has to equal that of a new one.
  Leave(first);
  const Ref<EntityCreature> second = MakeMonster(true);
  EXPECT_EQ(second->skillManager, skills);
  for (const bool isOnGround : {false, true}) second->actor->actorState->SetOnGround(isOnGround);
  TakeCalls();
  EXPECT_EQ(Look(*second), fresh);
}

TEST_F(BuffEffects, StretchTheCameraThatLooksAtAnEnemy) {
  constexpr int32_t BothInView = 2;
  CameraManager& camera = CameraManager::GetInstance();
  camera.lockCameraType = BothInView;
  camera.SetLockingTarget(MakeMonster(true)->GetTransform());
  // The camera gets 20 frames to move to its new target, so that this movement isn't counted as
  // stretching.
  Step(FrameSeconds, 20);
  const auto distance = [&] { return Distance(camera.CameraTransform()->GetPosition(), player->position); };
  const float before = distance();
  Do(player, "CameraStretch(3,6,2)");
  Step(FrameSeconds, 2);
  EXPECT_NEAR(distance() - before, 1.2f, 0.1f);
}

// The target stands around the place at which the player aims, but nearest to himself.
TEST_F(BuffEffects, PickATargetForThePlayer) {
  const auto place = [](float x) {
    const Ref<EntityCreature> monster = MakeMonster(false);
    monster->position = {x, 0, 0};
    return monster->id;
  };
  const uint32_t nearest = place(2), near = place(8), far = place(9);
  player->position = {};
  player->pickUpSkillPosition = {8, 0, 0};
  // The second argument is a radius around the aim at 8, from which the monsters at 2, 8 and 9 are
  // 6, 0 and 1 away. With radius 2, those at 8 and 9 qualify, and 8 wins as the nearer to the
  // player at 0. A current target within the radius is kept, so 9 stays, but with radius 0.1 it is
  // replaced. Radius 6 just takes in the monster at 2. With 0 as the first argument nothing is
  // picked.
  const struct {
    const char* command;
    uint32_t before, after;
  } cases[] = {
      {"SetLockTarget(1,2,3)", 0, near},       {"SetLockTarget(1,2,3)", far, far},
      {"SetLockTarget(1,2,3)", nearest, near}, {"SetLockTarget(1,6,3)", 0, nearest},
      {"SetLockTarget(0,2,3)", 0, 0},          {"SetLockTarget(1,0.1,3)", far, near},
  };
  for (const auto& [command, before, after] : cases) {
    player->SetTargetId(before);
    Do(player, command);
    EXPECT_EQ(player->target_id(), after) << command;
  }
  player->SetTargetId(0);
  Do(player, "SetLockTarget(1,2,3)", false);
  EXPECT_EQ(player->target_id(), 0u) << "a server's buff doesn't know it";
}
}  // namespace
}  // namespace combat
