#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "combat/action/skill_action_base.h"
#include "combat/buff/buffer_manager.h"

enum class SkillDropItemOriginalPointType : int32_t;

// An action that the client judges: it finds out whom it strikes, and what that does to them.
class SkillAction final : public SkillActionBase {
 public:
  SkillAction() { heedsPriority = true; }
  void Reset(std::shared_ptr<SkillActionData> data);

  Matrix ownerWorldMatrixOnSkillActive;  // where the caster was when the skill began
  uint32_t assignTargetID = 0;           // whom the caller of the cast has named, or 0

  // Where the items come to lie that the action drops, as x and z. `args` are those of `SkillDropItem`.
  std::vector<platform::Vector2> HandleSingleDropItem(int32_t id, const Data::Floats& args) const;
  Vector3 GetOriginalPosition(SkillDropItemOriginalPointType type) const;

 private:
  using Numbers = std::vector<int32_t>;
  using Buffs = Data::IntMap<Data::Floats>;

  static constexpr float Certain = 10000;  // of a chance
  static constexpr BufferSource HitBuff{.isClient = true};

  void Begin() override;
  void Doing() override;
  bool IsOver() const override;

  // ---- It begins ----

  void TurnCaster();
  void NotePlaces();
  void SetTimes();
  void PlanEvents();
  void SetSelfMovement();
  void ChangeSelfBuffs();
  void WarnEarly();
  void ShowRegion();  // as a warning

  // ---- Where it strikes ----

  // Where the caster and the target were at some moment. Nothing for a target that has never had a model.
  struct Places {
    Matrix owner;
    std::optional<Vector3> target;
  };

  void OnFixTime();
  // A caster or target who has gone since keeps his old place.
  void Note(Places& places) const;
  // Where the region stands, before `fixOriginAdjust` moves and turns it.
  Matrix GetRegionJudgeMatrix();
  Matrix PlaceAt(const Places& places);
  void ResetActiveOrigin();

  // ---- It strikes ----

  void Judge();
  void DetectTargets();
  void CalculateDamage();
  void TriggerAction();
  void ChangeTargetBuffs();
  void CalcSuperArmor();
  void SpawnObject();

  static void AddBuffers(const EntityCreature& creature, const Buffs& buffs);
  void SetTargetMovPreBuff(EntityCreature& target) const;
  void SetTargetMovement(EntityCreature& target) const;
  std::optional<SkillActionMovement> PlanMovement(MovementType type, const Data::Floats& values,
                                                  bool isOfStruck, const Matrix& source,
                                                  const Matrix& target) const;
  // Calls `visit` with each target who is still there. What fails for one is logged, and the others follow.
  template <class Visit> void ForTargets(const Visit& visit) const;

  RegionJudgeTime regionJudgeTime = {};
  std::optional<float> fixTime;  // seconds after the action began
  Places onActive, onFixTime, onJudge;
  bool haveTarget = false;  // when the action began
  Numbers fixOriginAdjust;
  Vector3 activeOrigin;  // from where the blow sets out
  Matrix judgePointMatrix;
  std::vector<uint32_t> targetIDs;
};
