/*
 * Measures what 5000 idle managers cost per step. Idlers creates them after the driver, and each
 * registers under Name, by which StepIdlers finds the shared delegate and raises it. CallFunctions
 * uses the same objects, but reaches each through a std::function that looks at the flag itself.
 */
#include <functional>
#include <memory>
#include <vector>

#include "combat/managers/pooled_manager.h"
#include "engine/core/update/update_register.h"
#include "engine/start/bare_driver.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
constexpr size_t Managers = 5000;
constexpr const char* Name = "Idler.Update";

// Each manager belongs to a creature, and has nothing to do.
class Idler final : public PooledManager {
 public:
  Idler() {
    StartLooping(Name);
    // Cleared after StartLooping, so that the manager stays idle and Look finds nothing to count.
    isLooping = false;
  }
  void Look() {
    if (isLooping) ++steps;
  }

 private:
  // Counting gives the method an effect, as in Look, so neither body is empty.
  void Update() override { ++steps; }
  int steps = 0;
};

struct Idlers {
  Idlers() {
    engine::BareDriver::Create();
    while (all.size() < Managers) all.push_back(std::make_unique<Idler>());
  }
  const bench::World world;
  std::vector<std::unique_ptr<Idler>> all;
};

void StepIdlers(benchmark::State& state) {
  const Idlers idlers;
  const UpdateDelegateBase& caller = **UpdateRegister::GetInstance().updateDelegates().Find(Name);
  for (auto _ : state) caller.onUpdate.RaiseUnguarded();
}

void CallFunctions(benchmark::State& state) {
  const Idlers idlers;
  std::vector<std::function<void()>> functions;
  // Each function refers to an Idler owned by idlers.all, which is declared earlier and so
  // outlives the functions.
  for (const auto& idler : idlers.all) functions.emplace_back([&idler = *idler] { idler.Look(); });
  for (auto _ : state) {
    for (const auto& function : functions) function();
  }
}

const bench::Row IdleManagers({.name = "idle_managers",
                               .measured = StepIdlers,
                               .atMost = 2,
                               .baseline = CallFunctions,
                               .baselineText = "as many std::functions that look at the same flag"});
}  // namespace
