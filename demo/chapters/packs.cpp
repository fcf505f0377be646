// A phone has a small package, and fetches the rest of the world while somebody plays. A straw dummy stands
// in for a drake. Before the player goes on to the next lands she waits for their pack, and then meets a real
// one. Another start fetches nothing anew.

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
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
constexpr std::string_view PackList = "/packs/AddtiveResourceList.xml", Substitutes = "/packs/ResourceMapping.xml";
constexpr std::string_view Drake = "Characters/Monster/EmberDrake.prefab";
constexpr int32_t DrakeLevel = 40;

ResourceMappingManager& Packs() { return ResourceMappingManager::GetInstance(); }

// ---- What the server has ----

std::string PathOfServed(const Tour& tour, std::string_view path) {
  return fmt::format("{}/server{}", tour.ContentFolder(), path);
}

std::vector<std::string> ListPacks(const Tour& tour) {
  std::vector<std::string> paths;
  for (const std::string& name : Files::List(PathOfServed(tour, PacksFolder))) {
    if (!name.ends_with(".xml")) paths.push_back(fmt::format("{}{}", PacksFolder, name));
  }
  return paths;
}

// The content without what comes in packs.
class SmallPackage {
 public:
  explicit SmallPackage(Tour& tour) {
    std::filesystem::copy(tour.ContentFolder(), copy.Path(), std::filesystem::copy_options::recursive);
    tour.Options().contentFolder = copy.Path();
    for (const std::string& path : ListPacks(tour)) {
      const ZipReader pack(File::OpenToRead(PathOfServed(tour, path)).value());
      for (const ZipEntry& bundle : pack.Entries())
        Files::Delete(fmt::format("{}/StreamingAssets/Resources/{}", copy.Path(), bundle.name));
      tour.Tell("{} files lie only in {}.", pack.Entries().size(), path);
    }
  }

 private:
  const TemporaryFolder copy;
};

// ---- One start of the game ----

class Play {
 public:
  explicit Play(Phone& phone) : phone(phone), game(phone, "packs") {}

  void Boot(const std::function<void()>& eachFrame = {}) {
    phone.Boot([&] {
      game.servers.Exchange();
      TellPacks();
      if (eachFrame) eachFrame();
    });
  }
  void WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
    game.WatchUntil(what, [&] {
      TellPacks();
      return isSo();
    });
  }
  void Meet(std::string_view name) {
    WatchUntil(name, [&] {
      const Ref<EntityCreature> creature = FindCreature(name);
      return creature && creature->actor && !creature->IsDefaultModel();
    });
  }

  Phone& phone;
  Game game;
  std::vector<std::string> asked;  // what the server was asked of packs

 private:
  // What the server is asked for, and where the paths of assets lead that come in packs.
  void TellPacks() {
    for (const std::string& path : phone.TellRequests()) {
      if (path.starts_with(PacksFolder)) asked.push_back(path);
    }
    if (!Packs().InitSuccess()) return;
    if (substitutes.empty())
      substitutes = XMLUtils::LoadXMLText<ResourceMappingData>(
          Files::Read(PathOfServed(phone.tour, Substitutes)).value());
    for (const ResourceMappingData& row : substitutes) {
      const std::string path = Packs().GetResMapping(row.SourcePath);
      if (std::exchange(shownPaths[row.SourcePath], path) != path)
        phone.tour.Tell("  {} leads to {}", row.SourcePath, path == row.SourcePath ? "itself" : path);
    }
  }

  std::vector<ResourceMappingData> substitutes;
  std::map<std::string, std::string> shownPaths;
};
}  // namespace

void PlayPacks(Tour& tour) {
  tour.ShowOnly({"ReplaceResource", "LevelThreshold", "all done"});
  const SmallPackage package(tour);
  Phone phone(tour);
}
}  // namespace demo
