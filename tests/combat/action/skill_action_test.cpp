/*
 * Follows skill actions from their beginning to their end and checks when they strike, where, in
 * which order and when they warn. Buffs serve as witnesses: they either say their number when they
 * start, or mark whom a blow has reached. One test drives a single action from the pool by hand,
 * update by update; the others go through the player's skill manager and let the scene run. The
 * order of placing and stepping matters, since an action looks at its caster and target at set
 * moments, and the tests move both in between.
 */
#include "combat/action/skill_action.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/action/actions_test.h"
#include "combat/action/warnings.h"
#include "platform/scene/transform.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre;

class SkillActions : public ActionsTest {
 protected:
  SkillActions() {
    // The buff with a given number says that number when it starts. A row that adds it thereby
    // leaves a mark in TakeSaid, which shows when and in which order things happened.
    for (int32_t id = 1; id < 9; ++id) Define(id, fmt::format("<start_effect>Say({})</start_effect>", id));
  }
};

// ---- Its time ----

// Each frame takes a quarter of a second. The buffs say "1" when an action begins, and "2" when it strikes.
TEST_F(SkillActions, DoEachThingAtItsTimeAndThenEnd) {
  const auto watch = [&](std::string_view cells, const Ref<EntityCreature>& caster, uint32_t target) {
    DefineBlow(1, fmt::format("{}<add_buff_self>1:10000,100</add_buff_self>"
                              "<add_buff_target>2:10000,100</add_buff_target>",
                              cells));
    std::unique_ptr<SkillAction> action = CombatLogicObjectPool::CreateSkillAction(1);
    action->SetOwner(*caster);
    action->skillID = Skill;
    // The skill began 50 m behind the caster. At 10 m/s a blow setting out from there would take 5
    // s; the case without a target ends after four frames, which shows that it doesn't.
    action->ownerWorldMatrixOnSkillActive.columns[3].z = -50;
    action->SetMainTarget(target);
    std::string said;
    // A bar stands for an update after which the action still ran. "1||2||" thus means that it
    // struck in the third update, after 500 ms, and had ended in the fifth. The limit of 20 stops
    // an action that never ends.
    for (int frames = 0; action->Update() != SkillActionStage::ENDED && frames < 20; ++frames) {
      said += TakeSaid() + "|";
      Step(Tick);
    }
    // The action goes back to the pool, so it must not be used from here on. What is said in the
    // frame after that still counts.
    CombatLogicObjectPool::ReleaseSkillAction(std::move(action));
    Step(Tick);
    return said + TakeSaid();
  };
  const struct {
    const char* what;
    // A negative delay is a speed in centimetres per second: 5 m at 1000 take 0.5 s, which gives
    // the same record as a delay of 500.
    std::string_view cells, said;
    bool hasTarget = true;
  } cases[] = {
      {"it needs a target and has none, whatever else it had planned",
       "<origin_type>1</origin_type><effect_events>1001,1,9000</effect_events>"
       "<self_mov_type>1</self_mov_type><self_mov_arg>1,100,0,0,9000,100,100,0</self_mov_arg>"
       "<region_judge_time>-9000</region_judge_time>",
       "1", false},
      {"it strikes at once", "", "1 2||||"},
      {"later", "<fire_delay_time>500</fire_delay_time>", "1||2||"},
      {"after the time that each takes", "<fire_delay_time>1250</fire_delay_time>", "1|||||2|"},
      {"as fast as it travels 5 m",
       "<origin_type>1</origin_type><region_judge_time>2</region_judge_time>"
       "<fire_delay_time>-1000</fire_delay_time>",
       "1||2||"},
      {"without a target it sets out from its caster, wherever it strikes",
       "<origin_type>2</origin_type><region_judge_time>1</region_judge_time>"
       "<fire_delay_time>-1000</fire_delay_time>",
       "1||||", false},
      {"to a picked point it never gets",
       "<origin_type>3</origin_type><fire_delay_time>-1000</fire_delay_time>", "1||||"},
      {"a late event", "<effect_events>1001,1,1250</effect_events>", "1 2||||||"},
      {"a late step, which comes one frame after its time",
       "<self_mov_type>1</self_mov_type><self_mov_arg>1,100,0,0,1250,100,100,0</self_mov_arg>", "1 2|||||||"},
      {"nobody waits for a place", "<region_judge_time>-9000</region_judge_time>", "1 2||||"},
  };
  for (const auto& [what, cells, said, hasTarget] : cases)
    EXPECT_EQ(watch(cells, player, hasTarget ? wolf->id : 0), said) << what;
  EXPECT_EQ(watch("", Arrive("Monster"), wolf->id), "||||") << "without a model it does nothing";
}

TEST_F(SkillActions, ComeFromTheOldestToTheNewest) {
  for (const int32_t id : {1, 2, 3})
    DefineBlow(id, fmt::format(
                       "<fire_delay_time>{}</fire_delay_time><add_buff_target>{}:10000,100</add_buff_target>",
                       id == 3 ? 0 : 250, id));
  // The numbers are out of order on purpose. Actions 2 and 1 both strike after 250 ms, and 2 comes
  // first because it began first; 3 has no delay and overtakes them.
  Begin(player, 2);
  Begin(player, 1);
  Begin(player, 3);
  EXPECT_EQ(TakeSaid(), "3");
  EXPECT_EQ(Watch(1), "|2 1");
}

// ---- Its place ----

// Until the action strikes, the caster goes from x = 0 over 10 to 20, and his target from 100 over 110 to
// 120. On the target its region looks east, else north. The region lies 5 m ahead of either, or 2 m to the
// right of a caster who finds no target.
TEST_F(SkillActions, StrikeWhereAndWhenTheirRowSays) {
  enum Target : uint8_t { Stays, Leaves, Comes, Missing };
  const struct {
    // 1 takes the place where the skill began, 2 that at the action's beginning, 3 that at the
    // strike. A negative number is a time in milliseconds after the beginning: at -500 the caster
    // stands at x = 10. As the blow falls after 1000, -1500 never comes.
    int judgeTime;
    OriginType origin;
    Target target;
    // A picked point at z = -30 lies south of the caster, so the region looks that way and 5 m
    // more make -35.
    Vector3 place;
  } cases[] = {
      {1, OriginType::Self, Stays, {-50, 0, 5}},
      {1, OriginType::Target, Stays, {-50, 0, 5}},
      {1, OriginType::Auto, Missing, {-50, 0, 5}},
      {1, OriginType::Custom, Stays, {-50, 0, 5}},

      {2, OriginType::Self, Stays, {0, 0, 5}},
      {2, OriginType::Target, Stays, {105, 0, 0}},
      {2, OriginType::Auto, Stays, {105, 0, 0}},
      {2, OriginType::Auto, Missing, {2, 0, 0}},
      {2, OriginType::Custom, Stays, {0, 0, -35}},

      {3, OriginType::Self, Stays, {20, 0, 5}},
      {3, OriginType::Target, Stays, {125, 0, 0}},
      {3, OriginType::Auto, Stays, {125, 0, 0}},
      {3, OriginType::Auto, Missing, {22, 0, 0}},
      {3, OriginType::Custom, Stays, {20, 0, 5}},

      {-500, OriginType::Self, Stays, {10, 0, 5}},
      {-500, OriginType::Target, Stays, {115, 0, 0}},
      {-500, OriginType::Auto, Stays, {115, 0, 0}},
      {-500, OriginType::Auto, Missing, {12, 0, 0}},
      {-500, OriginType::Custom, Stays, {10, 0, 5}},

      // A moment that never comes is that of the beginning.
      {4, OriginType::Self, Stays, {0, 0, 5}},
      {4, OriginType::Target, Stays, {105, 0, 0}},
      {-1500, OriginType::Auto, Stays, {105, 0, 0}},
      {0, OriginType::Target, Stays, {20, 0, 5}},

      // What counts is who was there at the beginning, and where he was last.
      {3, OriginType::Auto, Leaves, {105, 0, 0}},
      {3, OriginType::Target, Leaves, {105, 0, 0}},
      {3, OriginType::Auto, Comes, {22, 0, 0}},
      {3, OriginType::Target, Comes, {125, 0, 0}},
  };
  std::vector<Ref<EntityCreature>> posts;
  for (const auto& row : cases) {
    const auto stands = [&](const Ref<EntityCreature>& post) { return post->position == row.place; };
    // One post for each distinct place, since two at the same spot would both be struck and spoil
    // the count. All posts stay for all cases, so a blow that goes astray can show which other
    // place it has hit.
    if (std::ranges::none_of(posts, stands)) posts.push_back(Meet(row.place));
  }
  const auto tell = [](Vector3 place) { return fmt::format("{} {}", place.x, place.z); };
  const auto whoIsStruck = [&] {
    std::vector<std::string> places;
    for (const Ref<EntityCreature>& post : posts) {
      if (post->bufferManager->ContainsBuffer(1)) places.push_back(tell(post->position));
      // Takes the mark away again, or a post would still count as struck in the next case.
      post->bufferManager->ClearBufferSubjects();
    }
    return places;
  };

  Matrix skillPlace;
  skillPlace.columns[3].x = -50;
  player->pickUpSkillPosition = {0, 0, -30};
  for (const auto& [judgeTime, origin, target, place] : cases) {
    DefineBlow(1, fmt::format("<region_judge_time>{}</region_judge_time><origin_type>{}</origin_type>"
                              "<fire_delay_time>1000</fire_delay_time><attack_region_arg>50"
                              "</attack_region_arg><origin_adjust>500,0,0,0,0,200,0,0</origin_adjust>"
                              "<add_buff_target>1:10000</add_buff_target>",
                              judgeTime, static_cast<int>(origin)));
    // Whoever comes later is already known by its id but has no model when the action begins. Auto
    // then settles for the caster, while Target finds it at the strike.
    const Ref<EntityCreature> other = target == Comes ? Arrive("Monster") : Meet({100, 0, 0});
    Put(player, {});
    player->skillManager->AddSkillActionToSkillSubject(Skill, 1, skillPlace,
                                                       target == Missing ? 0 : other->id);
    if (target == Leaves) Leave(other);
    // Two halves of a second make up the delay of 1000. Both are put in place before the step, so
    // they stand at 10 and 110 after half the time and at 20 and 120 when the blow falls.
    for (const float way : {10.0f, 20.0f}) {
      if (target == Comes && !other->actor) Dress(other, Wolf);
      Put(player, {way, 0, 0});
      if (other) Put(other, {100 + way, 0, 0});
      Step(0.5);
    }
    EXPECT_THAT(whoIsStruck(), ElementsAre(tell(place)))
        << judgeTime << ' ' << static_cast<int>(origin) << ' ' << int{target};
    if (other) Leave(other);
  }
}

// The target makes 2 m as soon as the action has begun.
TEST_F(SkillActions, WarnAsSoonAsTheirPlaceIsKnown) {
  const struct {
    int judgeTime;
    OriginType origin;
    // With -300 the place is settled after 0.3 s, by then 7 m ahead, and 1.0 - 0.3 = 0.7 s are
    // left to warn. A place settled at the strike itself comes too late, and a blow without delay
    // leaves no time. Without a target, Auto uses the second set, 3 m to the right.
    const char* seen;
    bool hasTarget = true;
    int fireDelay = 1000;
  } cases[] = {
      {1, OriginType::Target, "1.0 s at 0.0 0.1 0.0, to 0 1"},
      {2, OriginType::Target, "1.0 s at 0.0 0.1 5.0, to 0 1"},
      {2, OriginType::Auto, "1.0 s at 3.0 0.1 0.0, to 0 1", false},
      {2, OriginType::Target, "", false},
      {2, OriginType::Target, "", true, 0},
      {-300, OriginType::Target, "", false},
      {3, OriginType::Target, ""},  // from the pool
      {-300, OriginType::Target, "0.7 s at 0.0 0.1 7.0, to 0 1"},
  };
  for (const auto& [judgeTime, origin, seen, hasTarget, fireDelay] : cases) {
    DefineBlow(1,
               fmt::format("<region_judge_time>{}</region_judge_time><origin_type>{}</origin_type>"
                           "<fire_delay_time>{}</fire_delay_time><early_warning_type>1</early_warning_type>"
                           "<origin_adjust>0,0,0,0,0,300,0,0</origin_adjust>"
                           "<attack_region_type>1</attack_region_type>"
                           "<attack_region_arg>300,90</attack_region_arg>",
                           judgeTime, static_cast<int>(origin), fireDelay));
    Put(wolf, {0, 0, 5});
    Begin(player, 1, hasTarget ? wolf : nullptr);
    // Moved right after the beginning, so that a place settled then (5 m) differs from one settled
    // later (7 m).
    Put(wolf, {0, 0, 7});
    Step(0.3);
    Finish();
    EXPECT_EQ(SeeWarning(), seen) << judgeTime << ' ' << static_cast<int>(origin) << ' ' << fireDelay;
    // Outlasts both the delay and the warning, so nothing of this case is seen in the next.
    Step(2);
  }
}
}  // namespace
}  // namespace combat
