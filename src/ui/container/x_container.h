#pragma once

#include <cstdint>
#include <string_view>

#include "platform/ui/pointer.h"
#include "ui/controls/pieces/k_component_util.h"

// The base of the widgets that other widgets and the display of fights are made of. It sits on an object with
// a rectangle.
class XContainer : public platform::Component, public platform::ClickHandler {
 public:
  // A path is that of a child, "Top/Checkmark". All three give null where something is missing.
  platform::Ref<platform::SceneObject> GetChild(std::string_view childPath) const {
    return KComponentUtil::GetChild(GetOwner(), childPath);
  }
  template <class T> platform::Ref<T> GetChildComponent(std::string_view childPath) const {
    return KComponentUtil::GetChildComponent<T>(GetOwner(), childPath);
  }
  template <class T> platform::Ref<T> AddChildComponent(std::string_view childPath) const {
    return KComponentUtil::AddChildComponent<T>(GetOwner(), childPath);
  }
  // The child at that place. Raises if there is none.
  platform::Ref<platform::SceneObject> GetChild(int32_t index) const { return GetOwner().GetChild(index); }

  // Whether its own object is switched on, whatever holds for those above.
  bool IsVisible() const { return GetOwner().IsActive(); }
  void SetVisible(bool on) const { GetOwner().SetActive(on); }
  // Whether the player can see and touch it.
  virtual bool IsActive() const { return IsRunning(); }

  // Makes its rectangle just large enough for its active children, which hang on its upper left corner. They
  // all need a rectangle.
  void RecalculateSize() const;

  void OnClicked(const platform::Pointer& pointer) override;
};
