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

  // Serves a file of the content's cfg folder with more entries, in its own place or in another's.
  void ServeCfg(std::string_view name, std::string_view entries) { ServeCfg(name, entries, name); }
  void ServeCfg(std::string_view name, std::string_view entries, std::string_view place);

  // Starts the client, for the first time or again, and opens the first scene. `prepare` runs before that.
  void Start(const std::function<void()>& prepare = {});
  void WatchUntil(std::string_view what, const std::function<bool()>& isSo);
  // Watches until the main script has run, and calls `eachFrame` on the way. An error ends it.
  void Boot(const std::function<void()>& eachFrame = {});
  // Starts and boots, and then the loading screen goes.
  void StartPastTheBar(const std::function<void()>& prepare = {});
  // Watches until a dialog is shown, and tells its message.
  void WaitForDialog();
  // Presses the dialog's confirm button.
  void Confirm();

  // Tells what the server has been asked since the last call, and gives the paths.
  std::vector<std::string> TellRequests();

  // Where the client installs what it fetches.
  static std::string InRuntimeFolder(std::string_view name);
  // Empty while the loading screen is hidden.
  static std::string BarTip();
  static std::string TipBelowTheBar();

  Tour& tour;
  standin::HttpServer server;
  // What is told while the phone is watched. A percentage that is told may only grow within a start.
  bool tellsBar = false;
  bool tellsRequests = false;
  bool tellsPercentage = false;
  // Whether the client measures the new device. The first start then takes two seconds longer.
  bool measuresDevice = false;

 private:
  void TellNews();
  void FollowPercentage();

  const platform::TemporaryFolder dataFolder;
  std::string toldDeed;
  int percentage = 0;
};
}  // namespace demo
