#pragma once

#include <fmt/core.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "combat/action/skill_action_data.h"
#include "combat/action/skill_action_movement.h"
#include "combat/data/adjust_tools.h"
#include "combat/data/due_list.h"
#include "combat/event/act_handler.h"
#include "combat/managers/stepwise.h"

enum class SkillActionStage : int32_t { STANDBY, ACTIVE, ENDED };

// What somebody's skill does at one moment: from the pool, through the manager of his actions, and back. Its
// events play at their times, by the real clock, and it may send off its caster. Then it strikes.
//
// All of that may end the action, or take anybody out of the world. One that has ended can still finish its
// call, since nobody gets the same object in the same frame.
class SkillActionBase : public ModifiedRow<SkillActionData>, protected Stepwise {
 public:
  // From now on it is of that kind.
  void Reset(std::shared_ptr<SkillActionData> data);
  void SetOwner(EntityCreature& creature);
  void SetMainTarget(uint32_t id) { actHandler.mainTargetID = id; }  // 0 is nobody
  uint32_t mainTargetID() const { return actHandler.mainTargetID; }

  // Begins it, and then goes on with it in each frame. Inside a step of its own this does nothing.
  SkillActionStage Update();
  void Clear();

  int32_t actionID() const { return row->actionID; }
  int32_t skillID = 0;

 protected:
  using Data = SkillActionData;
  using Matrix = platform::Matrix;
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  virtual void Begin() = 0;
  virtual void Doing();  // what is due now
  virtual bool IsOver() const = 0;
  void End() { stage = SkillActionStage::ENDED; }

  // Seconds since it began: at the last step, and now.
  float pastTime = 0;
  float Now() const;

  // Where it will strike is settled when it begins.
  static constexpr bool IsKnownFromStart(RegionJudgeTime time) {
    return time == RegionJudgeTime::OnSkillActive || time == RegionJudgeTime::OnActionActive;
  }
  // For everybody, or for its caster alone, as its row says. Nothing once it has struck.
  void ShowEarlyWarning(const Matrix& place, const std::vector<int32_t>& originAdjust) const;

  std::optional<float> fireTime;  // when it strikes, in seconds after it began
  DueList<SkillEventData> events;
  DueList<SkillActionMovement, std::less<>> movements;  // of the caster
  ACTHandler actHandler;

 private:
  std::string Describe() const final { return fmt::format("skill action {}", actionID()); }
  void Step();

  SkillActionStage stage = SkillActionStage::STANDBY;
  bool isStepping = false;
  double startTime = 0;  // real time
};
