// Three starts of a new phone against the stand-in server.

#include "demo/chapters.h"
#include "demo/phone.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"
#include "loader/package/vorn_file_system.h"
#include "loader/version/version_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view ChannelCfg = "/cfg/channel.xml";
constexpr std::string_view MainScript = "data/lua/Main.lua";

std::string OnTheBar(std::string_view label) {
  return Phone::TextOn("DefaultProgressBar", fmt::format("Canvas/Pivot/{}", label));
}

// Tells what the server gets and what the player sees, whenever that changes.
class Watcher {
 public:
  explicit Watcher(Tour& tour) : tour(tour), phone(tour) {}

  void Start() {
    barTip.clear();
    floatTip.clear();
    phone.Start();
  }

  void WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
    tour.StepUntil(what, [&] {
      TellNews();
      return isSo();
    });
  }
  void WatchToTheScripts() {
    phone.Boot([&] { TellNews(); });
  }

  Tour& tour;
  Phone phone;
  std::string floatTip;

 private:
  void TellNews() {
    phone.TellRequests();
    if (Changes(barTip, OnTheBar("Text_tip"))) tour.Tell("The bar reads: {} {}", OnTheBar("Label"), barTip);
    if (Changes(floatTip, OnTheBar("Text_floatTip"))) tour.Tell("The tip below it: {}", floatTip);
  }
  static bool Changes(std::string& known, const std::string& now) { return std::exchange(known, now) != now; }

  std::string barTip;
};

void TellOfTheCfg(Tour& tour) {
  const SystemConfig& config = SystemConfig::Instance();
  tour.Tell("Of the cfg files these values won: ResourceVersion {} (its parent says 1.0.0.0), serverlist {}.",
            config.ResourceVersion, config.ServerUrl);
  Tour::Expect("the version's own cfg", config.ResourceVersion == "1.3.0.4" && !config.IsOpenUrl);
  Tour::Expect("the channel's own cfg", config.ServerUrl.ends_with("/channel.xml"));
}

void ReadFromThePackage(Tour& tour) {
  tour.Tell("Installed: {}", VersionManager::Instance()->LocalVersion->ToString());
  const std::string script = FileAccessManager::LoadText(MainScript).value_or("");
  Tour::Expect("the main script in the package", !script.empty());
  tour.Tell("The package is open, with {} entries. {} begins: {}",
            VornFileSystem::Instance().FileIndexs().size(), MainScript,
            foundation::Split(script, '\n').front());
}

void StartForTheFirstTime(Watcher& watcher) {
  watcher.tour.Tell(
      "The first start: the cfg chain, the channel's chain, the first package and the version check.");
  watcher.Start();
  watcher.WatchToTheScripts();
  watcher.tour.ExpectLine("first start:");
  watcher.tour.ExpectLine("apk和pkg都没有可更新！");
  TellOfTheCfg(watcher.tour);
  ReadFromThePackage(watcher.tour);

  watcher.tour.Tell("The scripts find no game to log in to. The frames go on, and so do the tips.");
  for (int tip = 0; tip < 2; ++tip) {
    const std::string last = watcher.floatTip;
    watcher.WatchUntil("the next tip", [&] { return watcher.floatTip != last; });
  }
}

void StartAgain(Watcher& watcher) {
  watcher.tour.Tell("The second start finds the package in place.");
  watcher.Start();
  watcher.WatchToTheScripts();
  Tour::Expect("a start that copies nothing", !watcher.tour.HasLine("first package"));
  ReadFromThePackage(watcher.tour);
}

void StartWithTheChannelDown(Watcher& watcher) {
  watcher.tour.Tell("At the third start the channel's cfg is down.");
  watcher.phone.server.SetFault(ChannelCfg, {.status = 503});
  watcher.Start();
  watcher.phone.WaitForDialog();

  watcher.tour.ExpectLine("channel.xml is not fetched");
  watcher.tour.Tell("The server is back.");
  watcher.phone.server.ClearFault(ChannelCfg);
  watcher.phone.Confirm();
  watcher.WatchToTheScripts();
  TellOfTheCfg(watcher.tour);
}
}  // namespace

void PlayBoot(Tour& tour) {
  tour.ShowOnly({"first package", "检查Apk版本", "apk和pkg", "Init VornFileSystem [OK]", "login server"});
  Watcher watcher(tour);
  StartForTheFirstTime(watcher);
  StartAgain(watcher);
  StartWithTheChannelDown(watcher);
}
}  // namespace demo
