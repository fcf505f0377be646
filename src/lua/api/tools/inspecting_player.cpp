#include "act/actor/act_actor.h"
#include "lua/api/tools/inspectors.h"
#include "scene/path/safe_area_manager.h"
#include "view/input/stick_states.h"

void InspectingPlayer::Tell(List& sections) {
  using namespace inspecting;
  if (!target || !target->actor) return;
  using Stick = ControlStickState;
  const Stick& stick = Stick::Instance();
  const platform::Vector3 place = target->actor->GetPosition();
  Lines& lines = AddSection(sections, 20083, Cyan);
  const auto toDirection = [](const Stick& it) {
    return foundation::Format("({0}, {1})", it.direction.x, it.direction.y);
  };
  AddLines<Stick>({{77, toDirection},
                   {":", &Stick::GetDirectionZone, Row<Stick>::SameLine},
                   {78, &Stick::strength},
                   {79, &Stick::isDragging},
                   {80, &Stick::fingerId}},
                  stick, lines);
  const auto add = [&](Label label, const auto& value) { lines.push_back(label.words + ToText(value)); };
  add(81, place);
  add(82, EntityPlayer::Shared().battleServerMode);
  add(" i:", i++);
  add(83, SafeAreaManager::GetInstance().IsSafeArea(place.x, place.z));
  add(84, target->inAttackState());
}
