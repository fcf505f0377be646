#include "platform/core/clock.h"
#include "platform/scene/description.h"
#include "support/near.h"
#include "support/run_case.h"
#include "support/script_test.h"
#include "ui/image/x_image_changer.h"
#include "ui/image/x_image_filling.h"
#include "ui/image/x_image_follow.h"
#include "ui/image/x_image_multiple_filling.h"
#include "ui/image/x_image_scale_filling.h"

namespace {
using namespace platform;

struct FillBars : test::ScriptTest {
  FillBars() { RunMain(""); }

  // What a script does with `bar`, the component of that class on the object. Gives its result or error.
  static std::string Play(std::string_view bar, SceneObject& object, std::string_view script) {
    LuaState& lua = LuaDriver::Instance()->GetState();
    lua.Globals().Set("object", Ref(object));
    return test::RunCase(lua,
                         fmt::format("local bar = object:Get('{0}') or object:Add('{0}') {1}", bar, script));
  }

  // What `look` says at once, and in each frame in which it changes.
  static std::string Watch(const std::function<std::string()>& look) {
    std::string last = look(), all = last;
    for (int i = 0; i < 9; ++i) {
      Step();
      if (last == look()) continue;
      last = look();
      all += ' ' + last;
    }
    return all;
  }
};

// How the image is scaled, if that is how it shows a value; else how far it and those of its children are
// filled.
std::string LookAt(const SceneObject& object) {
  const Vector3 scale = object.GetTransform().GetLocalScale();
  if (object.Get<XImageScaleFilling>()) return fmt::format("{:.2g}x{:.2g}", scale.x, scale.y);
  std::string look = fmt::format("{:.2g}", object.Require<Image>().GetFillAmount());
  for (const Ref<SceneObject>& child : object.GetChildren()) look += "|" + LookAt(*child);
  return look;
}

TEST_F(FillBars, RunToTheirValues) {
  constexpr const char *Filling = "XImageFilling", *Scale = "XImageScaleFilling",
                       *Upgrade = "XImageUpgradeFilling", *Scaling = "XImageScaling";
  constexpr struct {
    const char *bar, *script, *looks;
    int laps = 1;
  } Cases[] = {
      {Filling, "bar:SetValue(1)", "0.5 0.6 0.7 0.8 0.9 1"},
      {Filling, "bar.Damping = 0.25 bar:SetValue(0.25)", "0.5 0.4 0.3 0.25"},
      {Filling, "bar:SetValue(0.8) bar:SetValue(0.6)", "0.5 0.76 0.72 0.68 0.64 0.6"},
      {Filling, "bar:SetValue(0.8) bar:SetValue(0.8)", "0.5 0.8"},
      {Filling, "bar:SetValue(2.3)", "0.5 0.86 0.22 0.58 0.94 0.3"},
      {Filling, "bar:SetValue(2)", "0.5 0.8 0.1 0.4 0.7 1"},
      {Filling, "bar:SetIsResetToZero(true) bar:SetValue(1)", "0.5 0.6 0.7 0.8 0.9 0"},
      {Filling, "bar:SetCanFillReduce(false) bar.Damping = 0.45 bar:SetValue(0.3) bar:SetCanFillReduce(true)",
       "0.5 0.61 0.72 0.83 0.94 0.056 0.3"},
      {Filling, "bar:SetValue(2.3) bar:SetCanFillReduce(false)", "0.5 0.86 0.22 0.3"},
      {Filling, "bar:SetCanFillReduce(false) bar:SetValueDirectly(0.9999999) bar:SetValue(0.3)", "1 0.3"},
      {Filling, "bar:SetValueDirectly(1.5)", "1|1|0", 3},
      {Filling, "bar:SetValueDirectly(2)", "1|1|0", 3},
      {Filling, "bar:SetValue(2)", "0.5|1|1 0.8|0|0 1|0.1|0 1|0.4|0 1|0.7|0 1|1|0", 3},
      {Filling, "bar:SetValue(3.5)", "0.5|1|1 1|0.1|0 1|0.7|0 1|1|0.3 1|1|0.9 1|1|0.5", 3},
      {Filling, "bar.Damping = -1 bar:SetValue(0.3)", "0.5 0.3"},
      {Filling, "bar:SetValue(0 / 0)", "0.5 0.4 0.3 0.2 0.1 0"},
      {Filling, "bar:SetValue(1 / 0)", "0.5 0.4 0.3 0.2 0.1 0"},

      {Scale, "bar:SetValue(0)", "0x1"},
      {Scale, "bar:SetValueDirectly(2) bar:SetValue(2)", "1x1"},
      {Scale, "bar:SetValue(0.6)", "1x1 0.12x1 0.24x1 0.36x1 0.48x1 0.6x1"},
      {Scale, "bar:SetValueDirectly(0.5) bar:SetValue(-7)", "1x1 0.4x1 0.3x1 0.2x1 0.1x1 0x1"},
      {Scale, "bar:SetHorizontal(false) bar:SetIsResetToZero(true) bar:SetValue(1)",
       "1x1 1x0.2 1x0.4 1x0.6 1x0.8 1x1"},
      {Scale, "bar:SetIsResetToZero(true) bar:SetValue(2)", "1x1 0.4x1 0.8x1 0.2x1 0.6x1 0x1"},

      {Upgrade, "bar.Damping = 0.02 bar:SetValue(2.4)", "0.5 0.98 0 0.96 1 0 0.39 0.4"},
      {Upgrade, "bar.Damping = 5 bar:SetValueDirectly(0.9) bar:SetValue(2.4)",
       "0.9 0.94 0.98 0 0.02 0.04 0.06 0.08 0.1 0.12"},
      {Upgrade, "bar.Damping = 0.05 bar:SetValue(0.2)", "0.5 0.25 0.2"},
      {Upgrade, "bar.Damping = 0.05 bar:SetValue(-7)", "0.5 0.09 0.0059 0"},

      {Scaling, "bar:SetValue(0, 1, 0.5)", "0 0.2 0.4 0.6 0.8 1"},
      {Scaling, "bar:SetValue(1, 0.25, 0.5)", "1 0.85 0.7 0.55 0.4 0.25"},
      {Scaling, "bar:SetValue(0.5, 7, 0.25)", "0.5 0.7 0.9 1"},
      {Scaling, "bar:SetValue(0.5, 0.8, 0)", "0.5 0.8"},
      {Scaling, "bar:SetValue(0, 1, 0.5) object:Get('Image').fillAmount = 0.7", "0.7 0.9 1"},
  };
  for (const auto& [bar, script, looks, laps] : Cases) {
    SceneObject& object = *SceneObject::Create("bar");
    object.Add<Image>()->SetFillAmount(0.5f);
    for (int i = 1; i < laps; ++i) SceneObject::Create("lap", object)->Add<Image>();
    EXPECT_EQ(Play(bar, object, script), "");
    EXPECT_EQ(Watch([&] { return LookAt(object); }), looks) << bar << ": " << script;
  }
}

TEST_F(FillBars, ForgetLapsThatAreOver) {
  SceneObject& object = *SceneObject::Create("bar");
  object.Add<Image>();
  Play("XImageFilling", object, "bar:SetValue(2.3)");
  Step(FrameSeconds, 9);
  Play("XImageFilling", object, "bar:SetValue(0.8)");
  EXPECT_EQ(Watch([&] { return LookAt(object); }), "0.3 0.4 0.5 0.6 0.7 0.8");
}

TEST_F(FillBars, StandStillWithTheGame) {
  const Ref<Image> image = SceneObject::Create("bar")->Add<Image>();
  image->SetFillAmount(0);
  image->SetFillOrigin(1);
  EXPECT_EQ(Play("XImageFilling", image->GetOwner(),
                 "bar:SetValue(0.5) return bar.IsFilling, bar.FillingAmount, bar.isRight"),
            "true 0 true");
  Clock::SetTimeScale(0);
  Step(FrameSeconds, 9);
  EXPECT_EQ(image->GetFillAmount(), 0);
  Clock::SetTimeScale(1);
  Step();
  EXPECT_NEAR(image->GetFillAmount(), 0.1f, 1e-5f);
}

// A look is the sprite in front, how far that is filled, and the sprite behind it, if that shows.
TEST_F(FillBars, MayHaveLayers) {
  std::string sprites;
  for (int i = 0; i < 7; ++i) {
    sprites += fmt::format(R"({}{{"name": "{}", "components": [
        {{"type": "ImageWrapper", "fields": {{"sprite": {{"name": "{}"}}}}}}]}})",
                           i > 0 ? "," : "", i, i);
  }
  const std::string layer = R"("components": [{"type": "ImageWrapper", "fields": {"sprite": {"name": "own"}}},
                                              {"type": "ImagesProvider", "fields": {"itemsRoot": "Sprites"}}])";
  const Ref<SceneObject> layout = MakeTemplate(fmt::format(R"({{"children": [
      {{"name": "Image_Show", {0}}}, {{"name": "Image_Bg", {0}}}, {{"name": "Image_Delay", {0}}},
      {{"name": "Sprites", "children": [{1}]}}]}})",
                                                           layer, sprites));
  constexpr struct {
    int32_t names;
    float from, to;
    const char* looks;
  } Cases[] = {
      {5, 3.6f, 2.2f, "own:1/own 3:0.32/2 3:0.04/2 2:0.76/1 2:0.48/1 2:0.2/1"},
      {5, 2.8f, 3, "own:1/own 2:0.84/1 2:0.88/1 2:0.92/1 2:0.96/1 3:1/2"},
      {5, 0.5f, 1, "own:1/own 0:0.6/ 0:0.7/ 0:0.8/ 0:0.9/ 1:1/"},
      {5, 1.25f, 0.75f, "own:1/own 1:0.15/0 1:0.05/0 0:0.95/ 0:0.85/ 0:0.75/"},
      {7, 5.95f, 6.45f, "own:1/own 6:0.05/0 6:0.15/0 6:0.25/0 6:0.35/0 6:0.45/0"},
      {2, 1.5f, 2.5f, "own:1/own 1:0.7/0 1:0.9/0 0:0.1/0 0:0.3/0 0:0.5/0"},
      {0, 0.5f, 1.5f, "own:1/own own:0.7/ own:0.9/ own:0.1/own own:0.3/own own:0.5/own"},
  };
  for (const auto& [names, from, to, looks] : Cases) {
    SceneObject& object = *SceneObject::Copy(*layout);
    const Ref<ui::FillBar> layers = object.Add<XImageMultipleFilling>();
    const Ref<ui::FillBar> delay = object.Add<XImageMultipleDelayFilling>();
    OrderedMap<int32_t, std::string> dict;
    for (int32_t i = 0; i < names; ++i) dict.Add(i, std::to_string(i));
    layers.As<XImageMultipleFilling>()->SetSpriteNameDict(dict);
    for (const Ref<ui::FillBar>& bar : {layers, delay}) {
      bar->SetValueDirectly(from);
      bar->SetValue(to);
    }

    Image& front = object.FindChild("Image_Show")->Require<Image>();
    const Image& back = object.FindChild("Image_Bg")->Require<Image>();
    const auto look = [&] {
      return fmt::format("{}:{:.2g}/{}", front.GetSprite()->name, front.GetFillAmount(),
                         back.GetFillAmount() > 0 ? back.GetSprite()->name : "");
    };
    EXPECT_EQ(Watch(look), looks) << from << " to " << to;
    EXPECT_EQ(object.FindChild("Image_Delay")->Require<Image>().GetFillAmount(), front.GetFillAmount());
    EXPECT_EQ(layers->GetFillingAmount(), to);

    front.SetSprite(nullptr);  // by a script
    layers->SetValue(to + 0.05f);
    Step();
    EXPECT_FALSE(front.GetSprite()) << "until another layer comes to the front";
  }
}

TEST_F(FillBars, HaveAMarkerThatFadesWhereItArrives) {
  const Ref<Image> image = SceneObject::Create("marker")->Add<Image>();
  image->SetColor({1, 0.5f, 0, 0.95f});
  image->GetTransform().SetLocalPosition({200, 30, 4});
  const Ref<XImageFollow> marker = image->GetOwner().Add<XImageFollow>();
  const auto expect = [&](float x, float alpha) {
    EXPECT_THAT(image->GetTransform().GetLocalPosition(), test::IsNear({x, 30, 4}));
    EXPECT_THAT(image->GetColor(), test::IsNear(Color{1, 0.5f, 0, alpha}));
  };
  const auto slideTo = [&](float x) {
    for (int i = 0; i < 50 && image->GetTransform().GetLocalPosition().x != x; ++i) Step();
  };

  for (int i = 0; i < 2; ++i) marker->Init(300);
  expect(200, 0);
  marker->SetValue(0.5f);
  expect(200, 0.95f);
  slideTo(50);
  expect(50, 0.95f);
  Step(0, 9);
  expect(50, 0.05f);
  marker->SetValue(0.5f);
  expect(50, 0.95f);
  Step(0, 2);
  expect(50, -0.05f);
  marker->SetValue(0);
  slideTo(-100);
  expect(-100, 0.95f);
}

TEST_F(FillBars, SayOnceThatAnImageIsMissing) {
  constexpr struct {
    const char *bar, *nameInLog, *script;
  } Cases[] = {
      {"XImageFilling", "XImageFilling", "bar:SetValueDirectly(2) bar:SetValue(1)"},
      {"XImageScaleFilling", "XImageFilling", "bar:SetValue(1)"},
      {"XImageUpgradeFilling", "XImageFilling", "bar:SetValueDirectly(2) bar:SetValue(1)"},
      {"XImageScaling", "XImageScaling", "bar:SetValue(0, 1, 1)"},
      {"XImageFollow", "XImageFollow", "bar:Init(300) bar:SetValue(0.5)"},
  };
  for (const auto& [bar, nameInLog, script] : Cases) {
    const std::string play = fmt::format("{} local on = bar.enabled bar.enabled = true return on", script);
    EXPECT_EQ(Play(bar, *SceneObject::Create("bar"), play), "false");
    Step(FrameSeconds, 2);
    EXPECT_THAT(TakeLog(), test::Lines(fmt::format("{} can not find a Image in bar", nameInLog)));
  }

  SceneObject& object = *SceneObject::Create("bar");
  SceneObject::Create("Image_Show", object)->Add<Image>();
  SceneObject::Create("Image_Bg", object);
  const Ref<ui::FillBar> layers = object.Add<XImageMultipleFilling>();
  const Ref<ui::FillBar> delay = object.Add<XImageMultipleDelayFilling>();
  for (const Ref<ui::FillBar>& bar : {layers, delay}) {
    bar->SetEnabled(true);
    bar->SetValue(2);
  }
  object.Add<Image>();
  object.Add<XImageFilling>()->SetValueDirectly(2);
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("XImageMultipleFilling can not find a Image in Image_Bg",
                                     "XImageMultipleDelayFilling can not find a Image in Image_Delay",
                                     "XImageFilling can not find a Image in Image_Bg"));
}

TEST_F(FillBars, MayTakeTheLookOfOtherImages) {
  const Ref<SceneObject> object = SceneObject::Copy(*MakeTemplate(R"({
      "components": [{"type": "Image"}, {"type": "ImagesProvider", "fields": {"itemsRoot": "Catalogue"}}],
      "children": [
        {"name": "Catalogue", "children": [{"name": "note"}, {"name": "Gold", "components": [
          {"type": "ImageWrapper", "fields": {"sprite": {"name": "Bar"}, "material": {"shader": "Model"}}}]}]},
        {"name": "Knob", "components": [
          {"type": "UiRect", "fields": {"sizeDelta": [30, 40]}},
          {"type": "Image", "fields": {"sprite": {"name": "Knob"}}}]}]})"));
  const Image& image = object->Require<Image>();
  const auto look = [&] {
    return std::tuple(image.GetSprite() ? image.GetSprite()->name : "", image.GetMaterial() ? "gold" : "",
                      image.GetUiRect().GetSizeDelta());
  };
  EXPECT_EQ(Play("XImageChanger", *object,
                 "bar:ChangeImage('Iron') bar:ChangeImage('note') bar:ChangeImageByGO(nil)"),
            "");
  EXPECT_EQ(look(), std::tuple("", "", Vector2(100, 100)));
  Play("XImageChanger", *object, "bar:ChangeImage('Gold')");
  EXPECT_EQ(look(), std::tuple("Bar", "gold", Vector2(100, 100)));
  Play("XImageChanger", *object, "bar:ChangeImageByGO(object:FindChild('Knob'))");
  EXPECT_EQ(look(), std::tuple("Knob", "gold", Vector2(30, 40)));
}
}  // namespace
