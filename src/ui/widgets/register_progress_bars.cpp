#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/lua_ui_progress_bar.h"
#include "ui/widgets/lua_ui_voice_driver.h"

namespace {
// With what scripts find on every bar. They still set how its marker fades, which nothing does.
template <class Bar>
platform::Rows<Bar> AddProgressBar(platform::TypeRegistry& types, std::string_view name) {
  const auto fadeMarker = [](Bar&, uint32_t /*milliseconds*/) {};
  return types.Add<Bar, LuaUIComponent>(name)
      .Method("SetProgress", &Bar::SetProgress)
      .Method("SetProgressText", &Bar::SetProgressText)
      .Method("ShowTweenAnimate", &Bar::ShowTweenAnimate)
      .Method("SetTweenTime", &Bar::SetTweenTime)
      .Method("SetBarDelayTime", &Bar::SetBarDelayTime)
      .Method("SetMutipleTween", &Bar::SetMutipleTween)
      .Method("SetIsResetToZero", &Bar::SetIsResetToZero)
      .Method("SetPointEndFadeInTime", fadeMarker)
      .Method("SetPointEndFadeOutTime", fadeMarker);
}
}  // namespace

void ui::RegisterProgressBars(platform::TypeRegistry& types) {
  AddProgressBar<LuaUIProgressBar>(types, "LuaUIProgressBar")
      .Method("DirectSetProgress", &LuaUIProgressBar::DirectSetProgress)
      .Method("SetCanFillReduce", &LuaUIProgressBar::SetCanFillReduce);
  AddProgressBar<LuaUIMultipleProgressBar>(types, "LuaUIMultipleProgressBar");
  AddProgressBar<LuaUIScaleProgressBar>(types, "LuaUIScaleProgressBar")
      .Method("SetHorizontal", &LuaUIScaleProgressBar::SetHorizontal);

  types.Add<LuaUIVoiceDriver, LuaUIComponent>("LuaUIVoiceDriver")
      .Method("OnStartTalk", &LuaUIVoiceDriver::OnStartTalk)
      .Method("OnSDKStopTalk", &LuaUIVoiceDriver::OnSDKStopTalk)
      .Method("OnSDKPlayVoice", &LuaUIVoiceDriver::OnSDKPlayVoice);
}
