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

// One cast of a skill. The caster's buffs and the events that one sees and hears come at their times, by the
// real clock. Meanwhile the caster looks at his target. From some moment on he may walk away, which ends the
// cast's animation.
//
// All of that may break the cast, end it, or take its caster out of the world. A cast that has ended has no
// owner. It can still finish its call, since nobody gets the same object in the same frame.
class SkillRun : public platform::Object, public ModifiedRow<SkillData>, protected Stepwise {
 public:
  // Makes it a cast of that skill, as new.
  void Reset(std::shared_ptr<SkillData> data, SkillSlot from);
  void SetMainTarget(uint32_t id) { actHandler.mainTargetID = id; }  // 0 is nobody
  uint32_t mainTargetID() const { return actHandler.mainTargetID; }

  // Begins the cast, with all that modifies the creature's skills. What has no delay happens in the call.
  void Start(EntityCreature& caster);
  SkillState Update();  // in each frame
  // Lets nothing more happen. The next frame ends the cast.
  void Break();
  // The button was let go: breaks the cast if it has waited for that.
  virtual void LetGo();
  void End();
  void Clear();  // ends the cast without its last effects

  SkillState curState() const { return state; }
  int32_t skillID = 0;

 protected:
  // `buffSource` is that of the buffs that its caster gets.
  explicit SkillRun(const BufferSource& buffSource) : buffSource(buffSource) {}

  // ---- Its steps, which each kind of cast takes in its own order ----

  void TellOfCast();      // to the scripts
  void ChangeMoveMode();  // the skill leads the player
  void TurnAsSteered();   // to the mouse, or where the stick points
  void PlanBuffs();       // before the events, and so they also come first
  void PlanEvents();
  void SetCommonCD();
  void SetOwnCD();
  void UseUpCondition();  // the buff under which the skill was there
  void ShowPickUpFx();    // the player aims
  void BeginCharging();
  void Doing();     // what is due now
  void CheckCut();  // the caster may walk away

  // ---- Whom it is for ----

  // Sets the main target. With `isUnique` that is somebody whom no such search of this cast has found before,
  // or nobody. Else the old one stays if nobody is found.
  void FindSkillTarget(bool isUnique);
  // The caster turns to his target, and keeps his eye on it.
  void LockTarget(bool includeVertical);
  void FaceTo(uint32_t id, bool includeVertical) const;
  bool IsFaceTargetWithVertical() const;
  bool FacesForActions() const;  // the caster turns to the target of each

  // ---- The rest of what differs ----

  virtual void Begin() = 0;
  virtual void StartActions() {}
  virtual bool IsOver() const { return pastTime >= duration; }
  virtual bool InMovingState() const = 0;
  virtual void OnCut() = 0;
  virtual void FollowUp() = 0;  // after the end
  virtual void DropPending();

  void TakeModifiers();
  void OnBreak();   // at any end, and when the caster walks away
  void CastNext();  // casts what lies in its slot now
  bool IsPlayers() const;
  bool IsWalking() const;
  // An item of a list of its row: 0 if that is too short, which costs one log line for each skill.
  template <class Item> Item At(const std::vector<Item>& list, size_t index) const {
    if (index >= list.size()) ReportShortList();
    return ItemOf(list, index);
  }

  float pastTime = 0;  // seconds since the cast began
  bool isBroken = false;
  bool isCharging = false, isAimed = false;  // until the button is let go

 private:
  struct Buff {
    int32_t bufferID;
    float duration;  // as `BufferManager` takes it
  };

  std::string Describe() const final { return fmt::format("skill {}", skillID); }
  void PassTime();         // until now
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
  float cutTime = 0;                // from when the caster may walk away
  float faceDuration = 0;           // how long he keeps his eye on the target
  bool isCut = false;
  uint32_t lockTargetID = 0;
  std::vector<uint32_t> oldTargetIDs;  // of unique searches
  DueList<std::variant<Buff, SkillEventData>> pending;
  ACTHandler actHandler;
};
