#include "combat/range/pick_up_range.h"

#include "platform/math/level.h"
#include "view/input/stick_states.h"

using namespace platform;

namespace {
struct PickUpNames : foundation::Names<PickUpNames> {
  const std::string skill_trans = Text(11114);
};
}  // namespace

void BasePickUpRange::OnCreated() {
  skillTrans = GetOwner().FindChild(PickUpNames::Instance().skill_trans)->GetTransform();
}

void CirclePickUpRange::Show(const Circles& shown) {
  circles = shown;
  GetTransform().SetPosition(circles.center);
  GetTransform().SetLocalScale(Vector3::One * (2 * circles.reach));
  skillTrans->SetPosition(circles.center + circles.offset);
  skillTrans->SetLocalScale(Vector3::One * (circles.radius / circles.reach));
  Play();
}

void CirclePickUpRange::OnLateFrame() {
  const SkillStickState& stick = SkillStickState::Instance();
  skillTrans->SetPosition(circles.center + Level(stick.GetMoveDirection()) *
                                               (stick.strength * (circles.reach - circles.radius)));
}
