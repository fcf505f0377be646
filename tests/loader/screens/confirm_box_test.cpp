/*
 * Checks two dialogs that ask a question and pass the answer to a callback: the boot dialog,
 * DefaultConfirmBox, and ConfirmBox, which takes over its skin. Each test shows a question,
 * presses a button by its caption and compares the answers collected in the fixture. The skin is a
 * separate object that can be swapped or handed on, and much of the file settles who still hears
 * its buttons afterwards.
 */
#include "loader/screens/confirm_box.h"

#include "loader/screens/default_confirm_box.h"
#include "loader/screens/skins.h"
#include "platform/core/application.h"
#include "support/game_test.h"
#include "support/screens.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre;
using testing::IsEmpty;

class ConfirmBoxTest : public GameTest {
 protected:
  static Ref<SceneObject> NewSkin() { return loader::MakeScreen("DefaultConfirmBox"); }

  // Builds a callback that appends the asker's name and the answer to the shared list, so a test
  // can tell which question was answered, in what order and how often.
  Action<bool> Hear(std::string asker) {
    return Action<bool>::Unowned(
        [this, asker](bool yes) { heard.push_back(asker + (yes ? " yes" : " no")); });
  }

  std::vector<std::string> heard;
};

TEST_F(ConfirmBoxTest, ShowsOneButtonInTheMiddleOrTwo) {
  ConfirmBox& box = ConfirmBox::Install(NewSkin());
  const Transform& confirm = box.GetGoConfirm()->GetTransform();
  // Read before the first Show, because the layout may move the button sideways only. The
  // transform is held by reference and therefore shows each later move.
  const float y = confirm.GetLocalPosition().y;
  EXPECT_FALSE(Dialog::IsShown());

  // Empty captions give the defaults "OK" and "Cancel". A single button is centred at x = 0; with
  // two, confirm moves to -100.
  box.Show("Saved.", Hear("one"), "", "", false);
  EXPECT_EQ(Dialog::Message(), "Saved.");
  EXPECT_EQ(confirm.GetLocalPosition(), (Vector3{0, y, 0}));
  EXPECT_FALSE(box.prefab->FindChild("Button_cancel")->IsActive());
  Dialog::Press("OK");

  box.Show("Sure?", Hear("two"), "", "", true);
  EXPECT_EQ(confirm.GetLocalPosition(), (Vector3{-100, y, 0}));
  Dialog::Press("Cancel");
  EXPECT_FALSE(Dialog::IsShown());
  EXPECT_THAT(heard, ElementsAre("one yes", "two no"));
}

TEST_F(ConfirmBoxTest, AnswersOnlyTheLastQuestionAndNoneThatIsClosed) {
  ConfirmBox& box = ConfirmBox::Install(NewSkin());
  box.Show("", Hear("closed"), "", "", true);
  // Closing drops the question without an answer, so its callback hears neither yes nor no.
  box.Close();
  EXPECT_FALSE(Dialog::IsShown());

  box.Show("", Hear("replaced"), "", "", true);
  // A new question replaces the pending one, whose callback must not run when the button is
  // pressed.
  box.Show("", Hear("last"), "Yes", "No", true);
  Dialog::Press("Yes");
  EXPECT_THAT(heard, ElementsAre("last yes"));
}

TEST_F(ConfirmBoxTest, ARetryMayAskAgainAndExitQuits) {
  DefaultConfirmBox box;
  // The retry callback asks again on the same box. The first question must be finished before the
  // callback runs, or finishing it afterwards would hide the second.
  box.AskToRetry("Down.", Action<>::Of(box, [&] { box.AskToRetry("Still down.", {}); }));
  Dialog::Press("Try again");
  EXPECT_EQ(Dialog::Message(), "Still down.");
  EXPECT_FALSE(Application::Asked().quit);

  Dialog::Press("Exit");
  EXPECT_TRUE(Application::Asked().quit);
}

TEST_F(ConfirmBoxTest, ALastMessageQuits) {
  DefaultConfirmBox box;
  // There is nobody to answer here; the only outcome is a request to quit.
  box.ShowAndQuit("Broken.");
  Dialog::Press("Exit");
  EXPECT_TRUE(Application::Asked().quit);
}

TEST_F(ConfirmBoxTest, AfterTheHandOverTheBootBoxHearsAndShowsNothing) {
  DefaultConfirmBox boot;
  boot.Show("", Hear("boot"), "", "", true);
  boot.Dispose();
  // Disposing the boot box leaves its skin alive and reachable, so the loader's box can be built
  // on it. Neither the pending question nor one asked later may reach the screen or a callback.
  ConfirmBox& box = ConfirmBox::Install(boot.prefab);
  boot.Show("Late.", Hear("boot"), "", "", true);
  EXPECT_FALSE(Dialog::IsShown());

  // The answer "no" opens the next question from inside the callback, which must remain visible
  // after the callback returns.
  box.Show("", Action<bool>::Of(box, [&](bool) { box.Show("Next.", Hear("loader"), "", "", true); }), "", "",
           true);
  Dialog::Press("Cancel");
  EXPECT_EQ(Dialog::Message(), "Next.");
  Dialog::Press("OK");
  EXPECT_THAT(heard, ElementsAre("loader yes"));
}

TEST_F(ConfirmBoxTest, ANewSkinEndsTheOldOneAndDisposalIsFinal) {
  const Ref<SceneObject> first = NewSkin();
  const Ref<SceneObject> second = NewSkin();
  ConfirmBox& box = ConfirmBox::Install(first);
  box.UpdateSkin(second);
  // Setting the current skin again must not destroy it, and null is logged and otherwise ignored.
  // The single "box yes" below shows that the button was not connected twice.
  box.UpdateSkin(second);
  box.UpdateSkin(nullptr);
  EXPECT_THAT(TakeLog(), Lines("[ConfirmBox]皮肤为空，无法更换！"));
  // A Ref tests false once its object is destroyed, so this proves that the replaced skin is gone.
  EXPECT_FALSE(first || Dialog::IsShown());
  box.Show("", Hear("box"), "", "", false);
  Dialog::Press("OK");
  EXPECT_THAT(heard, ElementsAre("box yes"));

  box.Dispose();
  // After Dispose a new skin is not accepted and Show has no effect; the last skin is destroyed
  // too.
  box.UpdateSkin(NewSkin());
  box.Show("", {}, "", "", false);
  EXPECT_FALSE(second || box.prefab);
}

TEST_F(ConfirmBoxTest, TheBootBoxLeavesItsOldSkinStandingButDeaf) {
  DefaultConfirmBox box;
  const Ref<SceneObject> old = box.prefab;
  box.UpdateSkin(nullptr);
  EXPECT_THAT(TakeLog(), Lines("[DefaultConfirmBox]皮肤为空，无法更换！"));

  box.Show("Old.", Hear("old"), "", "", false);
  // The boot box only lets go of its old skin, where ConfirmBox destroys it. The old one stays
  // active, but the question asked on it no longer has a listener.
  box.UpdateSkin(NewSkin());
  Dialog::Press("OK");
  EXPECT_TRUE(old->IsActive());
  EXPECT_THAT(heard, IsEmpty());
  // A skin is checked when it is set, and the error names the part that it lacks.
  EXPECT_THAT([&] { box.UpdateSkin(SceneObject::Create("Bare")); },
              Raises("lacks its part \"Button_confirm\""));
}
}  // namespace
}  // namespace test
