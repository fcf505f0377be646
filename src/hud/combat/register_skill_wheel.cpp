#include "hud/combat/x_skill_drag_container.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

void hud::RegisterSkillWheel(platform::TypeRegistry& types) {
  types.Add<XSkillDragContainer, platform::Component>("XSkillDragContainer")
      .Property("dragable", &XSkillDragContainer::IsDragable, &XSkillDragContainer::SetDragable)
      .Method("SetPage", &XSkillDragContainer::SetPage)
      .Method("OnBeginDrag", &XSkillDragContainer::OnDragBegan)
      .Method("OnDrag", &XSkillDragContainer::OnDragged)
      .Method("OnEndDrag", &XSkillDragContainer::OnDragEnded);
}
