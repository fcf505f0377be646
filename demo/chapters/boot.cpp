// Three starts of a new phone against the stand-in server.

#include "demo/chapters.h"
#include "demo/phone.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"
#include "loader/package/vorn_file_system.h"
#include "loader/update/version_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view ChannelCfg = "/cfg/channel.xml";
constexpr std::string_view MainScript = "data/lua/Main.lua";

void TellOfTheCfg(Tour& tour) {
  const SystemConfig& config = SystemConfig::Instance();
  tour.Tell("Of the cfg files these values won: ResourceVersion {} (its parent says 1.0.0.0), serverlist {}.",
            config.ResourceVersion, config.ServerUrl);
  Tour::Expect("the version's own cfg", config.ResourceVersion == "1.3.0.4" && !config.IsOpenUrl);
  Tour::Expect("the channel's own cfg", config.ServerUrl.ends_with("/channel.xml"));
}

void ReadTheMainScript(Tour& tour) {
  tour.Tell("Installed: {}", VersionManager::Instance()->LocalVersion->ToString());
  const std::string script = FileAccessManager::LoadText(MainScript).value_or("");
  Tour::Expect("the main script in the package", !script.empty());
  tour.Tell("The package is open, with {} entries. {} begins: {}",
            VornFileSystem::Instance().FileIndexs().size(), MainScript,
            foundation::Split(script, '\n').front());
}

void StartForTheFirstTime(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("The first start: the cfg chain, the channel's chain, the first package and the version check.");
  phone.Start();
  phone.WatchUntil("the bar move", [] { return Phone::BarTip().starts_with("Loading"); });
  tour.TakePicture("starting");
  phone.Boot();
  tour.ExpectLine("first start:");
  tour.ExpectLine("apk和pkg都没有可更新！");
  TellOfTheCfg(tour);
  ReadTheMainScript(tour);

  tour.Tell("The scripts find no game to log in to. The frames go on, and so do the tips.");
  for (int tip = 0; tip < 2; ++tip) {
    const std::string last = Phone::TipBelowTheBar();
    phone.WatchUntil("the next tip", [&] { return Phone::TipBelowTheBar() != last; });
    tour.Tell("The tip below the bar: {}", Phone::TipBelowTheBar());
    tour.TakePicture(fmt::format("tip_{}", tip + 1));
  }
}

void StartAgain(Phone& phone) {
  phone.tour.Tell("The second start finds the package in place.");
  phone.Start();
  phone.Boot();
  Tour::Expect("a start that copies nothing", !phone.tour.HasLine("first package"));
  ReadTheMainScript(phone.tour);
}

void StartWithTheChannelDown(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("At the third start the channel's cfg is down.");
  phone.server.SetFault(ChannelCfg, {.status = 503});
  phone.Start();
  phone.WaitForDialog();

  tour.TakePicture("dialog");
  tour.ExpectLine("channel.xml is not fetched");
  tour.Tell("The server is back.");
  phone.server.ClearFault(ChannelCfg);
  phone.Confirm();
  phone.Boot();
  TellOfTheCfg(tour);
}
}  // namespace

void PlayBoot(Tour& tour) {
  tour.ShowOnly({"first package", "login server"});
  Phone phone(tour);
  phone.tellsBar = true;
  phone.tellsRequests = phone.tellsPercentage = true;
  StartForTheFirstTime(phone);
  StartAgain(phone);
  StartWithTheChannelDown(phone);
}
}  // namespace demo
