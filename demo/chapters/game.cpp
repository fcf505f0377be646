// One client from its first start to its next. It installs and updates itself, and a player logs in, looks
// into her bag, travels, fights, loses the line and quits. Each chapter shows one part of the client; this
// one shows that they hold together, and that a second round of travel and fight leaves nothing behind.

#include <fmt/ranges.h>

#include <map>
#include <string>
#include <string_view>

#include "combat/target/player_lock_target_manager.h"
#include "demo/chapters.h"
#include "demo/count.h"
#include "demo/ear.h"
#include "demo/fight_watch.h"
#include "demo/open_panel.h"
#include "demo/sample.h"
#include "loader/update/version_manager.h"
#include "platform/core/application.h"
#include "platform/host/host.h"
#include "platform/render/asset.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view CampScene = "1000", RingScene = "1001";

// ---- What a round leaves ----

struct Holdings {
  static Holdings Count() {
    return {Object::Count(), Asset::CountLiving(), AssetStatus::GetActiveAssetDict().Count(),
            AssetStatus::GetAssetReferenceCountDict()};
  }

  size_t objects, assets, bundles;
  std::map<std::string, int32_t> references;  // by the bundle
};

Holdings TellHoldings(Tour& tour) {
  RunScript("collectgarbage()");  // what scripts have dropped
  Holdings now = Holdings::Count();
  int32_t references = 0;
  for (const auto& [bundle, count] : now.references) references += count;
  tour.Tell("There are {} objects, {} assets, {} bundles and {} references on them.", now.objects, now.assets,
            now.bundles, references);
  return now;
}

void ExpectNoMore(Tour& tour, const Holdings& first, const Holdings& second) {
  bool hasMore =
      second.objects > first.objects || second.assets > first.assets || second.bundles > first.bundles;
  for (const auto& [bundle, count] : second.references) {
    const auto before = first.references.find(bundle);
    const int32_t last = before == first.references.end() ? 0 : before->second;
    if (count <= last) continue;
    hasMore = true;
    tour.Tell("  {} has {} references, and had {}.", bundle, count, last);
  }
  Tour::Expect("as little as after the first round", !hasMore);
}

// ---- The evening ----

// Gives the packages that the client has fetched on the way.
std::vector<std::string> BootAndFetch(Phone& phone, Game& game) {
  game.Boot();
  std::vector<std::string> packages;
  for (const standin::RecordedRequest& request : phone.server.TakeRequests()) {
    if (request.path.ends_with(".pkg")) packages.push_back(request.path);
  }
  phone.tour.Tell("Fetched: [{}]. Installed: {}", fmt::join(packages, ", "),
                  VersionManager::Instance()->LocalVersion->ToString());
  phone.tour.ExpectLine("The feast of lanterns has begun.");
  return packages;
}

void MeetPeople(Game& game) {
  game.WatchForOthers({"Avatar", "NPC"});
  game.WatchUntil("the models", [] { return Find("Ben").actor && Find("Guard").actor; });
}

void ComeIntoTheCamp(Game& game) {
  game.WatchForPlayer("PlayerAvatar");
  game.WatchForScene(CampScene);
  MeetPeople(game);
  CallScript("TakeUpSkills");
  RunScript("ChangeSetting('quality', 'high')");
}

void LookIntoTheBag(Game& game) {
  Tour& tour = game.tour;
  OpenPanel hud = OpenScreen(game, "hud", "Panel_Hud");
  tour.TakePicture("camp");
  hud.Tap("Button_Bag");
  game.WatchUntil("the bag", [] { return bool(Scenes::Find("Panel_Bag(Clone)")); });
  OpenPanel bag(tour, "Panel_Bag");
  game.WatchUntil("its pictures", After(1));
  tour.TakePicture("bag");
  bag.Tap("Window_Player/Button_Close");
  game.WatchUntil("the world", After(0.5));
}

void Strike(FightWatch& watch, const EntityCreature& wolf) {
  Player().lockTargetManager->OnTouchEntity(wolf.id);
  RunTo(watch, "the wolf", wolf.position, [&] { return DistanceTo(wolf.position) < 2.5f; });
  const int64_t hp = wolf.cur_hp();
  Press(Slash);
  watch.Until("the blow", [&] { return wolf.cur_hp() < hp; });
}

void FightTwoWolves(FightWatch& watch) {
  bool hasCried = false;
  const Ear ear([&](std::string_view sound) {
    watch.game.tour.Tell("  One hears {}", sound);
    hasCried |= sound == "GuardHurt.ogg";
  });
  const EntityCreature &wolf = Find("Wolf"), &oldWolf = Find("Old Wolf");
  Strike(watch, wolf);
  watch.For(0.1);
  Tour::Expect("a number over the wolf", IsNumberShown());
  watch.game.tour.TakePicture("fight");
  watch.Until("its bite, and her cry", [&] { return hasCried; });
  Press(Lunge);
  watch.For(1);
  for (const EntityCreature* each : {&wolf, &oldWolf}) {
    while (each->isAlive()) {
      Strike(watch, *each);
      watch.For(0.7);
    }
  }
  watch.game.WatchForOthers({});  // their bodies are gone
}

void TravelAndFight(Game& game) {
  game.tour.Tell("She travels to the ring.");
  game.servers.Run("travel_to_ring()");
  game.WatchForScene(RingScene);
  game.WatchForOthers({"Monster", "Monster"});
  game.WatchUntil("the wolves", [] { return Find("Wolf").actor && Find("Old Wolf").actor; });
  FightWatch watch(game);
  FightTwoWolves(watch);

  game.tour.Tell("She goes back to the camp.");
  game.servers.Run("travel_to_camp()");
  game.WatchForScene(CampScene);
  MeetPeople(game);
  game.WatchUntil("a rest", After(10));
}

void PlayTwoRounds(Game& game) {
  TravelAndFight(game);
  const Holdings first = TellHoldings(game.tour);
  TravelAndFight(game);
  ExpectNoMore(game.tour, first, TellHoldings(game.tour));
}

void MissTheLine(Game& game) {
  Tour& tour = game.tour;
  constexpr int32_t CountIntervalMs = 2000;
  const auto isPanelThere = [] { return bool(Scenes::Find("Panel_LostLine(Clone)")); };
  Count count(game);
  count.Begin(CountIntervalMs);
  tour.Tell("The line is cut. The watchdog needs a while to notice.");
  game.servers.Run("line.cut()");
  game.WatchUntil("the panel that tells her", isPanelThere);
  game.WatchForOthers({});
  game.WatchUntil("its pictures", After(0.5));
  tour.TakePicture("line-lost");
  game.WatchUntil("the way back", [&] { return !isPanelThere(); });
  MeetPeople(game);
  tour.TakePicture("line-back");
  count.End();
}

void LeaveHalfway(Game& game) {
  game.tour.Tell("She sets out for the ring once more, and leaves the world while that loads.");
  game.servers.Run("leave_halfway()");
  game.WatchUntil("the ring", [&] { return game.tour.HasLine("The scene 1001 stands."); });
  game.WatchForPlayer("PlayerAccount");
}

void CloseTheGame(Tour& tour) {
  tour.Tell("She closes the game.");
  Host::Quit();
  tour.Step();
  Tour::Expect("a client that quits", Application::Asked().quit);
}
}  // namespace

void PlayGame(Tour& tour) {
  tour.ShowOnly({"first package", "Good night"});
  Phone phone(tour);
  phone.ServeCfg("patches.xml", "", "1.3.0.xml");
  tour.Tell("The first start installs what the program ships, and updates it.");
  phone.Start();
  {
    Game game(phone, "game");
    Tour::Expect("loading pictures and two patches", BootAndFetch(phone, game).size() == 3);
    ComeIntoTheCamp(game);
    LookIntoTheBag(game);
    PlayTwoRounds(game);
    MissTheLine(game);
    LeaveHalfway(game);
    CloseTheGame(tour);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);

  tour.Tell("The next start finds all in place.");
  phone.Start();
  Game game(phone, "game");
  Tour::Expect("nothing new", BootAndFetch(phone, game).empty() && !tour.HasLine("first package"));
  ComeIntoTheCamp(game);
}
}  // namespace demo
