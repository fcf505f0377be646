/*
 * Drives the download screen with reports from the resource manager singleton and compares what it
 * shows after timed steps. Show builds a bare layout with the component on it, and LookAt turns
 * both texts and the bar into one string. A report only sets the goal; the bar moves when Step
 * lets time pass, each time by 3% of the way that is left, so the expected numbers depend on how
 * many steps ran before.
 */
#include "platform/scene/description.h"
#include "platform/text/label.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;

struct DownloadProgress : ui::WidgetTest {
  static constexpr double StepSeconds = 0.021;

  DownloadProgress() : WidgetTest({}) {
    Step(0);  // starts the clock of the timers
  }

  // The layout may lack a child.
  static SceneObject& Show(std::string_view missing = "") {
    const Ref<SceneObject> screen = SceneObject::Copy(*MakeTemplate(R"({"name": "screen", "children": [
        {"name": "Text_tips", "components": [{"type": "TextWrapper"}]},
        {"name": "Text_progress", "components": [{"type": "TextWrapper"}]},
        {"name": "Container_progressBar", "children": [
          {"name": "Image_Bar", "components": [{"type": "Image", "fields": {"fillAmount": 0}}]}]}]})"));
    // The child goes before the component comes, so the component never sees the full layout.
    if (!missing.empty()) DestroyNow(screen->FindChild(missing));
    screen->Add("XResourceDownloadProgress");
    return *screen;
  }

  // As "forest 1.50% 0.015"; what is missing is "-".
  static std::string LookAt(const SceneObject& screen) {
    const auto text = [&](std::string_view child) {
      const Ref<SceneObject> part = screen.FindChild(child);
      return part ? part->Require<Label>().GetText() : "-";
    };
    const Ref<SceneObject> bar = screen.FindChild("Container_progressBar/Image_Bar");
    return fmt::format("{} {} {}", text("Text_tips"), text("Text_progress"),
                       bar ? fmt::format("{:.3g}", bar->Require<Image>().GetFillAmount()) : "-");
  }

  ResourceMappingManager& packs = ResourceMappingManager::GetInstance();
};

TEST_F(DownloadProgress, FollowsTheReportsSmoothly) {
  SceneObject& screen = Show();
  EXPECT_EQ(LookAt(screen), "  0");
  packs.ActionPackageBegin("lands/forest");
  packs.ActionPackageProgress("lands/forest", 0.5f);
  EXPECT_EQ(LookAt(screen), "forest  0");
  // The reports alone leave the bar at 0. One step adds 0.03 of the way to 0.5, which is 0.015.
  Step(StepSeconds);
  EXPECT_EQ(LookAt(screen), "forest 1.50% 0.015");

  // Reports that come faster than the steps hold none up.
  for (int frame = 0; frame < 1000; ++frame) {
    packs.ActionPackageProgress("lands/forest", 0.5f);
    Step(StepSeconds / 2);
  }
  EXPECT_EQ(LookAt(screen), "forest 50.00% 0.5");

  // The finish writes 100% at once but leaves the bar alone, so the next step writes the bar's 50%
  // over it.
  packs.ActionAllPackageFinish(true);
  EXPECT_EQ(LookAt(screen), " 100.00% 0.5");
  Step(StepSeconds);
  EXPECT_EQ(LookAt(screen), " 50.00% 0.5");
}

TEST_F(DownloadProgress, RestsWhileItIsHiddenAndGoesOnFromThere) {
  SceneObject& screen = Show();
  packs.ActionPackageProgress("forest", 1);
  Step(StepSeconds);
  screen.SetActive(false);
  packs.ActionPackageBegin("forest");
  packs.ActionPackageProgress("forest", 1);
  packs.ActionAllPackageFinish(true);
  Step(StepSeconds, 2);
  EXPECT_EQ(LookAt(screen), " 3.00% 0.03");

  // Showing the screen again empties the text and keeps the bar. The next step goes on from there:
  // 0.03 + 0.97 * 0.03 = 0.0591.
  screen.SetActive(true);
  EXPECT_EQ(LookAt(screen), "  0.03");
  packs.ActionPackageProgress("forest", 1);
  Step(StepSeconds);
  EXPECT_EQ(LookAt(screen), " 5.91% 0.0591");
  DestroyNow(Ref(screen));
  // The manager outlives the screen, so a report after its end must not reach it.
  packs.ActionPackageBegin("forest");
  Step(StepSeconds);
}

TEST_F(DownloadProgress, DoesWithoutWhatItsLayoutLacks) {
  constexpr std::pair<const char*, const char*> Cases[] = {
      {"Text_tips", "- 5.91% 0.0591"},
      {"Text_progress", "forest - 0.0591"},
      {"Container_progressBar", "forest 5.91% -"},
      {"Container_progressBar/Image_Bar", "forest 5.91% -"}};
  for (const auto& [missing, look] : Cases) {
    SceneObject& screen = Show(missing);
    packs.ActionPackageBegin("forest");
    packs.ActionPackageProgress("forest", 1);
    Step(StepSeconds, 2);
    EXPECT_EQ(LookAt(screen), look);
    DestroyNow(Ref(screen));
  }
  // Each looks at every logged line, so a message about another child fails the test, while an
  // empty log passes.
  EXPECT_THAT(TakeLog(), testing::Each(testing::HasSubstr("has no child \"Image_Bar\"")));
}
}  // namespace
