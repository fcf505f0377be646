// Casts whose buffs and scripts do anything from inside every step of a cast. Whatever happens, a cast ends,
// and takes its buff with it.

#include <set>

#include "combat/buff/buffer_manager.h"
#include "combat/range/pick_up_range.h"
#include "combat/skill/wild_fights_test.h"
#include "platform/scene/scene.h"
#include "proto/messages/spell_messages.h"

namespace combat {
namespace {
using namespace platform;
using test::Below, test::OneIn;

// Each skill gives the buff with its own number, which ends only with the cast.
class RandomCasts : public WildFightsTest {
  static std::string AnyRow(int32_t id);
  void DefineSkills() override;
  void Prepare(EntityCreature& newcomer) override {
    if (newcomer.IsPlayer()) newcomer.SetActor(Guard);  // with a model he can aim
  }
  void Disturb(EntityCreature& it) override;
  void Check(const EntityCreature& it) override;
  void CheckQuiet() override;
};

std::string RandomCasts::AnyRow(int32_t id) {
  std::string row = fmt::format(
      "<id>{}</id><pos>{}</pos><cd>{},{}</cd><action_cut_time>{}</action_cut_time>"
      "<add_buffs_on_cast>{}:{},-1;{}:{},200</add_buffs_on_cast><del_buffs_on_break>{}</del_buffs_on_break>",
      id, 1 + Below(2), Below(3) * 100, Below(2) * 100, Below(4) * 200, id, Below(3) * 200, AnyDeed(),
      Below(3) * 200, id);
  if (OneIn(3)) row += "<is_storage_require>1</is_storage_require>";
  if (OneIn(3))
    row += "<special_search_type>1</special_search_type><special_search_arg>800,200,0,0</special_search_arg>";
  if (OneIn(3)) row += "<actions>10011,10021</actions><action_active_time>0,500</action_active_time>";
  if (OneIn(4)) row += fmt::format("<show_type>{}</show_type>", AnyDeed());
  return row;
}

void RandomCasts::DefineSkills() {
  for (int32_t id = 1; id <= Skills; ++id) {
    test::AddRows("spell", {AnyRow(id)});
    test::AddRows("buff", {fmt::format("<id>{}</id><start_effect>SetTransformt(0)</start_effect>", id)});
  }
}

void RandomCasts::Disturb(EntityCreature& it) {
  SkillManager& skills = *it.skillManager;
  const auto skill = static_cast<uint32_t>(AnySkill());
  switch (Below(8)) {
    case 0: return skills.BreakCurSkill();
    case 1: return skills.ReleaseSkillByPos(SkillSlot{1});
    case 2: return void(skills.PlaySkillByPos(SkillSlot{1 + Below(2)}));
    case 3: return skills.PlaySkillByServer({.spell_id = skill});
    case 4: return skills.OnSkillPlayByServer({.spell_id = skill});
    default: skills.PlaySkill(1 + Below(Skills + 1));
  }
}

void RandomCasts::Check(const EntityCreature& it) {
  const std::vector<int32_t> casts = it.skillManager->GetCurSkillSubjects();
  const size_t different = std::set(casts.begin(), casts.end()).size();
  EXPECT_TRUE(!it.skillManager->inServerMode() || different == casts.size()) << fmt::format("{}", casts);
}

void RandomCasts::CheckQuiet() {
  Step(0.2, 15);
  for (const Ref<EntityCreature>& it : Present()) {
    EXPECT_THAT(it->skillManager->GetCurSkillSubjects(), testing::IsEmpty());
    EXPECT_THAT(it->bufferManager->GetCurBufferIDList(), testing::IsEmpty());
  }
  EXPECT_TRUE(Scenes::FindAll<CirclePickUpRange>().empty()) << "nobody aims";
}

TEST_F(RandomCasts, EndAndTakeTheirBuffsWithThem) {
  test::PlaySeeds("CAST_ROUNDS", 20, [this](int seed) { Play(seed); });
}
}  // namespace
}  // namespace combat
