#include "platform/controls/panel_test.h"

#include "engine/start/game/service_hooks.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas_cycle.h"
#include "support/allocations.h"
#include "ui/controls/slider_wrapper.h"

namespace {
using namespace platform;

using Panels = PanelTest;

constexpr const char* Slider = R"({
    "components": [{"type": "SliderWrapper", "fields": {"value": 0.5, "fill": "Fill"}}],
    "children": [{"name": "Fill", "components": [{"type": "ImageWrapper"}]}]})";

TEST_F(Panels, RebuildTheImagesOfASliderWheneverItIsSet) {
  const Ref<SceneObject> object = SceneObject::Copy(*MakeTemplate(Slider), panel);
  const Ref<Graphic> fill = object->GetInChildren<Graphic>();
  for (int vertices = 1; vertices < 5; ++vertices) {
    CanvasCycle::Instance().Run();
    EXPECT_EQ(fill->GetRebuilds().vertices, vertices);
    object->Get<SliderWrapper>()->SetValue(0.1f * static_cast<float>(vertices));
  }
  DestroyNow(fill->GetOwner());
  object->Get<SliderWrapper>()->SetValue(1);
}

TEST_F(Panels, HaveWhatTheirLayoutsGive) {
  MakeTemplate(R"({"components": [
      {"type": "ImageWrapper", "fields": {
          "spriteKey": "Knob", "materialKey": "Glass", "spriteKeyTemplate": "Icons${0}", "ForIOSVest": true}},
      {"type": "TextWrapper", "fields": {"langId": 1, "fontKey": "Body", "custom": true, "gameStyle": "small"}},
      {"type": "TextMeshWrapper", "fields": {
          "langId": 1, "fontKey": "Set", "materialKey": "Gold", "custom": true, "gameStyle": "small"}},
      {"type": "StateButtonWrapper", "fields": {
          "clickSoundId": 2, "hasClickAnim": false, "guideName": "first", "custom": true, "gameStyle": "rich",
          "upTransform": "", "downTransform": ""}},
      {"type": "ToggleWrapper", "fields": {"clickSoundId": 2, "custom": true, "gameStyle": "rich"}},
      {"type": "ParticleSystemWrapper", "fields": {"lifeTime": 2}},
      {"type": "BuildHelper", "fields": {"type": "panel", "name": "shop", "param": "1"}}]})");
  EXPECT_THAT(TakeLog(), testing::IsEmpty()) << "a copy takes only saved fields along";
}

TEST_F(Panels, CostALineForEachKeyThatFindsNothing) {
  engine::SetControlHooks();
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "ImageWrapper", "fields": {"spriteKey": "no sprite", "materialKey": "no material"}},
      {"type": "TextWrapper", "fields": {"fontKey": "no font"}},
      {"type": "TextMeshWrapper", "fields": {"fontKey": "no font set"}}]})");
  for (int i = 0; i < 2; ++i) {
    const Ref<SceneObject> opened = SceneObject::Copy(*described, panel);
    for (const bool on : {false, true}) opened->SetActive(on);
    DestroyNow(opened);
  }
  EXPECT_THAT(TakeLog(), test::Lines("no sprite", "no material", "no font", "no font set"));
}

TEST_F(Panels, AllocateNothingWhileTheyRest) {
  constexpr const char* Parts[] = {
      R"({"components": [{"type": "ImageWrapper"}, {"type": "ButtonWrapper"}]})",
      R"({"components": [{"type": "TextWrapper", "fields": {"text": "a text too long to lie inside a string"}}]})",
      R"({"components": [{"type": "TextMeshWrapper", "fields": {"text": "<b>bold</b>"}}]})",
      R"({"components": [{"type": "ToggleGroupWrapper"}], "children": [{"components": [{"type": "ToggleWrapper"}]}]})",
      R"({"components": [{"type": "ImageWrapper"}, {"type": "InputFieldWrapper"}]})",
      R"({"components": [{"type": "ScrollRectWrapper", "fields": {"content": "List"}}], "children": [{"name": "List"}]})",
      R"({"components": [{"type": "ImageWrapper"}, {"type": "DropdownWrapper"}]})",
      R"({"components": [{"type": "ImageWrapper"}, {"type": "ScrollbarWrapper"}]})",
      Slider,
  };
  for (const char* part : Parts) SceneObject::Copy(*MakeTemplate(part), panel);
  Step(FrameSeconds, 3);
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u);
}
}  // namespace
