#include <cmath>

#include "platform/controls/panel_test.h"
#include "platform/controls/toggle.h"
#include "platform/core/device.h"
#include "platform/scene/description.h"
#include "platform/text/label.h"
#include "support/near.h"
#include "support/recording_sdk.h"
#include "support/script_test.h"
#include "ui/widgets/x_button_hit_area.h"
#include "ui/widgets/x_invisible_button.h"
#include "ui/widgets/x_simple_rotation.h"

namespace {
using namespace platform;

struct SmallWidgets : PanelIn<test::ScriptTest> {
  SceneObject& object = Cover("part", panel);

  // Hands the component of that class to a script, and gives what the expressions are then.
  std::string Run(std::string_view type, std::string_view script, std::string_view expressions) const {
    if (!LuaDriver::Instance()) RunMain("function Use(object) it = object end");
    LuaDriver::Instance()->CallFunction("Use", object.Get(type) ? object.Get(type) : object.Add(type));
    LuaDriver::Instance()->DoString(fmt::format("{} Record('', {})", script, expressions));
    return TakeCalls().at(0);
  }
};

TEST_F(SmallWidgets, AnInvisibleButtonIsMetByFingers) {
  int clicks = 0;
  const Ref<XInvisibleButton> button = object.Add<XInvisibleButton>();
  button->clicked.Add(Action<>::Unowned([&] { ++clicks; }));
  Tap(object);
  EXPECT_EQ(clicks, 1);

  SceneObject& picture = Cover("picture", panel);
  picture.Add<Image>();
  picture.Add<XInvisibleButton>();
  EXPECT_FALSE(picture.Get<XButtonHitArea>());
}

TEST_F(SmallWidgets, ATextShowsWhetherItsToggleIsOn) {
  const Ref<SceneObject> box = SceneObject::Copy(*MakeTemplate(R"({"components": [
      {"type": "Label"}, {"type": "VornToggle", "fields": {"text": "", "txtColorOn": [1, 0, 0, 1],
        "txtColorOff": [0, 1, 0, 1], "txtSizeOn": 30, "txtSizeOff": 20}},
      {"type": "Toggle", "fields": {"savedListeners": [{"target": "", "method": "OnToggle"}]}}]})"));
  const Ref<Label> text = box->Get<Label>();
  for (const bool isOn : {true, false}) {
    box->Get<Toggle>()->SetOn(isOn);
    EXPECT_EQ(text->GetColor(), isOn ? Color(1, 0, 0) : Color(0, 1, 0));
    EXPECT_EQ(text->GetFontSize(), isOn ? 30 : 20);
  }
}

TEST_F(SmallWidgets, WhatLiesAtAnEdgeMakesWayForTheCutout) {
  struct Case {
    float anchorMin, anchorMax, pivot, x, there, onAndroid;
  };
  constexpr Case Cases[] = {{0, 0, 0, 0, 60, 80},        {1, 1, 1, 0, -60, -80}, {1, 1, 1, -5, -5, -5},
                            {0.5f, 0.5f, 0.5f, 0, 0, 0}, {0, 1, 0, 0, 0, 0},     {0, 1, 1, 0, 0, 0},
                            {0, 0, 0.5f, 0, 0, 0}};
  for (const RuntimePlatform system : {RuntimePlatform::WindowsPlayer, RuntimePlatform::Android}) {
    client.options.platform = static_cast<int32_t>(system);
    Restart();
    SceneObject::Create("sdk")->Add<test::RecordingSdk>()->answers["GetCutoutScreen"] = 80;
    for (const Case& place : Cases) {
      SceneObject& part = *SceneObject::Create("part");
      UiRect& rect = UiRect::Of(part);
      rect.SetAnchorMin({place.anchorMin, 0});
      rect.SetAnchorMax({place.anchorMax, 0});
      rect.SetPivot({place.pivot, 0});
      rect.SetAnchoredPosition({place.x, 7});
      const Ref<Component> adapter = part.Add("XCutoutAdapter");
      adapter->SetEnabled(false);
      adapter->SetEnabled(true);
      const float x = system == RuntimePlatform::Android ? place.onAndroid : place.there;
      EXPECT_EQ(rect.GetAnchoredPosition(), Vector2(x, 7))
          << place.anchorMin << place.anchorMax << place.pivot;
    }
  }
}

TEST_F(SmallWidgets, ScriptsSizeAndTurnThem) {
  UiRect& rect = UiRect::Of(object);
  rect.SetSize({200, 100});
  EXPECT_EQ(
      Run("Resizer", "it.ScaleX = 1.5 it.Height = 50", "it.Width, it.ScaleY, it.Size.y, it.OriginalSize.x"),
      "(300, 0.5, 50, 200)");

  rect.SetPivot({0, 1});
  const auto corners = rect.GetWorldCorners();
  EXPECT_EQ(Run("Rotator", "it.angleZ = -370", "it.angleZ"), "(-10)");
  EXPECT_NEAR(object.GetTransform().GetLocalEulerAngles().z, 350, 0.01f);
  EXPECT_EQ(Run("Rotator", "it.angleZ = 360", "it.angleZ"), "(0)");
  EXPECT_EQ(rect.GetPivot(), Vector2(0.5f, 0.5f));
  for (size_t i = 0; i < corners.size(); ++i)
    EXPECT_THAT(rect.GetWorldCorners()[i], test::IsNear(corners[i]));

  const auto angle = [&] { return std::lround(object.GetTransform().GetEulerAngles().z); };
  Run("XSimpleRotation",
      "it:SetFromToRotation({x = 0, y = 0, z = 10}, {x = 0, y = 0, z = 370}, 2, function() end)", "1");
  EXPECT_EQ(angle(), 10);
  Step(0.1, 25);
  EXPECT_EQ(angle(), 100);
  Run("XSimpleRotation",
      "it.IsTweening = false it:SetFromToRotation({x = 0, y = 0, z = 0}, {x = 0, y = 0, z = 9}, 0, nil)",
      "1");
  Step();
  EXPECT_EQ(angle(), 100);
}
}  // namespace
