// A phone has a small package, and fetches the rest of the world while somebody plays. A straw dummy stands
// in for a drake. Before the player goes on to the next lands she waits for their pack, and then meets a real
// one. Another start fetches nothing anew.

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <ranges>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "foundation/files/xml_utils.h"
#include "platform/data/zip_reader.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"
#include "resource/mapping/resource_mapping_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view PacksFolder = "/packs/";
constexpr std::string_view PackList = "/packs/AddtiveResourceList.xml",
                           Substitutes = "/packs/ResourceMapping.xml";
constexpr int32_t DrakeLevel = 40;

ResourceMappingManager& Packs() { return ResourceMappingManager::GetInstance(); }

// ---- What the server has ----

std::string PathOfServed(const Tour& tour, std::string_view path) {
  // The path brings its own leading slash, so "/packs/common.xml" becomes
  // ".../server/packs/common.xml".
  return fmt::format("{}/server{}", tour.ContentFolder(), path);
}

// The lists and cfgs in that folder are XML, and whatever else lies there counts as a pack. The
// paths have the form in which the client asks for them, so they can be compared with Play's
// asked.
std::vector<std::string> ListPacks(const Tour& tour) {
  std::vector<std::string> paths;
  for (const std::string& name : Files::List(PathOfServed(tour, PacksFolder))) {
    if (!name.ends_with(".xml")) paths.push_back(fmt::format("{}{}", PacksFolder, name));
  }
  return paths;
}

// The name need only be a part of the path, and the first match wins, so it has to be distinctive.
std::string FindPack(const Tour& tour, std::string_view name) {
  for (const std::string& path : ListPacks(tour)) {
    if (path.find(name) != path.npos) return path;
  }
  throw Error("the server has no pack {}", name);
}

// Reads from the folder and not through the HTTP server, so it gives the real content even while
// the server has been told to answer with something else.
std::string ReadServed(const Tour& tour, std::string_view path) {
  return Files::Read(PathOfServed(tour, path)).value();
}

// The content without what comes in packs.
class SmallPackage {
 public:
  explicit SmallPackage(Tour& tour) {
    std::filesystem::copy(tour.ContentFolder(), copy.Path(), std::filesystem::copy_options::recursive);
    // From here on the tour works with the copy, so the Phone that PlayPacks makes afterwards
    // starts from the small package.
    tour.Options().contentFolder = copy.Path();
    for (const std::string& path : ListPacks(tour)) {
      const ZipReader pack(File::OpenToRead(PathOfServed(tour, path)).value());
      for (const ZipEntry& bundle : pack.Entries()) {
        const std::string file = fmt::format("{}/StreamingAssets/Resources/{}", copy.Path(), bundle.name);
        // Checked before deleting: if the names in a pack did not match the folder, nothing would
        // go missing and the package would not be small.
        Tour::Expect(file, Files::Exists(file));
        Files::Delete(file);
      }
      tour.Tell("Files that the package leaves to {}: {}", path, pack.Entries().size());
    }
  }

 private:
  // It must last as long as a phone plays from it. PlayPacks therefore declares the package before
  // the phone, which makes it the last to be destroyed.
  const TemporaryFolder copy;
};

// ---- One start of the game ----

class Play {
 public:
  explicit Play(Phone& phone) : phone(phone), game(phone, "packs") {}

  void Boot() {
    // The callback tells of the packs during the boot as well, so requests from that time are in
    // asked, too.
    phone.Boot([this] {
      game.servers.Exchange();
      TellPacks();
    });
  }
  // TellPacks runs before the condition, so isSo sees the requests and paths of the same moment.
  void WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
    game.WatchUntil(what, [&] {
      TellPacks();
      return isSo();
    });
  }

  // Members are initialised in the order of their declaration, and tour is taken from phone, so
  // phone must stand first.
  Phone& phone;
  Tour& tour = phone.tour;
  Game game;
  std::vector<std::string> asked;      // what the server was asked of packs
  // It grows with each drake, since the whole list is awaited anew: one "NPC" for the first, two
  // for the second.
  std::vector<std::string> announced;  // the types of those in view

 private:
  // What the server is asked for, and where the path of each asset leads that comes in a pack.
  void TellPacks() {
    for (const std::string& path : phone.TellRequests()) {
      if (path.starts_with(PacksFolder)) asked.push_back(path);
    }
    // Until the lists are read there is no mapping to ask for. Requests are noted above this line
    // because some of them come earlier, those for the lists among them.
    if (!Packs().InitSuccess()) return;
    if (substitutes.empty())
      substitutes = XMLUtils::LoadXMLText<ResourceMappingData>(ReadServed(tour, Substitutes));
    for (const ResourceMappingData& row : substitutes) {
      const std::string path = Packs().GetResMapping(row.SourcePath);
      // Tells a path only when it changes. A new entry starts empty, so the first path is told;
      // the same path again is silent; once a pack has come and the asset leads elsewhere, that is
      // told.
      if (std::exchange(shownPaths[row.SourcePath], path) != path)
        tour.Tell("  {} leads to {}", row.SourcePath, path == row.SourcePath ? "itself" : path);
    }
  }

  std::vector<ResourceMappingData> substitutes;
  std::map<std::string, std::string> shownPaths;
};

// A network that wants a login first answers with its own page. The client asks until the list comes.
void BootBehindAWebPage(Play& play) {
  constexpr std::string_view Failure = "the list of packs is not there: a web page came in its place";
  play.tour.Tell("In place of the list of packs comes a web page.");
  // Allowed before the boot, because the failure may be reported from then on.
  play.tour.Allow(Failure);
  play.phone.server.Put(PackList, "<html><body>Please log in to the network.</body></html>");
  play.Boot();
  play.WatchUntil(Failure, [&] { return play.tour.HasLine(Failure); });
  play.tour.Tell("Now the server has its list again.");
  // The real list is read from the folder and put back in place of the page. No new start is
  // needed after that.
  play.phone.server.Put(PackList, ReadServed(play.tour, PackList));
  play.WatchUntil("both lists", [] { return Packs().InitSuccess(); });
}

void EnterCamp(Play& play) {
  const auto isFire = [](const std::string& message) { return message.starts_with("action_req("); };
  // It searches everything read so far, so a fire that was lit before this call counts as well.
  play.WatchUntil("the fire that she lights there",
                  [&] { return std::ranges::any_of(play.game.read, isFire); });
}

// Whether a drake is seen there, and not the straw dummy that stands in for it.
bool MeetDrake(Play& play, std::string_view name, int x) {
  play.tour.Tell("The server announces a drake.");
  play.game.servers.Run(fmt::format("announce_drake('{}', {})", name, x));
  play.announced.emplace_back("NPC");
  play.game.WatchForOthers(play.announced);
  // An actor alone is not enough: while it still shows the default model, the height would be that
  // of the wrong thing.
  play.WatchUntil(name, [&] { return Find(name).actor && !Find(name).IsDefaultModel(); });
  const float height = Find(name).actor->actorController->GetHeight();
  // The two are told apart by height alone: more than 3 m is a drake.
  const bool isDrake = height > 3;
  play.tour.Tell("{} is {:.1f} m high: {}.", name, height,
                 isDrake ? "a drake" : "a straw dummy in its place");
  return isDrake;
}

// ---- The waiting screen ----

struct WaitingScreen {
  static bool IsShown() { return bool(Scenes::Find("Panel_WaitingLoadResource(Clone)")); }
  static SceneObject& Part(std::string_view path) {
    // Comes before the lookup, whose result is dereferenced at once.
    Tour::Expect("the waiting screen", IsShown());
    return *Scenes::Find(fmt::format("Panel_WaitingLoadResource(Clone)/Container_Progress/{}", path));
  }
  // These three are read when a WaitingScreen is made and do not change afterwards. To see the
  // screen as it is now, make a new one.
  std::string pack = Part("Text_tips").Require<Label>().GetText();
  std::string percentage = Part("Text_progress").Require<Label>().GetText();
  float filled = Part("Container_progressBar/Image_Bar").Require<Image>().GetFillAmount();
};

// The server sends half of the drakes, and takes a while for the rest.
void WaitForTheNextLands(Play& play) {
  Tour& tour = play.tour;
  standin::HttpServer& server = play.phone.server;
  const std::string drakes = FindPack(tour, "Drakes");
  const size_t half = ReadServed(tour, drakes).size() / 2;
  // The hold is set before her level rises, since that is what sets off the downloads; later, the
  // pack might already have come whole.
  server.SetFault(drakes, {.holdAfter = half});
  // Marks where this step's requests begin, so that the lists fetched during the boot stay out of
  // the sum below.
  const size_t askedBefore = play.asked.size();

  // Doubled braces stand for plain ones, so the script gets "player:set{level = 40}".
  play.game.servers.Run(fmt::format("player:set{{level = {}}}", DrakeLevel));
  play.WatchUntil("her new level", [] { return Player().level() == DrakeLevel; });
  const auto size = static_cast<float>(Packs().DownloadTotalCounter());
  tour.Tell("She is on level {} now. For the next lands {:.0f} kB are missing, so she waits.", DrakeLevel,
            size / 1024);
  Tour::Expect("the pack that began last", WaitingScreen().pack == Packs().GetCurrentDownloadPackageName());
  // The other packs need time to arrive in full, and the bar to catch up, before it can be
  // compared with a sum.
  play.WatchUntil("a bar that has come to rest", After(8));

  const WaitingScreen screen;
  tour.Tell("The waiting screen reads \"{}\" and {}, and its bar is filled to {:.2f}.", screen.pack,
            screen.percentage, screen.filled);
  // The held pack counts with the half that was let through, the others asked for since then with
  // their full size. If the drakes had 600 kB and another pack 400, 300 + 400 of 1000 would be
  // sent, and the bar should stand at 0.70.
  size_t sent = half;
  for (const std::string& path : play.asked | std::views::drop(askedBefore)) {
    if (path != drakes) sent += ReadServed(tour, path).size();
  }
  const float share = static_cast<float>(sent) / size;
  Tour::Expect("the true share", screen.pack == "Drakes" && std::abs(screen.filled - share) < 0.01f);
  tour.TakePicture("waiting");

  // Only now can the rest of the pack come, so the waiting screen was sure to be there for the
  // checks above.
  server.Release(drakes);
  play.WatchUntil("the scripts that hear of the next lands", [&] {
    return std::ranges::find(play.game.printed, "The next lands are ready.") != play.game.printed.end();
  });
  Tour::Expect("the camp again", !WaitingScreen::IsShown());
}

void SeeBoth(Play& play) {
  play.WatchUntil("the end of its greeting", After(5));
  LookFrom(play.tour, {14, 0, 0}, 11);
  play.tour.TakePicture("drakes");
}

void PlayFirst(Phone& phone) {
  phone.Start();
  Play play(phone);
  BootBehindAWebPage(play);
  EnterCamp(play);
  Tour::Expect("a straw dummy", !MeetDrake(play, "Old Drake", 29));
  WaitForTheNextLands(play);
  Tour::Expect("a real drake", MeetDrake(play, "Young Drake", 36));
  SeeBoth(play);
}

// A new Play begins with an empty asked, so the comparison at the end covers this start alone.
void PlayAgain(Phone& phone) {
  phone.tour.Tell("The phone starts again.");
  phone.Start();
  Play play(phone);
  play.Boot();
  EnterCamp(play);
  Tour::Expect("a real drake at once", MeetDrake(play, "Old Drake", 29));
  // The order counts as well as the content: one request more, or two that change places, would
  // fail this.
  Tour::Expect(
      "the cfg of packs, and neither list nor pack",
      play.asked == std::vector<std::string>{"/packs/cfg.xml", "/packs/1.3.0.xml", "/packs/common.xml"});
}
}  // namespace

// Both starts share one phone, so the second can find what the first has fetched. The cfg that
// marks the package as small has to be served before the first start.
void PlayPacks(Tour& tour) {
  tour.ShowOnly({"ReplaceResource", "LevelThreshold", "all done"});
  const SmallPackage package(tour);
  Phone phone(tour);
  phone.ServeCfg("common.xml", "<IsSmallPackage>1</IsSmallPackage>");
  PlayFirst(phone);
  PlayAgain(phone);
}
}  // namespace demo
