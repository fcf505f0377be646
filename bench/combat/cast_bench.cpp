/*
 * Measures one step of the skill update while 500 creatures are each in the middle of a long cast
 * with ten events still ahead. Casters writes a one-row spell table, creates the creatures and
 * starts the casts; StepCasts then raises the delegate "SkillSubjectManagerServer.Update"
 * directly. CompareTimes is the yardstick, with one virtual call per cast that compares ten times
 * with a clock.
 */
#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "combat/skill/skill_manager.h"
#include "config/tables/xml_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/update/update_register.h"
#include "engine/start/bare_driver.h"
#include "platform/types/type_registry.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/entity_creature.h"

namespace {
using namespace platform;

constexpr int Casts = 500;
constexpr size_t Events = 10;

// Creatures that each cast a skill, which takes an hour and has all its events at the end.
struct Casters {
  Casters() {
    engine::BareDriver::Create();
    std::string events;
    // Gives "1,1,3000000;1,1,3000001;" and so on up to 3000009. The separator goes before each
    // event except the first, so the list has no empty entry at its end.
    for (size_t i = 0; i < Events; ++i) events += fmt::format("{}1,1,{}", i == 0 ? "" : ";", 3'000'000 + i);
    // The cut time of 3,600,000 lies after the last event at 3,000,009, so the events come before
    // the end of the action. The table must be loaded before PlaySkill(1) asks for that row.
    XMLManager::Reload("spell", fmt::format("<spell><row><id>1</id><action_cut_time>3600000</action_cut_time>"
                                            "<search_type>0</search_type><events>{}</events></row></spell>",
                                            events));
    EntityMgr::Instance().RegisterEntityType("NPC", TypeRegistry::Instance().Get("EntityCreature"));
    for (int i = 0; i < Casts; ++i) {
      auto& caster = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("NPC", {}));
      caster.skillManager->PlaySkill(1);
    }
  }
  const bench::World world;
};

void StepCasts(benchmark::State& state) {
  const Casters casters;
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  const UpdateDelegateBase& caller = **updates.Find("SkillSubjectManagerServer.Update");
  for (auto _ : state) caller.onUpdate.RaiseUnguarded();
}

// With one class alone the compiler would make no virtual call.
struct Plan {
  virtual ~Plan() = default;
  virtual size_t CountDue(float now) const = 0;
};
template <int Kind> struct PlanOf final : Plan {
  PlanOf() { times.fill(3000); }
  size_t CountDue(float now) const override {
    // count_if has no early exit, so each call makes all ten comparisons whether or not something
    // is due.
    return std::ranges::count_if(times, [now](float time) { return time <= now; });
  }
  std::array<float, Events> times;
};

void CompareTimes(benchmark::State& state) {
  std::vector<std::unique_ptr<Plan>> plans;
  for (int i = 0; i < Casts; ++i) {
    // Both kinds take turns in the list, so the call in the timed loop has two possible targets.
    if (i % 2 == 0) {
      plans.push_back(std::make_unique<PlanOf<0>>());
    } else {
      plans.push_back(std::make_unique<PlanOf<1>>());
    }
  }
  float now = 0;
  for (auto _ : state) {
    size_t due = 0;
    for (const auto& plan : plans) due += plan->CountDue(now);
    benchmark::DoNotOptimize(due);
    // The clock moves so that the sum cannot be worked out once ahead of the loop. At 0.001 per
    // pass it takes about three million passes to reach the 3000 in PlanOf, and until then nothing
    // is due.
    now += 0.001f;
  }
}

const bench::Row CastStep({.name = "cast_step",
                           .measured = StepCasts,
                           .atMost = 6,
                           .baseline = CompareTimes,
                           .baselineText = "as many virtual calls that each compare ten numbers"});
}  // namespace
