#pragma once

#include <memory>
#include <string_view>

#include "combat/data/running_list.h"
#include "combat/managers/pooled_manager.h"

// Steps what runs for a creature, such as its casts, in each frame until its end. A step may begin and end
// other runs, and take the creature out of the world.
template <class Run> class Runner : public PooledManager {
 public:
  ~Runner() override;

  void SetOwner(EntityCreature& creature) override;
  // Ends all runs without their last effects.
  void Release() override;

 protected:
  explicit Runner(std::string_view updateName);

  void Step(Run& run);
  void Remove(const Run& run);  // a run that has ended
  static void GiveBack(std::unique_ptr<Run> run);

  RunningList<Run> runs;

 private:
  void Update() override;  // the newest first

  const std::string_view updateName;
};
