#pragma once

#include "platform/ui/layout/layout_element.h"
#include "ui/widgets/lua_ui_component.h"

// Lets a script take its object out of the layout group above, and put it back. Its table hears "__init__"
// and "Awake", and nothing else of its life.
class LuaUILayoutElement final : public LuaUIComponent {
 public:
  void SetIgnoreLayout(bool state) const { GetElement().SetIgnoresLayout(state); }

 protected:
  void OnCreated() override {
    GetElement();
    LuaUIComponent::OnCreated();
  }
  void OnFirstFrame() override {}
  void OnEnabled() override {}
  void OnDisabled() override {}
  void OnDestroyed() override {}

 private:
  platform::LayoutElement& GetElement() const { return *GetOwner().GetOrAdd<platform::LayoutElement>(); }
};
