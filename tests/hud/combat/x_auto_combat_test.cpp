#include "hud/combat/x_auto_combat.h"

#include "support/script_test.h"

namespace hud {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;

// A label of three characters that rest at 5, which scripts know as `label`. It was never shown yet.
struct AutoCombatLabels : test::ScriptTest {
  AutoCombatLabels() {
    RunMain("");
    for (const char* name : {"Text_1", "Text_2", "Text_3"}) {
      const Ref<SceneObject> character = SceneObject::Create(name, root);
      character->GetTransform().SetLocalPosition({7, 5, 0});
    }
    root->SetActive(false);
    LuaDriver::Instance()->GetState().Globals().Set("label", root->Add("XAutoCombat"));
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  // The heights of the characters: "5 15 5".
  std::string Look() const {
    std::string text;
    for (const Ref<SceneObject>& character : root->GetChildren()) {
      const Vector3 place = character->GetTransform().GetLocalPosition();
      EXPECT_EQ(place.x, 7);
      text += fmt::format("{}{:.4g}", text.empty() ? "" : " ", place.y);
    }
    return text;
  }
  // What they look like after frames of such lengths, in seconds.
  std::vector<std::string> Watch(const std::vector<double>& frames) const {
    std::vector<std::string> looks;
    for (const double seconds : frames) {
      Step(seconds);
      looks.push_back(Look());
    }
    return looks;
  }

  const Ref<SceneObject> root = SceneObject::Create("label");
};

TEST_F(AutoCombatLabels, HopOneAfterTheOther) {
  root->SetActive(true);
  Run("label.IsTweening = true");  // before the first start
  Step();
  EXPECT_EQ(Look(), "5 5 5");
  Run("label:StartAnimation()");
  EXPECT_THAT(Watch({0.075, 0, 0.05, 0.1, 0.06, 0.6}),
              ElementsAre("10 5 5", "10 5 5", "13.33 5 5", "15 5 5", "11 5 5", "5 5 5"));
  EXPECT_THAT(Watch({9, 9, 9, 9, 0.03}), ElementsAre("5 15 5", "5 5 5", "5 5 15", "5 5 5", "7 5 5"));

  Run("label.IsTweening = false");
  EXPECT_THAT(Watch({0.03}), ElementsAre("7 5 5"));
  Run("label.IsTweening = true");
  EXPECT_THAT(Watch({0.03, 9, 9, 9}), ElementsAre("9 5 5", "15 5 5", "5 5 5", "5 15 5"));
  Run("label:StartAnimation()");
  EXPECT_THAT(Watch({0.03}), ElementsAre("7 5 5"));
}

TEST_F(AutoCombatLabels, ChangeTheirHop) {
  Run("label:StartAnimation()");
  root->SetActive(true);
  Step(9);
  Run("label:SetDD(30, 0.6)");
  EXPECT_THAT(Watch({0.03, 9, 0.3, 9}), ElementsAre("13 5 5", "5 5 5", "5 25 5", "5 35 5"));
  Run("label:StartAnimation()");
  EXPECT_THAT(Watch({0.3}), ElementsAre("20 5 5"));

  for (const char* hop : {"10, 0", "10, -1", "10, 0/0", "10, 1e-44", "-10, 1"}) {
    Run(fmt::format("label:SetDD({}) label:StartAnimation()", hop));
    EXPECT_THAT(TakeLog(), Lines("XAutoCombat of \"label\" cannot hop")) << hop;
    EXPECT_THAT(Watch({0, 0.3}), ElementsAre("5 5 5", "20 5 5")) << hop;
  }
}

TEST_F(AutoCombatLabels, HaveCharactersThatScriptsChoose) {
  Run("local all = label._textDict all['1'], all['2'] = all['2'], all['1'] label._textDict = all "
      "label:StartAnimation()");
  root->SetActive(true);
  EXPECT_THAT(Watch({9, 9, 9, 9}), ElementsAre("5 15 5", "5 5 5", "15 5 5", "5 5 5"));
  Destroy(root->GetChild(0));
  Run("label:StartAnimation()");
  EXPECT_THAT(TakeLog(), Lines("XAutoCombat of \"label\" has no character 2"));
  EXPECT_THAT(Watch({9}), ElementsAre("5 5"));

  const Ref<SceneObject> empty = SceneObject::Create("empty");
  empty->SetActive(false);
  empty->Add<XAutoCombat>()->StartAnimation();
  EXPECT_THAT(TakeLog(), Lines("XAutoCombat of \"empty\" has no character 1"));
}
}  // namespace
}  // namespace hud
