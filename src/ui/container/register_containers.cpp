#include "platform/script/binding.h"
#include "platform/script/remains.h"
#include "ui/container/x_container.h"
#include "ui/container/x_container_rotator.h"
#include "ui/register_types.h"

void ui::RegisterContainers(platform::TypeRegistry& types) {
  types.Add<XContainer, platform::Component>("XContainer")
      .Property("Visible", &XContainer::IsVisible, &XContainer::SetVisible)
      .Method("GetChild",
              [](const XContainer& container, std::string_view path) { return container.GetChild(path); })
      .Method("GetChild",
              [](const XContainer& container, int32_t index) { return container.GetChild(index); })
      .Method("RecalculateSize", &XContainer::RecalculateSize)
      .Method("IsActive", &XContainer::IsActive)
      .Method("IsDestroyed", [](const XContainer&) { return false; })
      .Method("IsDestroyed", [](platform::Remains) { return true; })
      .Method("OnPointerClick", &XContainer::OnClicked);
  types.Add<XContainerRotator, XContainer>("XContainerRotator")
      .Field("IsClockwise", &XContainerRotator::isClockwise)
      .Field("MaxRotation", &XContainerRotator::maxRotation)
      .Field("IsChildrenRotate", &XContainerRotator::isChildrenRotate)
      .Field("Dragable", &XContainerRotator::dragable)
      .Property("IsDragging", &XContainerRotator::IsDragging)
      .Method("OnBeginDrag", &XContainerRotator::OnDragBegan)
      .Method("OnDrag", &XContainerRotator::OnDragged)
      .Method("OnEndDrag", &XContainerRotator::OnDragEnded);
}
