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

// An action: what a skill does at one moment. It comes from the pool, and the manager of its caster's actions
// gives it back there. Its events play at their times, by the real clock, it may send off its caster, and
// then it strikes.
//
// All of that may end the action, or take anybody out of the world. An action that has ended can still finish
// its call, since nobody gets the same object in the same frame.
class SkillActionBase : public ModifiedRow<SkillActionData>, protected Stepwise {
 public:
  // Makes it an action of that kind, as new.
  void Reset(std::shared_ptr<SkillActionData> data);
  void SetOwner(EntityCreature& creature);
  void SetMainTarget(uint32_t id) { actHandler.mainTargetID = id; }  // 0 is nobody
  uint32_t mainTargetID() const { return actHandler.mainTargetID; }

  // The first call begins the action, and each further one goes on with it. A call from inside one of its own
  // steps does nothing.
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

  // Seconds since the action began: at its last step, and now.
  float pastTime = 0;
  float Now() const;

  // Whether the place of the blow is settled as the action begins.
  static constexpr bool IsKnownFromStart(RegionJudgeTime time) {
    return time == RegionJudgeTime::OnSkillActive || time == RegionJudgeTime::OnActionActive;
  }
  // Shows where the action will strike, to everybody or to its caster alone, as its row says. Nothing once it
  // has struck.
  void ShowEarlyWarning(const Matrix& place, const std::vector<int32_t>& originAdjust) const;

  std::optional<float> fireTime;  // when the action strikes, in seconds after it began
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
