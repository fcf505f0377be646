#include "ui/widgets/lua_ui_component.h"

#include <utility>

#include "platform/scene/scene_object.h"
#include "ui/tween/tween_button_enlarge.h"

using namespace platform;

bool LuaUIComponent::IsVisible() const { return GetOwner().IsActive(); }
void LuaUIComponent::SetVisible(bool on) { GetOwner().SetActive(on); }

void LuaUIComponent::AddClick(SceneObject& go, LuaFunctionRef luafunc) const {
  auto& button = go.Require<ButtonWrapper>();
  if (button.hasClickAnim) go.GetOrAdd<TweenButtonEnlarge>()->button = button;
  button.clicked.Add(Action<>::Unowned([luafunc, clicked = Ref(go)] { luafunc.Call(clicked); }));
}

void LuaUIComponent::RemoveClick(SceneObject& go) const { go.Require<Button>().clicked.RemoveAll(); }

void LuaUIComponent::ClearClick() {
  for (const auto& [name, function] : std::exchange(buttonFuncs, {})) function.Release();
}

void LuaUIComponent::OnDestroyed() {
  LuaBehaviour::OnDestroyed();
  ClearClick();
}
