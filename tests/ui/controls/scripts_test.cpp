#include "platform/scene/description.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using ControlsInScripts = test::ScriptTest;

TEST_F(ControlsInScripts, HaveTheMembersOfTheGame) {
  const Ref<SceneObject> panel = SceneObject::Copy(*MakeTemplate(R"({"components": [
      {"type": "ImageWrapper"}, {"type": "ButtonWrapper"}, {"type": "ToggleWrapper"}, {"type": "TextMeshWrapper"},
      {"type": "TextWrapper"}]})"));
  RunMain(R"(
      function Play(panel)
        local image, button = panel:Get('ImageWrapper'), panel:Get('ButtonWrapper')
        local toggle = panel:Get('ToggleWrapper')
        local text, rich = panel:Get('TextWrapper'), panel:Get('TextMeshWrapper')
        image:SetGray(1)
        image:SetBlur(0, {r = 1, g = 1, b = 1, a = 1})
        image:SetMaterial(nil)
        image:SetDimensionsDirty()
        image:ForceRecalculateMaskable()
        button.gameStyle = 'rich'
        button:SetInteractable(false)
        Record('button', button.clickSoundId, button.hasClickAnim, button.interactable, button:GetGameStyle())
        text:SetContinuousDimensionDirty(true)
        text:SetGameStyle(text)
        Record('text', text.langId, text:IsCustom(), rich.fontKey, TextMeshWrapper.GetFontAssets('none'))
        toggle:ToggleCheckmark()
        toggle.Visible = false
        Record('toggle', toggle.Visible, toggle.isOn)
        Record('error', pcall(text.SetGameStyle, text, button))
      end)");
  LuaDriver::Instance()->CallFunction("Play", panel);
  EXPECT_THAT(TakeCalls(),
              testing::ElementsAre("button(1, true, false, rich)", "text(-1, false, , nil)",
                                   "toggle(false, false)", testing::HasSubstr("cannot look like")));
}
}  // namespace
