#pragma once

#include "combat/skill/skill_run.h"
#include "platform/data/value.h"

// A cast that the server judges. If it is the player's own, or that of somebody whom this client moves, it
// asks the server for it. The server begins its actions.
class SkillSubjectServer final : public SkillRun {
 public:
  SkillSubjectServer();

  bool isReported = false;  // by the server: then one only sees it

  void Release() override;

  // What each request about a cast says: the skill, a place, and where its caster looks.
  static platform::List DescribeCast(int32_t skill, platform::Vector3 place, platform::Vector3 face);

  // The server accepts it, and says whom it is for. Now its own cooldown begins.
  void CastSpellResp(uint32_t targetID);
  // The server has begun an action against him.
  void OnActionActive(uint32_t targetID) const;

 private:
  void Begin() override;
  void TakeTarget();
  void Aim();
  void AskServer();
  void CastSpellReq() const;
  void FollowerCastSpellReq() const;
  void BreakSpellReq() const;
  platform::List DescribeCast() const;

  bool InMovingState() const override;
  void OnCut() override;
  void FollowUp() override;
};
