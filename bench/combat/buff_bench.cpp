/*
 * Measures one step of the buff update while a thousand creatures carry five buffs each and
 * nothing is due. Buffed builds that world before the timed loop, and StepBuffs then raises the
 * delegate registered as "BufferManager.Update" directly, so the loop contains no whole frame.
 * CallThings is the yardstick: it raises a local event with as many listeners, each making five
 * empty virtual calls. BuffStep at the end pairs the two.
 */
#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "combat/buff/buffer_manager.h"
#include "config/tables/xml_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/update/update_register.h"
#include "engine/start/bare_driver.h"
#include "platform/scene/frame.h"
#include "platform/types/type_registry.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/entity_creature.h"

namespace {
using namespace platform;

constexpr int Creatures = 1000;
constexpr int Buffs = 5;
constexpr float Hour = 3600 * 1000;

// Creatures that carry buffs, of which none is due for anything. One in five ticks now and then, and one has
// a command for later.
struct Buffed {
  // The order matters: the table must hold ids 1 to 5 before AddBuffer names them, and "NPC" must
  // be registered before entities of that type are created.
  Buffed() {
    engine::BareDriver::Create();
    // Rows 1 to 3 have no effect at all. The times in rows 4 and 5 are larger than Hour, the
    // length that each buff gets.
    XMLManager::Reload("buff",
                       "<buff><row><id>1</id></row><row><id>2</id></row><row><id>3</id></row>"
                       "<row><id>4</id><delay_time>9999999</delay_time>"
                       "<update_effect>AddNotice()</update_effect></row>"
                       "<row><id>5</id><time_effect>9999999:AddNotice()</time_effect></row></buff>");
    EntityMgr::Instance().RegisterEntityType("NPC", TypeRegistry::Instance().Get("EntityCreature"));
    for (int i = 0; i < Creatures; ++i) {
      auto& creature = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("NPC", {}));
      for (int32_t buff = 1; buff <= Buffs; ++buff) creature.bufferManager->AddBuffer(buff, Hour, {});
    }
    // Runs one frame of 0.1 s after all buffs are added, so that work done at their first step
    // stays out of the timed loop.
    Frame::Step(0.1);
  }
  // As a member it exists before the constructor body runs, so the driver and the entities are
  // created inside it.
  const bench::World world;
};

void StepBuffs(benchmark::State& state) {
  const Buffed buffed;
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  const UpdateDelegateBase& caller = **updates.Find("BufferManager.Update");
  for (auto _ : state) caller.onUpdate.RaiseUnguarded();
}

// With one class alone the compiler would make no virtual call.
struct Thing {
  virtual ~Thing() = default;
  virtual void Update() = 0;
};
template <int Kind> struct ThingOf final : Thing {
  void Update() override {}
};

struct Holder final : Object {
  Holder() {
    // Kinds alternate as 0, 1, 0, 1, 0, which leaves two possible targets for the call in Update.
    for (size_t i = 0; i < things.size(); ++i) things[i] = i % 2 ? Make<1>() : Make<0>();
  }
  template <int Kind> static std::unique_ptr<Thing> Make() { return std::make_unique<ThingOf<Kind>>(); }
  void Update() {
    for (const auto& thing : things) thing->Update();
  }
  std::array<std::unique_ptr<Thing>, Buffs> things;
};

void CallThings(benchmark::State& state) {
  const bench::World world;
  std::vector<std::unique_ptr<Holder>> holders(Creatures);
  // Declared after holders and so destroyed before them, while the raw pointers it was given still
  // point to living objects.
  Event<> update;
  for (auto& holder : holders) {
    holder = std::make_unique<Holder>();
    update.Add<&Holder::Update>(holder.get());
  }
  for (auto _ : state) update.RaiseUnguarded();
}

const bench::Row BuffStep({.name = "buff_step",
                           .measured = StepBuffs,
                           .atMost = 7,
                           .baseline = CallThings,
                           .baselineText = "as many callbacks that each make an empty virtual call on five "
                                           "objects"});
}  // namespace
