#include "act/preview/act_edit_driver.h"

#include <algorithm>

#include "act/system/act_layer_utils.h"
#include "act/system/act_simple_rt_loader.h"
#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"

using platform::Key, platform::Keyboard;

void ACTEditDriver::OnCreated() {
  a10001::LoadLocal();
  ACTLayerUtils::Init();
}

void ACTEditDriver::OnFirstFrame() {
  RenderTextureMaterialHelper::Shared().curRTLoader = std::make_unique<ACTSimpleRTLoader>();
}

void ACTEditDriver::OnFrame() {
  EnginePropUtils::Instance().CopyClocks();
  const Keyboard& keyboard = Keyboard::Instance();
  const auto& actions = CustomSetting.KeyActionList;
  const auto wentDown = [&](Key key) { return keyboard.WentDown(key); };
  const auto pressed = std::ranges::find_if(actions, wentDown, &ACTDataSettingKeyAction::KeyCode);
  if (pressed != actions.end()) PlayAction(pressed->ActionID);
  if (keyboard.WentDown(Key::Space)) PlayAction(CurrentSelectSkillID);
}

void ACTEditDriver::PlayAction(int32_t actionID) const {
  if (CustomSetting.Actor) ACTSystemDriver::PlayAction(*CustomSetting.Actor, actionID);
}
