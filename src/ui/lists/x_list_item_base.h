#pragma once

#include <any>
#include <concepts>
#include <cstdint>
#include <utility>

#include "platform/scene/scene_object.h"
#include "ui/container/x_container.h"
#include "ui/controls/pieces/x_component_event.h"

// The base of the entries of an `XList`, which copies its template for each and adds such a component. That
// gets its data after `OnCreated`, but before it if the list is hidden.
class XListItemBase : public XContainer, public platform::PressHandler {
 public:
  // What the list was given for this entry. Only who fills the list and the class of its entries know what
  // that is: `std::any_cast<Price>(GetData())`.
  const std::any& GetData() const { return data; }
  virtual void SetData(std::any value) { data = std::move(value); }

  bool IsSelected() const { return isSelected; }
  virtual void SetSelected(bool value) { isSelected = value; }

  // Has an entry with a `RenderingAgent` refresh when it is next in view.
  void SetDataDirty() { IsDataDirty = true; }
  virtual void DoRefreshData() {}

  void OnPressed(const platform::Pointer& pointer) override;
  void OnClicked(const platform::Pointer& pointer) override;

  XComponentEvent<platform::Ref<XListItemBase>, int32_t> onClick;  // with the index
  int32_t Index = 0;
  int32_t ID = 0;  // free for derived classes
  bool IsDataDirty = false;

 private:
  std::any data;
  bool isSelected = false;
};

// Which component an entry gets: `ItemOf<Dot>`.
using XListItemType = XListItemBase& (*)(platform::SceneObject& object);
template <std::derived_from<XListItemBase> Item>
constexpr XListItemType ItemOf =
    [](platform::SceneObject& object) -> XListItemBase& { return *object.Add<Item>(); };
