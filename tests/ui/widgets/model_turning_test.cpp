#include "support/near.h"
#include "support/run_case.h"
#include "ui/widgets/lua_ui_pointable.h"
#include "ui/widgets/lua_ui_raw_image.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::IsEmpty, testing::SizeIs;

struct ModelTurning : ui::WidgetTest {
  ModelTurning() : WidgetTest({"OnPointerDown", "OnPointerUp"}) {
    LuaDriver::Instance()->GetState().Globals().Set("model", model);
  }

  // On an object that covers the panel.
  Ref<Component> AddPicture(std::string_view type, bool hasTouchArea) const {
    SceneObject& picture = Cover("picture", panel);
    if (hasTouchArea) Cover("TouchArea", picture);
    const Ref<Component> added = picture.Add(type);
    LuaDriver::Instance()->GetState().Globals().Set("picture", added);
    return added;
  }

  const Ref<SceneObject> model = SceneObject::Create("model");
};

TEST_F(ModelTurning, FollowsTheFingersSidewaysAboutTheModelsOwnAxis) {
  const Quaternion tilted = Quaternion::FromEuler({30, 0, 50});
  constexpr struct {
    std::string_view type;
    bool hasTouchArea;
    std::string_view choice;
  } Cases[] = {
      {"LuaUIRotateModel", true, "picture:SetTragetTransform(model.transform)"},
      {"LuaUIRotateModel", true, "picture.targetTransform = model.transform"},
      {"LuaUIRawImage", true, "picture.RoleTransform = model.transform"},
      {"LuaUIRawImage", false, "picture.RoleTransform = model.transform"},
  };
  for (const auto& [type, hasTouchArea, choice] : Cases) {
    SCOPED_TRACE(fmt::format("{}, {}", choice, hasTouchArea));
    const Ref<Component> picture = AddPicture(type, hasTouchArea);
    model->GetTransform().SetLocalRotation(tilted);
    Press(panel, {0.5f, 0.5f}, 0);
    Press(panel, {0.25f, 0.5f}, 1);
    MoveTo(panel, {0.6f, 0.6f}, 0);
    EXPECT_EQ(model->GetTransform().GetLocalRotation(), tilted) << "it has no model yet";

    EXPECT_EQ(test::RunCase(LuaDriver::Instance()->GetState(), choice), "");
    MoveTo(panel, {0.85f, 0.8f}, 0);   // 100 pixels
    MoveTo(panel, {0.375f, 0.5f}, 1);  // 50 more
    MoveTo(panel, {0.375f, 0.9f}, 1);
    Release(0);
    Release(1);
    EXPECT_THAT(model->GetTransform().GetLocalRotation(),
                IsNear(tilted * Quaternion::FromEuler({0, -1.44f * 150, 0})));
    DestroyNow(Ref(picture->GetOwner()));
  }
}

TEST_F(ModelTurning, NeedsATouchAreaWhereThereIsNoPicture) {
  AddPicture("LuaUIRotateModel", false);
  EXPECT_THAT(TakeLog(), Lines("未找到TouchArea"));
}

TEST_F(ModelTurning, KeepsTapsFromThePanel) {
  AddWidget<LuaUIPointable>(panel, "LuaUIPointable", "Window");
  panel.Add<Image>();
  const Ref<Component> picture = AddPicture("LuaUIRawImage", true);
  UiRect::On(*picture->GetOwner().GetChild(0))->SetAnchorMax({0.5f, 1});
  Tap(panel, {0.25f, 0.5f});
  EXPECT_THAT(TakeCalls(), IsEmpty());
  Tap(panel, {0.75f, 0.5f});
  EXPECT_THAT(TakeCalls(), SizeIs(2)) << "beside the touch area";
}

TEST_F(ModelTurning, ShowsTheMiddleOfTheTexture) {
  const Ref<LuaUIRawImage> picture = AddPicture("LuaUIRawImage", false).As<LuaUIRawImage>();
  constexpr std::pair<Vector2, Rect> Cases[] = {
      {{640, 360}, {0.25f, 0.25f, 0.5f, 0.5f}},
      {{1280, 720}, {0, 0, 1, 1}},
      {{2560, 180}, {-0.5f, 0.375f, 2, 0.25f}},
  };
  for (const auto& [size, window] : Cases) {
    picture->GetUiRect().SetSize(size);
    picture->AdjustSize();
    EXPECT_EQ(picture->GetWindow(), window) << size.x;
  }
}
}  // namespace
