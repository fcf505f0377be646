#include "hud/combat/x_introduce.h"

#include "platform/scene/description.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/script_test.h"

namespace {
using namespace platform;

struct Shine : Component {
  void OnEnabled() override { ++starts; }
  int starts = 0;
};

// A banner that the layout has switched off. Scripts know it as `it`.
struct Banners : test::ScriptTest {
  Banners() {
    RunMain("function Use(banner) it = banner end");
    Step(0);
  }

  void Make(std::string_view type, const std::vector<std::string>& textNames) {
    if (banner) Destroy(banner);
    banner = SceneObject::Create("banner", panel);
    banner->SetActive(false);
    UiRect::Of(*banner).SetAnchoredPosition({30, 40});
    texts.clear();
    for (const std::string& name : textNames)
      texts.push_back(SceneObject::Create(name, banner)->Add<TextMeshWrapper>());
    for (const char* name : {"Image_bgLeft", "Image_bgRight", "Container_corner", "Container_normalCorner"})
      SceneObject::Create(name, banner)->GetTransform().SetLocalPosition({10, 20, 0});
    LuaDriver::Instance()->CallFunction("Use", banner->Add(type));
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }

  // The heights of its backgrounds, and the texts that one sees.
  std::string Describe() const {
    if (!banner->IsActiveInTree()) return "off";
    std::string shown;
    for (const Ref<TextMeshWrapper>& text : texts) {
      if (text->IsRunning()) shown += fmt::format(" {}", text->GetText());
    }
    const auto height = [&](std::string_view name) {
      return banner->FindChild(name)->GetTransform().GetLocalPosition().y;
    };
    return fmt::format("{:.0f} {:.0f}{}", height("Image_bgLeft"), height("Image_bgRight"), shown);
  }

  SceneObject& panel = *SceneObject::Create("panel");
  Ref<SceneObject> banner;
  std::vector<Ref<TextMeshWrapper>> texts;
};

TEST_F(Banners, SlideInAndThenTellWhoComes) {
  const struct {
    const char *type, *play, *all, *corner;
    std::vector<std::string> texts;
  } Cases[] = {{"XIntroduceBoss",
                "it:Play('Old', 'Drake', 'burns')",
                "20 20 Old Drake burns",
                "Container_corner",
                {"Text_firstName", "Text_lastName", "Text_description"}},
               {"XIntroduceNormal",
                "it:Play('Wolf', 'bites')",
                "20 20 Wolf bites",
                "Container_normalCorner",
                {"Text_name", "Text_description"}}};
  for (const auto& [type, play, all, corner, textNames] : Cases) {
    SCOPED_TRACE(type);
    Make(type, textNames);
    const Ref<Shine> shine = banner->FindChild("Image_bgLeft")->Add<Shine>();
    for (int i = 0; i < 2; ++i) {
      const int starts = shine->starts;
      Run(play);
      EXPECT_GT(shine->starts, starts);
      EXPECT_EQ(Describe(), "320 -280");
      Step(0.15);
      EXPECT_EQ(Describe(), "95 -55");
    }
    Step(0.1);
    EXPECT_EQ(Describe(), "28 12") << "the first slide would have ended";
    Step(0.1);
    EXPECT_EQ(Describe(), all);
    EXPECT_EQ(UiRect::Of(*banner->FindChild(corner)).GetWorldCorners()[0], Vector3()) << "of the screen";
    Run("it:FadeOut()");
    EXPECT_EQ(Describe(), "off");
  }
}

TEST_F(Banners, CloseThemselvesTenSecondsAfterTheLastPlay) {
  Make("XIntroduceNormal", {"Text_name", "Text_description"});
  Run("it:Play('Wolf', 'bites')");
  Step(1, 8);
  Run("it:Play('Bear')");
  Step(1, 9);
  EXPECT_EQ(Describe(), "20 20 Bear ");
  Step(1, 2);
  EXPECT_EQ(Describe(), "off");

  Run("it:Play('Wolf', 'bites') it:Stop() it.Visible = true");
  Step(1, 12);
  EXPECT_EQ(Describe(), "20 20 Wolf bites") << "its timer ended with it";
}

TEST_F(Banners, NeedAllTheirChildren) {
  Make("XIntroduceNormal", {"Text_name"});
  Run("it:Play('Wolf', 'bites')");
  EXPECT_THAT(TakeLog(), test::Lines("Play:\"banner\" has no child \"Text_description\""));
  EXPECT_EQ(Describe(), "off");
}
}  // namespace
