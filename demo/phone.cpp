#include "demo/phone.h"

#include "lua/driver/lua_driver.h"
#include "platform/core/device.h"
#include "platform/core/mailbox.h"
#include "platform/files/folders.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "standin/http/cfg_address.h"

namespace demo {
using namespace platform;

Phone::Phone(Tour& tour) : tour(tour), server(tour.ContentFolder() + "/server") {
  tour.Options().platform = static_cast<int32_t>(RuntimePlatform::Android);
  tour.Options().dataFolder = dataFolder.Path();
}

void Phone::Start() {
  tour.ShutDown();
  tour.Start("first", [&] {
    standin::SendClientTo(server.Address(), Folders::Instance().application, Folders::Instance().data);
  });
}

void Phone::Boot(const std::function<void()>& eachFrame) {
  tour.StepUntil("the main script", [&] {
    if (eachFrame) eachFrame();
    tour.ExpectNoProblem();
    return LuaDriver::Instance() != nullptr;
  });
}

void Phone::WaitForDialog() {
  const auto message = [] { return TextOn("DefaultConfirmBox", "Text_tip"); };
  tour.StepUntil("a dialog", [&] { return !message().empty(); });
  tour.Tell("The dialog says: {}", message());
}

void Phone::Confirm() {
  tour.Tell("The player presses \"{}\".", TextOn("DefaultConfirmBox", "Button_confirm/Text"));
  Tour::Expect("a button to press", Click(*Scenes::Find("DefaultConfirmBox(Clone)/Button_confirm")));
}

std::string Phone::TextOn(std::string_view screen, std::string_view labelPath) {
  const Ref<SceneObject> root = Scenes::Find(fmt::format("{}(Clone)", screen));
  return root ? root->FindChild(labelPath)->Get<Label>()->GetText() : "";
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
}  // namespace demo
