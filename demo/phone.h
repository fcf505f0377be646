#pragma once

#include "demo/tour.h"
#include "platform/files/temporary_folder.h"
#include "standin/http/http_server.h"

namespace demo {
// A new Android device, whatever platform and data folder the options name, and the stand-in server that its
// client boots against.
class Phone {
 public:
  explicit Phone(Tour& tour);
  // The client ends before its server and its folder go.
  ~Phone() { tour.Stop(); }

  // Starts the client, for the first time or again, and opens the first scene.
  void Start();
  // Steps until the main script has run, and calls `eachFrame` on the way. An error ends it.
  void Boot(const std::function<void()>& eachFrame = {});
  // Steps until a dialog is shown, and tells its message.
  void WaitForDialog();
  // Presses the dialog's confirm button.
  void Confirm();
  // Of a label on a start-up screen's template. Empty while it is not shown.
  static std::string TextOn(std::string_view screen, std::string_view labelPath);
  // Tells what the server has been asked since the last call, and gives the paths.
  std::vector<std::string> TellRequests();

  Tour& tour;
  standin::HttpServer server;

 private:
  const platform::TemporaryFolder dataFolder;
};
}  // namespace demo
