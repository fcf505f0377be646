#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "combat/buff/buffer_manager.h"
#include "combat/data/adjust_tools.h"
#include "combat/data/due_list.h"
#include "combat/data/item_of.h"
#include "combat/data/skill_event_data.h"
#include "combat/event/act_handler.h"
#include "combat/managers/stepwise.h"
#include "combat/skill/skill_data.h"

class EntityCreature;

enum class SkillState : int32_t { STANDBY, ACTIVE, ENDED };

// One cast of a skill. What belongs to it happens at its time, by the real clock: its caster gets buffs, and
// one sees and hears events. Meanwhile he looks at his target. From some moment on he may walk away, which
// ends the cast's animation.
//
// All of that may break the cast, end it, or take its caster out of the world. A cast that has ended has no
// owner. It can still finish its call, since nobody gets the same object in the same frame.
class SkillRun : public platform::Object, public ModifiedRow<SkillData>, protected Stepwise {
 public:
  // From now on it is a cast of that skill.
  void Reset(std::shared_ptr<SkillData> data, SkillSlot from);
  void SetMainTarget(uint32_t id) { actHandler.mainTargetID = id; }  // 0 is nobody
  uint32_t mainTargetID() const { return actHandler.mainTargetID; }

  // With what modifies the creature's skills. Whatever has no delay happens in the call.
  void Start(EntityCreature& caster);
  SkillState Update();  // in each frame
  // Nothing more happens, and the next frame ends it.
  void Break();
  // The button was let go. Breaks it if it has waited for that.
  virtual void Release();
  void End();
  void Clear();  // ends it without its last effects

  SkillState curState() const { return state; }
  int32_t skillID = 0;

 protected:
  // `buffSource` is that of the buffs that its caster gets.
  explicit SkillRun(const BufferSource& buffSource) : buffSource(buffSource) {}

  // ---- Its steps, which each kind of cast takes in its own order ----

  void TellOfCast();      // to the scripts
  void ChangeMoveMode();  // the skill leads the player
  void TurnAsSteered();   // to the mouse, or where the stick points
  void PlanBuffs();       // before the events: then they also come first
  void PlanEvents();
  void SetCommonCD();
  void SetOwnCD();
  void UseUpCondition();  // the buff under which the skill was there
  void ShowPickUpFx();    // the player aims
  void BeginSinging();
  void Doing();     // what is due now
  void CheckCut();  // he may walk away

  // ---- Whom it is for ----

  // With `isUnique` somebody whom no such search of this cast has found before, or nobody. Else the target
  // stays if there is no other.
  void FindSkillTarget(bool isUnique);
  // The caster turns to his target, and keeps his eye on it.
  void LockTarget(bool includeVertical);
  void FaceTo(uint32_t id, bool includeVertical) const;
  bool IsFaceTargetWithVertical() const;
  bool FacesForActions() const;  // anew, to the target of each

  // ---- The rest of what differs ----

  virtual void Begin() = 0;
  virtual void StartActions() {}
  virtual bool IsOver() const { return pastTime >= duration; }
  virtual bool InMovingState() const = 0;
  virtual void OnCut() = 0;
  virtual void FollowUp() = 0;  // it has ended
  virtual void DropPending();

  void TakeModifiers();
  void OnBreak();
  void CastNext();  // what lies at its slot now
  bool IsPlayers() const;
  bool IsWalking() const;
  // Zeros follow a list that is too short. That costs one log line for each skill.
  template <class Item> Item At(const std::vector<Item>& list, size_t index) const {
    if (index >= list.size()) ReportShortList();
    return ItemOf(list, index);
  }

  float pastTime = 0;  // seconds since it began
  bool isBroken = false;
  bool isStorageRequire = false;  // it charges until the button is let go
  bool isStickRequire = false;    // it is aimed until then

 private:
  struct Buff {
    int32_t bufferID;
    float duration;  // of `BufferManager`
  };

  std::string Describe() const final { return fmt::format("skill {}", skillID); }
  void DoDue(float time);  // buffs and events that are due by then
  void Happen(const Buff& buff) const;
  void Happen(const SkillEventData& event);
  void Search(bool isUnique);
  void ReportShortList() const;

  const BufferSource buffSource;
  SkillState state = SkillState::STANDBY;
  SkillSlot slot = SkillSlot::Own;  // from which it was cast
  double startTime = 0;             // real time
  float duration = 0;               // seconds, as all of these
  float cutTime = 0;                // from when he may walk away
  float faceDuration = 0;           // how long he keeps his eye on the target
  bool isCut = false;
  uint32_t lockTargetID = 0;
  std::vector<uint32_t> oldTargetIDs;  // of unique searches
  DueList<std::variant<Buff, SkillEventData>> pending;
  ACTHandler actHandler;
};
