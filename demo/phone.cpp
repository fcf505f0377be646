/*
 * Boots a client on a made-up Android device against a local server, and follows its loading
 * screen by reading labels out of the scene. Start ends the old client, resets what was told and
 * points the new one at the server. All waiting goes through WatchUntil, which tells the news of a
 * frame before it tests the condition, so the last change is told too. A label that is not in the
 * scene reads as empty text, which is how the waits notice that a screen has gone.
 */
#include "demo/phone.h"

#include <utility>

#include "foundation/text/text_utils.h"
#include "graphics/quality/graphics_quality.h"
#include "loader/screens/progress_bar.h"
#include "lua/driver/lua_driver.h"
#include "platform/controls/button.h"
#include "platform/core/device.h"
#include "platform/core/mailbox.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "standin/http/cfg_address.h"

namespace demo {
using namespace platform;

namespace {
std::string TextOn(std::string_view screen, std::string_view label) {
  const Ref<SceneObject> shown = Scenes::Find(fmt::format("{}(Clone)/{}", screen, label));
  return shown ? shown->Get<Label>()->GetText() : "";
}
std::string OnTheBar(std::string_view label) {
  return TextOn("DefaultProgressBar", fmt::format("Canvas/Pivot/{}", label));
}
}  // namespace

// The options are changed here, so they apply to the clients that start after the phone is made.
Phone::Phone(Tour& tour) : tour(tour), server(tour.ContentFolder() + "/server") {
  tour.Options().platform = static_cast<int32_t>(RuntimePlatform::Android);
  tour.Options().dataFolder = dataFolder.Path();
}

// The entries go in just before the closing tag, in a copy that the server holds; the file in the
// content folder stays as it is.
void Phone::ServeCfg(std::string_view name, std::string_view entries, std::string_view place) {
  const std::string cfg = Files::Read(fmt::format("{}/server/cfg/{}", tour.ContentFolder(), name)).value();
  server.Put(fmt::format("/cfg/{}", place),
             foundation::ReplaceAll(cfg, "</cfg>", fmt::format("{}</cfg>", entries)));
}

void Phone::Start(const std::function<void()>& prepare) {
  tour.ShutDown();
  // A new client counts from the beginning again. Without the reset, its first percentage could
  // lie below the last one of the client before, and FollowPercentage would fail the chapter.
  toldDeed.clear();
  percentage = 0;
  tour.Start("first", [&] {
    standin::SendClientTo(server.Address(), Folders::Instance().application, Folders::Instance().data);
    if (!measuresDevice) GraphicsQuality::SetAutoQualityLevelByFps(60);
    // Runs last, so that it can still change what the lines above have set.
    if (prepare) prepare();
  });
}

void Phone::WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
  tour.StepUntil(what, [&] {
    TellNews();
    return isSo();
  });
}

void Phone::Boot(const std::function<void()>& eachFrame) {
  WatchUntil("the main script", [&] {
    if (eachFrame) eachFrame();
    // Ends the boot on the frame in which an error is logged, rather than after the whole patience
    // of StepUntil.
    tour.ExpectNoProblem();
    return LuaDriver::Instance() != nullptr;
  });
}

void Phone::StartPastTheBar(const std::function<void()>& prepare) {
  Start(prepare);
  Boot();
  ProgressBar::Instance()->Close();
  WatchUntil("the end of the loading screen", [] { return BarTip().empty(); });
  WatchUntil("the interface", [] { return bool(Scenes::Find("UIRoot")); });
}

void Phone::WaitForDialog() {
  const auto message = [] { return TextOn("DefaultConfirmBox", "Text_tip"); };
  WatchUntil("a dialog", [&] { return !message().empty(); });
  tour.Tell("The dialog says: {}", message());
}

void Phone::Confirm() {
  tour.Tell("The player presses \"{}\".", TextOn("DefaultConfirmBox", "Button_confirm/Text"));
  Tour::Expect("a button to press", Click(Scenes::Find("DefaultConfirmBox(Clone)/Button_confirm")));
}

std::vector<std::string> Phone::TellRequests() {
  Mailbox::Instance().Settle();
  std::vector<std::string> paths;
  for (const standin::RecordedRequest& request : server.TakeRequests()) {
    tour.Tell("The server is asked: {} {}", request.method, request.path);
    paths.push_back(request.path);
  }
  return paths;
}

std::string Phone::InRuntimeFolder(std::string_view name) {
  return fmt::format("{}/RuntimeResource/{}", Folders::Instance().data, name);
}

std::string Phone::BarTip() { return OnTheBar("Text_tip"); }
std::string Phone::TipBelowTheBar() { return OnTheBar("Text_floatTip"); }

void Phone::TellNews() {
  if (tellsRequests) TellRequests();
  // Comes before the bar is told, so that the percentage in that line is the current one.
  if (tellsPercentage) FollowPercentage();
  const std::string tip = BarTip(), deed = tip.substr(0, tip.find(" ("));  // without "(1/9)"
  // "Unpacking (1/9)" and "Unpacking (2/9)" are the same deed, and are told once. An empty tip is
  // remembered before it is skipped, so a bar that hides and comes back with the same words is
  // told again.
  if (!tellsBar || std::exchange(toldDeed, deed) == deed || tip.empty()) return;
  tour.Tell("The bar reads: {}{}", tip, tellsPercentage ? fmt::format(" {}%", percentage) : "");
}

void Phone::FollowPercentage() {
  const std::string text = OnTheBar("Label");
  if (text.empty()) return;  // the screen is hidden
  // Reads the leading digits, so "42%" gives 42. An unchanged value passes the check below.
  const int last = std::exchange(percentage, std::stoi(text));
  Tour::Expect(fmt::format("the bar grow: after {}% it shows {}", last, text), percentage >= last);
}
}  // namespace demo
