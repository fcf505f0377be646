/*
 * Plays the server's part: it writes spell messages, passes them to the client through Call, and
 * checks what the creatures, effects and numbers then do. A test sets the row of an action with
 * Define, starts it with Begin, may settle its place with PlaceOrigin and sends hits with Strike,
 * while Step or the clock lets time pass. Messages count in centimetres and milliseconds, the
 * scene in metres and seconds. Define has to come before Begin, since it also empties the object
 * pool. The helpers that read the log hand out what came since their last call, so tests drain
 * them before the part that they check.
 */
#include <fmt/ranges.h>

#include <limits>

#include "combat/action/warnings.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/combat_system_tools.h"
#include "combat/death/actor_death_controller.h"
#include "combat/event/events_test.h"
#include "combat/skill/skill_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/update/update_register.h"
#include "platform/core/clock.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "proto/codec/data_serializer.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;

// The ends of the range, for sums that would overflow in 32 bits.
constexpr int32_t Most = std::numeric_limits<int32_t>::max(), Least = std::numeric_limits<int32_t>::min();

// The guard at (1, 2, 0) does what the server tells, and the wolf 5 m before him bears it. Nobody falls.
class ServerActions : public EventsTest {
 protected:
  static constexpr uint32_t Blow = 7;

  ServerActions() {
    // The 300 here are the 3 m of Away below, so the two have to change together.
    test::AddRows("global_params", {"<id>926</id><value>1,300,0,0,0,300,1000,0</value>"});  // how bodies fly
    Define("");
    Place(*guard, {1, 2, 0});
    Place(*wolf, {1, 2, 5});
  }

  static void Place(EntityCreature& creature, Vector3 place) {
    ACTActorController& body = *creature.actor->actorController;
    // Both creatures hover at a height of 2 m. With gravity they would sink, and the places that
    // the tests compare would depend on how much time has passed.
    body.isStatic = false;
    body.gravity = 0;
    creature.TeleportClient(place);
  }
  // Another monster, with 300 hit points. It leaves a body when it dies.
  Ref<EntityCreature> Meet(Vector3 place, int32_t kind = Wolf) {
    const Ref<EntityCreature> monster = Arrive("Monster", {{"cur_hp", int64_t{300}}});
    // Set before anybody strikes, because the tests on kills read flyingTime from this controller.
    monster->hasActorDeathController = true;
    monster->SetMonsterId(kind);
    Dress(monster, kind);
    Place(*monster, place);
    return monster;
  }

  // Sets the row of an action to these cells. The action needs no cast around it.
  static void Define(std::string_view cells, uint32_t id = Blow) {
    test::AddRows("spell_action",
                  {fmt::format("<id>{}</id><no_judge_spell_id>1</no_judge_spell_id>{}", id, cells)});
    // Tests define the same id again and again. Objects that the pool has kept could still carry
    // the former row, so they are dropped and the next cast is built from the new one.
    CombatLogicObjectPool::ClearAllData();
  }

  // Lets the server send a message, about the guard's blow if it names no other.
  template <class Message> void Send(std::string_view method, Message message) const {
    // Zero stands for "not named" and is filled in here, so no test can send a message about
    // caster 0 or action 0 this way. The message is then written to bytes, which takes it through
    // decoding as well.
    if (message.caster_id == 0) message.caster_id = guard->id;
    if (message.action_id == 0) message.action_id = Blow;
    Call(method, ToBytes(DataSerializer::Write(message)));
  }
  void Begin(const PbSpellAction& action = {}) const { Send("SpellActionResp", action); }
  void PlaceOrigin(const PbSpellActionOrigin& origin) const { Send("SpellActionOriginResp", origin); }
  void Strike(const PbSpellDamageInfo& hits) const { Send("SpellDamageResp", hits); }
  // Strikes from where the caster stands.
  void Strike(const EntityCreature& target, PbSpellDamageUnit hit, uint32_t casterID = PlayerId) const {
    hit.target_id = target.id;
    // The caster must exist, as its position is read without a check. It goes out in centimetres:
    // the guard at (1, 2, 0) is sent as 100, 200, 0.
    const Vector3 place = CombatSystemTools::GetCreatureByID(casterID)->position * 100;
    Strike({.caster_id = casterID,
            .damages = {hit},
            .ent_x = ToInt(place.x),
            .ent_y = ToInt(place.y),
            .ent_z = ToInt(place.z)});
  }

  // How far the body has gone from (1, 2, 5).
  static Vector3 FlightOf(const EntityCreature& prey) {
    return Level(prey.actor->GetPosition() - Vector3{1, 2, 5});
  }
  static constexpr Vector3 Away{0, 0, 3};  // from the guard

  // The numbers that were shown since the last call, as "ATTACK_HIT 500, ABSORB 3".
  std::string TakeNumbers() {
    constexpr std::string_view Kind = "attackType: ", Damage = ", damage: ";
    std::vector<std::string> numbers;
    // Lines without a damage part are skipped. From the others all up to the kind is cut away and
    // the part between kind and number becomes a space: "attackType: ATTACK_HIT, damage: 500"
    // turns into "ATTACK_HIT 500".
    for (std::string& line : TakeInfo()) {
      if (line.find(Damage) == line.npos) continue;
      line.replace(line.find(Damage), Damage.size(), " ");
      numbers.push_back(line.substr(line.find(Kind) + Kind.size()));
    }
    return fmt::format("{}", fmt::join(numbers, ", "));
  }
};

// ---- They begin ----

TEST_F(ServerActions, PlayTheirEvents) {
  Skill().SoundFXList[0]->Delay = 0.1f;
  Define("<effect_events>1001,7,200,1;1001,1,0</effect_events><sound_events>1001,6,-1</sound_events>");
  for (int time = 0; time < 2; ++time) {
    Calm();
    // The origin is an offset from the caster here: (1, 2, 0) + (1, 2, 3) = (2, 4, 3), and the arc
    // appears 1 m above that. The sound comes second, as its delay of 0.1 s lies before the arc's
    // 200 ms.
    Begin({.origin_x = 100, .origin_y = 200, .origin_z = 300});
    EXPECT_EQ(Watch(), "guard acts Slash, Slash, SlashArc at 2 5 3");
  }
}

TEST_F(ServerActions, KeepTheirEventsWhateverModifiesThem) {
  Define("<effect_events>1001,7,100</effect_events>");
  // Action 8 modifies action 7 and brings a movement along, as well as an event of its own. The
  // guard does move 1 m, to x = 2, before the arc appears at 100 ms, but the event of the
  // modifying row is not played.
  Define(
      "<adjust_type>1</adjust_type><adjust_action>7</adjust_action><self_mov_type>1</self_mov_type>"
      "<effect_events>1001,1,100</effect_events>",
      8);
  guard->skillManager->AddAdjustSkillActionID(8);
  Begin({.can_move = 1, .dest_x = 100, .max_distance = 100, .speed = 5000});
  EXPECT_EQ(Watch(), "SlashArc at 2 3 0.5");
}

TEST_F(ServerActions, OfAKindReplaceEachOther) {
  Define("<effect_events>1001,7,300</effect_events><self_mov_type>1</self_mov_type>");
  Begin({.can_move = 1, .dest_x = 100, .delay_time = 300, .max_distance = 100, .speed = 1000});
  Step(0.2);
  // The first action had its arc and its movement due at 0.3 s. Beginning the same action again at
  // 0.2 s drops both, so one arc appears, where the guard still stands.
  Begin();
  Step(0.2);
  EXPECT_EQ(Watch(), "SlashArc at 1 3 0.5");
  EXPECT_THAT(guard->position, IsNear({1, 2, 0}));
}

// In a long frame messages come before the action has had its turn.
TEST_F(ServerActions, DoWhatIsDueBeforeTheServersNextWord) {
  Skill().VisualFXList[0]->Duration = -1;  // or the effect would come back from its pool
  Define("<effect_events>1001,7,200;1001,9,200</effect_events>");
  Begin();
  // This moves the clock without running an update. The arc has been due for 0.1 s when the
  // message arrives, and must be shown before the message takes effect.
  Clock::Advance(0.3);
  Strike(*wolf, {.damage = 1});
  EXPECT_THAT(Watch(), testing::StartsWith("SlashArc at 1 3 0.5, Sparks"));
  Begin();
  Clock::Advance(0.3);
  Begin();
  EXPECT_EQ(Watch(), "SlashArc at 1 3 0.5, SlashArc at 1 3 0.5");
}

TEST_F(ServerActions, AllocateNothingOnceTheirPoolIsWarm) {
  // The update delegate is looked up by name and dereferenced below, so an action has to have
  // begun before that.
  Begin();
  const PbSpellAction action{.action_id = Blow, .fire_delay_time = 100};
  const PbSpellDamageInfo hits{.action_id = Blow};
  const UpdateDelegateBase& updates =
      **UpdateRegister::GetInstance().updateDelegates().Find("SkillActionManagerServer.Update");
  // Calls the skill manager directly, so that writing and reading messages isn't counted. One
  // round covers the life of an action: it begins, gets its update when the blow is due, and is
  // judged.
  const auto act = [&] {
    guard->skillManager->ActiveSkillActionByServer(action);
    Clock::Advance(0.1);
    updates.onUpdate.RaiseUnguarded();
    guard->skillManager->JudgeSkillActionByServer(hits);
  };
  // The first rounds may allocate while the pool fills. Counting starts after them.
  for (int time = 0; time < 3; ++time) act();
  EXPECT_EQ(test::CountAllocations(act), 0u);
}

TEST_F(ServerActions, SendTheirCasterOff) {
  const struct {
    const char* how;
    int32_t type;
    // The first frame doesn't move him yet, so 10 m/s gives 1 m after two frames. The slowing case
    // adds 1 + 0.9 + ... + 0.2 = 5.4 m. With 100100 the speed grows by a tenth from frame to
    // frame, and eleven steps of 1 + 1.1 + 1.21 + ... make 18.5312 m.
    Vector3 early, late;  // after 0.2 and 1.2 seconds
    PbSpellAction told;
  } cases[] = {
      {"later, and not so far",
       1,
       {},
       {2.5f, 0, 0},
       {.can_move = 1, .dest_x = 300, .delay_time = 200, .max_distance = 250, .speed = 1000}},
      {"up and ahead",
       2,
       {0, 3, 4},
       {0, 3, 4},
       {.can_move = 1, .dest_y = 300, .dest_z = 400, .max_distance = 900, .speed = 5000}},
      {"backwards",
       1,
       {-1, 0, 0},
       {-1, 0, 0},
       {.can_move = 1, .dest_x = 300, .max_distance = -100, .speed = 2000}},
      {"slower and slower",
       1,
       {1, 0, 0},
       {5.4f, 0, 0},
       {.can_move = 1, .dest_x = 9999, .max_distance = 9999, .speed = 1000, .acceleration = -1000}},
      {"not at all", 1, {}, {}, {.dest_x = 300, .max_distance = 250, .speed = 1000}},
      {"not by this row", 0, {}, {}, {.can_move = 1, .dest_x = 300, .max_distance = 250, .speed = 1000}},
      {"faster by its own speed",
       1,
       {1, 0, 0},
       {18.5312f, 0, 0},
       {.can_move = 1, .dest_x = 9999, .max_distance = 9999, .speed = 1000, .acceleration = 100100}},
  };
  for (const auto& [how, type, early, late, told] : cases) {
    Define(fmt::format("<self_mov_type>{}</self_mov_type>", type));
    // The guard isn't put back between cases, so distances count from wherever the last one has
    // left him.
    const Vector3 start = guard->position;
    Begin(told);
    Step(0.1, 2);
    EXPECT_THAT(guard->position - start, IsNear(early)) << how;
    Step(0.1, 10);
    EXPECT_THAT(guard->position - start, IsNear(late)) << how;
  }
}

TEST_F(ServerActions, ShowWhereTheyWillStrikeOnceThatIsSettled) {
  Define("<effect_events>1001,7,0,3</effect_events>");
  Begin();
  EXPECT_EQ(Watch(), "");
  // The fourth value of the event, 3, makes it wait for this message. The place is absolute, not
  // an offset from the guard, and origin_y is the way along z. Its field is unsigned, so -3400
  // travels as its two's complement and must come out as -34 m.
  PlaceOrigin({.origin_x = 12000, .origin_y = static_cast<uint32_t>(-3400)});
  EXPECT_EQ(Watch(), "SlashArc at 120 3 -34");
}

// ---- They warn ----

class ServerWarnings : public ServerActions {
 protected:
  static void DefineWarning(int32_t type, int32_t judgeTime) {
    Define(
        fmt::format("<early_warning_type>{}</early_warning_type><region_judge_time>{}</region_judge_time>"
                    "<attack_region_type>1</attack_region_type>"
                    "<attack_region_arg>300,90</attack_region_arg>",
                    type, judgeTime));
  }
  // The warning that is seen now, and then ends.
  static std::string TakeWarning() {
    Finish();
    std::string seen = SeeWarning();
    // Longer than the 2 s that the warnings last, so none is left over for the next case.
    Step(5);
    return seen;
  }
};

TEST_F(ServerWarnings, ShowWhereTheBlowWillFall) {
  enum Type { None, All, Self };
  constexpr std::string_view BeforeGuard = "2.0 s at 1.0 2.1 0.0, to 0 1",
                             BeforeWolf = "2.0 s at 1.0 2.1 5.0, to 0 1";
  const struct {
    // All also warns of the wolf's blow, Self doesn't. Judge times 1 and 2 warn as soon as the
    // action begins; with 3 nothing is shown, since the place isn't known by then.
    Type type;
    int32_t judgeTime;
    const EntityCreature& caster;
    std::string_view seen;
    // The origin is added to the caster's place, with origin_y along z: (1, 0) + (1, 2) = (2, 2).
    // A facing counts double, so 45 means 90 degrees and looks along x. A facing of 361 is out of
    // range and no warning appears.
    PbSpellAction told;
  } cases[] = {
      {All,
       2,
       *guard,
       "2.0 s at 2.0 2.1 2.0, to 1 0",
       {.origin_x = 100, .origin_y = 200, .origin_z = 900, .origin_facey = 45}},
      {All, 2, *guard, "", {.origin_facex = 361}},
      {All, 2, *wolf, BeforeWolf, {}},
      {Self, 2, *wolf, "", {}},
      {Self, 1, *guard, BeforeGuard, {}},
      {All, 3, *guard, "", {}},
      {None, 2, *guard, "", {}},
  };
  for (const auto& [type, judgeTime, caster, seen, told] : cases) {
    DefineWarning(type, judgeTime);
    PbSpellAction action = told;
    action.caster_id = caster.id;
    action.fire_delay_time = 2000;
    Begin(action);
    EXPECT_EQ(TakeWarning(), seen) << type << ' ' << judgeTime;
  }
}

TEST_F(ServerWarnings, ComeLaterIfTheirPlaceDoes) {
  // A negative judge time leaves the place open when the action begins, so the warning has to wait
  // for the server to name it.
  DefineWarning(1, -300);
  Begin({.fire_delay_time = 2000});
  Step(0.5);
  // Half a second of the 2 s has gone, so the warning lasts 1.5 s. The facing of 135 means 270
  // degrees, against x.
  PlaceOrigin({.origin_x = 12000, .origin_y = static_cast<uint32_t>(-3400), .origin_facey = 135});
  EXPECT_EQ(TakeWarning(), "1.5 s at 120.0 2.1 -34.0, to -1 0");
  PlaceOrigin({});
  EXPECT_EQ(TakeWarning(), "") << "the blow has fallen";
}

// ---- They strike ----

TEST_F(ServerActions, ShowEachResultWhenItComes) {
  Define("<effect_events>1001,7,0,2</effect_events>");
  Begin({.fire_delay_time = 200});
  // The offset is added to the place of the entity: 10 + 0.5 = 10.5 and 20 - 0.2 = 19.8. The arc
  // again lies 1 m higher. A result doesn't use the action up, so three in a row show three arcs.
  const PbSpellDamageInfo hits{
      .ent_x = 1000, .ent_z = 2000, .origin_x = 50, .origin_y = 100, .origin_z = -20};
  for (int time = 0; time < 3; ++time) {
    Calm();
    Strike(hits);
    EXPECT_EQ(Watch(), "SlashArc at 10.5 2 19.8");
  }
  Strike({.action_id = Blow + 1, .ent_x = 1000});
  EXPECT_EQ(Watch(), "") << "that action doesn't run";
  Calm();
  // Added in 32 bits, Most and Most would wrap to -2. The place has to come out near 42949673 m,
  // of which a float keeps about seven digits.
  Strike({.ent_x = Most, .ent_z = Least, .origin_x = Most, .origin_z = Least});
  EXPECT_EQ(Watch(), "SlashArc at 42949670 1 -42949670");
}

TEST_F(ServerActions, ShowNumbers) {
  enum : uint32_t { Hit = 1, Critical = 2, Deadly = 4, Heal = 16 };
  const EntityConfig& types = EntityConfig::Instance();
  const std::string_view player = guard->entityType, monster = types.ENTITY_TYPE_NAME_MONSTER;
  const Ref<EntityCreature> helper = Meet({3, 2, 0});
  // The helper belongs to the guard, and its type is changed from case to case to stand for the
  // different kinds of caster.
  helper->owner_id = guard->id;
  const struct {
    std::string_view caster;
    const EntityCreature& target;
    // Extreme damage is first held within 2^62 - 1 either way, so that the rest can be added
    // without overflow: -(2^62 - 1) - 2147483647 = -4611686020574871550.
    std::string_view numbers;
    // What the guard deals is damage less userdata2: 500 - 100 = 400, with both extras shown on
    // their own. What he suffers is one number, 500 + 50 - 100 = 450. Without a flag for hit or
    // critical it counts as a miss, whatever the amount.
    PbSpellDamageUnit hit;
  } cases[] = {
      {player, *wolf, "ATTACK_HIT 500", {.damage = 500, .events = Hit}},
      {player,
       *wolf,
       "DEADLY 50, ABSORB 100, ATTACK_CRITICAL 400",
       {.damage = 500, .events = Critical | Deadly, .userdata = 50, .userdata2 = 100}},
      {player, *wolf, "ATTACK_MISS 100", {.userdata = -50, .userdata2 = -100}},
      {monster,
       *guard,
       "ATTACK_CRITICAL 450",
       {.damage = 500, .events = Critical, .userdata = 50, .userdata2 = 100}},
      {monster, *guard, "TREAT 500", {.damage = 500, .events = Heal}},
      {monster, *wolf, "ATTACK_HIT 500", {.damage = 500, .events = Critical}},
      {types.ENTITY_TYPE_NAME_NPC, *wolf, "", {.damage = 500}},
      {types.ENTITY_TYPE_NAME_TRAP, *wolf, "ATTACK_HIT 500", {.damage = 500, .events = Critical}},
      {types.ENTITY_TYPE_NAME_PET, *wolf, "PET_HIT 500", {.damage = 500, .events = Critical}},
      {types.ENTITY_TYPE_NAME_FABAO, *wolf, "TREASURE_HIT 500", {.damage = 500, .events = Critical}},
      {player,
       *wolf,
       "ABSORB 2147483647, ATTACK_MISS -4611686020574871550",
       {.damage = std::numeric_limits<int64_t>::min(), .userdata2 = Most}},
      {monster,
       *guard,
       "ATTACK_MISS 4611686022722355198",
       {.damage = std::numeric_limits<int64_t>::max(), .userdata = Most, .userdata2 = Least}},
  };
  CombatSystemTools::Shared().IsPrintDamageLog = true;
  for (const auto& [type, target, numbers, hit] : cases) {
    const Ref<EntityCreature> caster = type == player ? Ref<EntityCreature>(guard) : helper;
    caster->entityType = type;
    Begin({.caster_id = caster->id});
    // Beginning the action may log too. This empties the log so that the strike alone is compared.
    TakeNumbers();
    Strike(target, hit, caster->id);
    EXPECT_EQ(TakeNumbers(), numbers) << type;
  }
}

TEST_F(ServerActions, LightUpWhomTheyHurt) {
  const auto isLit = [&] {
    const auto skins = wolf->actor->GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
    return std::ranges::any_of(skins,
                               [](const auto& skin) { return skin->propertyBlock.IsStored("_HighLight"); });
  };
  Begin();
  // The strike without damage comes first, since a glow from the other one would still be there.
  Strike(*wolf, {});
  EXPECT_FALSE(isLit());
  Strike(*wolf, {.damage = 1});
  EXPECT_TRUE(isLit());
}

TEST_F(ServerActions, PassOverWhomTheyDoNotFind) {
  CombatSystemTools::Shared().IsPrintDamageLog = true;
  // Unlike those from Meet it is never dressed, so it has no model. Its hit and that of the
  // unknown id are skipped, but the hits behind them in the list must still count.
  const Ref<EntityCreature> faceless = Arrive("Monster");
  Begin();
  TakeNumbers();
  Strike({.damages = {{.target_id = 12345, .damage = 1},
                      {.target_id = wolf->id, .damage = 2},
                      {.target_id = faceless->id, .damage = 3},
                      {.target_id = wolf->id, .damage = 4}}});
  EXPECT_EQ(TakeNumbers(), "ATTACK_MISS 2, ATTACK_MISS 4");
}

// ---- Whom they send off ----

TEST_F(ServerActions, KnockTheirTargetsBack) {
  // The goal is an offset from the caster: (1, 2, 0) + (3, 0, 9) = (4, 2, 9). From the wolf at (1,
  // 2, 5) that is (3, 0, 4), 5 m long, and the limit of 2.5 m halves it to Way. The delay of 9999
  // doesn't hold a target back.
  const PbSpellDamageUnit back{
      .can_move = 1, .dest_x = 300, .dest_z = 900, .delay_time = 9999, .max_distance = 250, .speed = 2000};
  constexpr Vector3 Way{1.5f, 0, 2};
  const struct {
    int32_t type;
    Vector3 way;
    PbSpellDamageUnit hit;
  } cases[] = {
      {1, Way, back}, {2, Way, back}, {4, Way, back},
      {5, Way, back}, {0, {}, back},  {3, {}, back},
      {6, {}, back},  {7, {}, back},  {2, {}, {.dest_z = 900, .max_distance = 250, .speed = 2000}},
  };
  for (const auto& [type, way, hit] : cases) {
    Define(fmt::format("<target_mov_type>{}</target_mov_type>", type));
    Begin();
    Place(*wolf, {1, 2, 5});
    wolf->checkCrashWall = false;
    wolf->actor->GetTransform().SetForward(Vector3::Right);
    Strike(*wolf, hit);
    EXPECT_EQ(wolf->checkCrashWall, way != Vector3::Zero) << type;
    // can_move alone decides whether the wolf turns to the guard. It does so even for the types
    // that leave it in its place.
    EXPECT_THAT(wolf->actor->GetForward(), IsNear(hit.can_move ? -Vector3::Forward : Vector3::Right)) << type;
    Step(0.1, 2);
    EXPECT_THAT(wolf->position - Vector3(1, 2, 5), IsNear(way)) << type;
  }
}

TEST_F(ServerActions, KnockTheirTargetsUp) {
  const struct {
    int32_t type;
    // The seventh value of a set is the speed upwards, in centimetres: 800 gives 8. A list that
    // ends before it gives 0. Type 3 reads the second set here, so its 500 gives 5.
    std::string_view values;
    float speed;
  } cases[] = {
      {1, "0,0,0,0,0,0", 0},
      {1, "0,0,0,0,0,0,800", 8},
      {0, "0,0,0,0,0,0,800", 0},
      {1, "0,0,0,0,0,0,800,0,0,0,0,0,0,0,500,0", 8},
      {3, "0,0,0,0,0,0,800,0,0,0,0,0,0,0,500,0", 5},  // the action has no main target
  };
  for (const auto& [type, values, speed] : cases) {
    Define(fmt::format("<target_mov_type>{}</target_mov_type><target_mov_arg>{}</target_mov_arg>", type,
                       values));
    Begin();
    // Without gravity the speed of the last case would stay, and a blow that gives none would seem
    // to give it.
    wolf->actor->actorController->verticalSpeed = 0;
    wolf->actor->GetTransform().SetForward(Vector3::Right);
    Strike(*wolf, {.can_move = 2});
    EXPECT_THAT(wolf->actor->GetForward(), IsNear(-Vector3::Forward)) << type << ' ' << values;
    EXPECT_EQ(wolf->actor->actorController->verticalSpeed, speed) << type << ' ' << values;
  }
}

// ---- Whom they kill ----

TEST_F(ServerActions, LetMonstersFlyWhomTheyKill) {
  const std::string trap = EntityConfig::Instance().ENTITY_TYPE_NAME_TRAP;
  const Ref<EntityCreature> other = Meet({3, 2, 0});
  const struct {
    const char* what;
    const EntityCreature& caster;
    int32_t kind;
    bool flies;
    // What counts is the damage less what the shield took: 300 - 1 = 299 leaves one of the 300 hit
    // points.
    PbSpellDamageUnit hit;
  } cases[] = {
      {"dead", *guard, Wolf, true, {.damage = 300}},
      {"alive", *guard, Wolf, false, {.damage = 299}},
      {"alive, since its shield took a part", *guard, Wolf, false, {.damage = 300, .userdata2 = 1}},
      {"alive, since it doesn't yield", *guard, Wolf, false, {.damage = 300, .events = 0x81}},
      {"too heavy", *guard, 1006, false, {.damage = 300}},
      {"killed by a monster", *other, Wolf, false, {.damage = 300}},
  };
  for (const auto& [what, caster, kind, flies, hit] : cases) {
    const Ref<EntityCreature> prey = Meet({1, 2, 5});
    // Changed after the monster was dressed, so the heavy one has the wolf's model and differs by
    // its kind alone.
    prey->SetMonsterId(kind);
    Begin({.caster_id = caster.id});
    Strike(*prey, hit, caster.id);
    Step(0.1, 5);
    EXPECT_THAT(FlightOf(*prey), IsNear(flies ? Away : Vector3::Zero, 0.1f)) << what;
    EXPECT_EQ(prey->actorDeathController()->flyingTime, flies ? 1 : 0) << what;
    Leave(prey);
  }
}

// A tracer takes a while. Meanwhile the server tells what has become of the target.
TEST_F(ServerActions, LetNobodyFlyWhoIsAlive) {
  Define("<effect_events>1001,13,0</effect_events>");
  const struct {
    // Hit points that are unchanged at landing are judged by the damage: 300 - 300 = 0 is a kill.
    // If they have changed, the new value already holds the hit and is taken as it is: 100 means
    // alive, although 100 - 300 would be below zero.
    int64_t damage, left;
    bool flies;
  } cases[] = {{300, 300, true}, {300, 0, true}, {300, 100, false}, {200, 100, false}, {300, 900, false}};
  for (const auto& [damage, left, flies] : cases) {
    const Ref<EntityCreature> prey = Meet({1, 2, 5});
    Begin();
    Strike(*prey, {.damage = damage});
    prey->SetCurHp(left);
    Step(0.1, 15);
    EXPECT_THAT(FlightOf(*prey), IsNear(flies ? Away : Vector3::Zero, 0.1f)) << damage << ' ' << left;
    Leave(prey);
  }
}

// By the time a hit lands, the object of its action may serve another cast.
TEST_F(ServerActions, LandForTheirOwnCaster) {
  Define("<effect_events>1001,13,0</effect_events>");
  const Ref<EntityCreature> prey = Meet({1, 2, 5}), other = Meet({6, 2, 5});
  Begin();
  Strike(*prey, {.damage = 300});
  Begin();
  Step(0.01);
  // The guard's second cast has replaced his first, so the other monster may now get that object.
  // Whom a monster kills doesn't fly; if the hit asked the object for its caster on landing, the
  // prey would stay where it is.
  Begin({.caster_id = other->id});
  Step(0.1, 15);
  EXPECT_THAT(FlightOf(*prey), IsNear(Away, 0.1f));
}

TEST_F(ServerActions, MayLandWhenSomebodyHasLeft) {
  Define("<effect_events>1001,13,0</effect_events>");
  for (const bool isCaster : {false, true}) {
    const Ref<EntityCreature> caster = Meet({3, 2, 0}), prey = Meet({1, 2, 5});
    Begin({.caster_id = caster->id});
    Strike(*prey, {.damage = 300}, caster->id);
    // The tracer is still on its way. First its target goes, then its caster, and the landing has
    // to cope with either; the test passes if nothing breaks while the frames run.
    Leave(isCaster ? caster : prey);
    Step(0.1, 15);
  }
}
}  // namespace
}  // namespace combat
