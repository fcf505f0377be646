#pragma once

#include "combat/skill/skill_run.h"
#include "platform/data/value.h"

// A cast that the server judges, whose actions the server begins. If the caster is the player, or somebody
// whom this client moves, the server is asked for the cast.
class SkillSubjectServer final : public SkillRun {
 public:
  SkillSubjectServer();

  bool isReported = false;  // by the server: then the cast only has to be shown

  void LetGo() override;

  // What each request about a cast says: the skill, a place, and where its caster looks.
  static platform::List DescribeCast(int32_t skill, platform::Vector3 place, platform::Vector3 face);

  // The server accepts the cast, and says whom it is for. Now the skill's own cooldown begins.
  void CastSpellResp(uint32_t targetID);
  // The server has begun an action against that target.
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
