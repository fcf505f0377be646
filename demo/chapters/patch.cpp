// An installed phone finds two patches. It is stopped while it installs them, and starts again.

#include <string>
#include <utility>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "loader/version/version_manager.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view SecondPatch = "/patches/package1.3.0.5-1.3.0.6.pkg";

void TellVersions(Tour& tour) {
  tour.Tell("Installed: {}", VersionManager::Instance()->LocalVersion->ToString());
}

void TellPackages(Tour& tour) {
  for (const char* name : {"first_pkg", "first_pkg_update"}) {
    const auto size = Files::Size(fmt::format("{}/RuntimeResource/{}", Folders::Instance().data, name));
    if (size) tour.Tell("On the disk: {}, {} bytes", name, *size);
  }
}

void Install(Phone& phone) {
  phone.tour.Tell("The first start installs what the program ships.");
  phone.Start();
  phone.Boot();
  TellVersions(phone.tour);
  TellPackages(phone.tour);
}

// Tells what the loading screen says, until it begins with these words.
void WatchBarUntil(Tour& tour, std::string_view words) {
  std::string tip;
  tour.StepUntil(fmt::format("\"{}\" on the bar", words), [&] {
    const std::string now = Phone::TextOn("DefaultProgressBar", "Canvas/Pivot/Text_tip");
    if (std::exchange(tip, now) != now) tour.Tell("The bar reads: {}", now);
    return tip.starts_with(words);
  });
}

void StopAmongPatches(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("Now the server offers two patches, and the second arrives damaged.");
  phone.server.Put("/cfg/1.3.0.xml", Files::Read(tour.ContentFolder() + "/server/cfg/patches.xml").value());
  phone.server.SetFault(SecondPatch, {.change = [](std::string& zip) { zip[zip.size() / 2] ^= 1; }});
  phone.Start();
  tour.StepUntil("the damaged patch", [&] { return tour.HasLine("md5校验[Fail]"); });
  tour.ExpectLine("验证失败");

  phone.server.ClearFault(SecondPatch);
  WatchBarUntil(tour, "Unpacking package1.3.0.5-1.3.0.6");
  tour.Tell("The client is stopped while it unpacks.");
  TellPackages(tour);
}

void Finish(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("It starts again, and begins with the first patch.");
  phone.Start();
  phone.Boot();
  TellVersions(tour);
  TellPackages(tour);
  tour.ExpectLine("The feast of lanterns has begun.");
}
}  // namespace

void PlayPatch(Tour& tour) {
  tour.ShowOnly({"个文件:", "md5校验", "更新后版本", "feast"});
  Phone phone(tour);
  Install(phone);
  StopAmongPatches(phone);
  Finish(phone);
}
}  // namespace demo
