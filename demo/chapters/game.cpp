// One client from its first start to its next. It installs and updates itself, and a player logs in, looks
// into her bag, travels, fights, loses the line, outlives a restart of the server and quits. Each chapter
// shows one part of the client; this one shows that they hold together, and that a second round of travel and
// fight leaves nothing behind.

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
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/host/host.h"
#include "platform/render/asset.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view CampScene = "1000", RingScene = "1001";
constexpr Vector3 AtTheFire{30.5f, 0, 31};

// ---- What a round leaves ----

struct Holdings {
  static Holdings Count() {
    RunScript("collectgarbage()");  // what scripts have dropped
    return {Object::Count(), Asset::CountLiving(), AssetStatus::GetActiveAssetDict().Count(),
            AssetStatus::GetAssetReferenceCountDict()};
  }

  size_t objects, assets, bundles;
  std::map<std::string, int32_t> references;  // by the bundle
};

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
  tour.Tell("After the first fight the client held {} objects and {} assets, and now {} and {}.",
            first.objects, first.assets, second.objects, second.assets);
  Tour::Expect("as little as after the first round", !hasMore);
}

// ---- The evening ----

// Shows the update halfway: the server takes a while for the rest of the second patch.
void WatchTheUpdate(Phone& phone) {
  const std::string patch = "package1.3.0.5-1.3.0.6.pkg", path = "/patches/" + patch;
  const auto size = Files::Size(fmt::format("{}/server{}", phone.tour.ContentFolder(), path));
  phone.server.SetFault(path, {.holdAfter = size.value() / 2});
  phone.WatchUntil("the second patch", [&] { return Phone::BarTip().starts_with("Downloading " + patch); });
  phone.WatchUntil("half of it", After(0.2));
  phone.tour.TakePicture("update");
  phone.server.Release(path);
}

// Boots until the login, and gives the packages that the client has fetched on the way.
std::vector<std::string> BootAndFetch(Phone& phone, Game& game) {
  game.Boot();
  std::vector<std::string> packages;
  for (const standin::RecordedRequest& request : phone.server.TakeRequests()) {
    if (request.path.ends_with(".pkg")) packages.push_back(request.path);
  }
  phone.tour.ExpectLine("The feast of lanterns has begun.");
  return packages;
}

void MeetPeople(Game& game) {
  game.WatchForOthers({"Avatar", "NPC"});
  game.WatchUntil("Ben's model, and the guard's from near", [] {
    const EntityCreature& guard = Find("Guard");
    return Find("Ben").actor && guard.actor && !guard.IsDefaultModel();
  });
  game.WatchUntil("his clothes, and his greeting", After(0.3));
}

void GetReadyToPlay(Game& game) {
  MeetPeople(game);
  CallScript("TakeUpSkills");
  OpenScreen(game, "hud", "Panel_Hud");
}

void ComeIntoTheCamp(Game& game) {
  game.WatchForPlayer("PlayerAvatar");
  game.WatchForScene(CampScene);
  RunScript("ChangeSetting('quality', 'high')");
  GetReadyToPlay(game);
}

void LookIntoTheBag(Game& game) {
  Tour& tour = game.tour;
  tour.Tell("She looks into her bag.");
  OpenPanel(tour, "Panel_Hud").Tap("Button_Bag");
  game.WatchUntil("the bag", [] { return bool(Scenes::Find("Panel_Bag(Clone)")); });
  OpenPanel bag(tour, "Panel_Bag");
  game.WatchUntil("its pictures", After(1));
  tour.TakePicture("bag");
  bag.Tap("Window_Player/Button_Close");
  game.WatchUntil("the world", After(0.5));
}

// Shows the first blow that leaves the old wolf no more hit points than these.
struct FightPicture {
  std::string_view name;
  int64_t hp;
};

void Strike(FightWatch& watch, const EntityCreature& wolf) {
  Player().lockTargetManager->OnTouchEntity(wolf.id);
  RunTo(watch, "the wolf", wolf.position, [&] { return DistanceTo(wolf.position) < 2.5f; });
  const int64_t hp = wolf.cur_hp();
  Press(Slash);
  watch.Until("the blow", [&] { return wolf.cur_hp() < hp; });
  watch.For(0.13);
  Tour::Expect("a number over the wolf", IsNumberShown());
}

void FightTwoWolves(FightWatch& watch, const FightPicture& picture) {
  Tour& tour = watch.game.tour;
  bool hasHowled = false;
  const Ear ear([&](std::string_view sound) { hasHowled |= sound == "BeastHurt.ogg"; });
  const EntityCreature &wolf = Find("Wolf"), &oldWolf = Find("Old Wolf");
  Strike(watch, wolf);
  Tour::Expect("a wolf that howls", hasHowled);
  const int64_t hp = Player().cur_hp();
  watch.Until("its bite", [&] { return Player().cur_hp() < hp; });
  Press(Lunge);
  watch.For(1);
  bool isShown = false;
  for (const EntityCreature* each : {&wolf, &oldWolf}) {
    while (each->isAlive()) {
      Strike(watch, *each);
      if (!isShown && oldWolf.cur_hp() <= picture.hp) {
        isShown = true;
        tour.TakePicture(picture.name);
      }
      watch.For(0.6);
    }
  }
  tour.Tell("  Both are dead.");
  watch.game.WatchForOthers({});  // their bodies are gone
}

void TravelAndFight(Game& game, const FightPicture& picture) {
  game.servers.Run("travel_to_ring()");
  game.WatchForScene(RingScene);
  game.WatchForOthers({"Monster", "Monster"});
  game.WatchUntil("the wolves", [] { return Find("Wolf").actor && Find("Old Wolf").actor; });
  FightWatch watch(game);
  FightTwoWolves(watch, picture);

  game.tour.Tell("She goes back to the camp.");
  game.servers.Run("travel_to_camp()");
  game.WatchForScene(CampScene);
  MeetPeople(game);
  game.WatchUntil("a rest", After(10));
}

void PlayTwoRounds(Game& game) {
  Tour& tour = game.tour;
  tour.Tell("She travels to the Ring of Embers, where two wolves wait for her.");
  TravelAndFight(game, {"fight", 300});
  const Holdings first = Holdings::Count();
  tour.Tell("She goes to the ring once more. That must leave nothing behind in the client.");
  TravelAndFight(game, {"last_blow", 0});
  ExpectNoMore(tour, first, Holdings::Count());
}

void MissTheLine(Game& game) {
  Tour& tour = game.tour;
  constexpr int32_t CountIntervalMs = 2000;
  const auto isPanelThere = [] { return bool(Scenes::Find("Panel_LostLine(Clone)")); };
  Count count(game);
  count.Begin(CountIntervalMs);
  tour.Tell("Her phone loses the line to the server, and needs a while to notice.");
  game.servers.Run("line.cut()");
  game.WatchUntil("the panel that tells her", isPanelThere);
  game.WatchForOthers({});
  game.WatchUntil("its pictures", After(0.5));
  tour.Tell("All others have vanished, and a panel tells her why. The game comes back by itself.");
  tour.TakePicture("line_lost");
  game.WatchUntil("the way back", [&] { return !isPanelThere(); });
  MeetPeople(game);
  tour.Tell("She is among the others again.");
  tour.TakePicture("line_back");
  count.End();
  tour.Tell("Whatever the game had to tell the server meanwhile has arrived.");
}

void OutliveTheServer(Game& game) {
  Tour& tour = game.tour;
  CallScript("FightAlone", true);  // until the end of that game
  tour.Tell("The server restarts, and has forgotten her.");
  tour.Allow("ReConnectResp::Error:1");
  tour.Hush("ReConnectResp::Error:1");
  game.servers.Run("restart()");
  game.WatchUntil("a button to log in anew", [] {
    const Ref<SceneObject> panel = Scenes::Find("Panel_LostLine(Clone)");
    return panel && panel->FindChild("Window/Button_Again")->IsActive();
  });
  game.WatchUntil("its pictures", After(0.5));
  tour.TakePicture("forgotten");
  OpenPanel(tour, "Panel_LostLine").Tap("Window/Button_Again");
  GetReadyToPlay(game);
  tour.Tell("She taps the button, which logs her in anew.");
  Tour::Expect("fights by the server's word", EntityPlayer::Shared().battleServerMode);
  tour.TakePicture("login_anew");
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

void PlayFirstEvening(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("Ann starts the game for the first time. It updates itself.");
  phone.Start();
  Game game(phone, "game");
  game.tellsTalk = game.tellsPlaces = false;
  WatchTheUpdate(phone);
  Tour::Expect("loading pictures and two patches", BootAndFetch(phone, game).size() == 3);
  ComeIntoTheCamp(game);
  tour.Tell("She has logged in, and is in the camp. Ben is there, and a guard, who greets her.");
  tour.TakePicture("camp");
  LookIntoTheBag(game);
  PlayTwoRounds(game);
  MissTheLine(game);
  OutliveTheServer(game);
  LeaveHalfway(game);
  CloseTheGame(tour);
}

void StartAgain(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("She starts it again. Now there is nothing to fetch, and the loading picture is the new one.");
  phone.Start();
  Game game(phone, "game");
  game.tellsTalk = game.tellsPlaces = false;
  phone.WatchUntil("the game load", [] { return Phone::BarTip().starts_with("Loading the game"); });
  tour.TakePicture("next_start");
  Tour::Expect("nothing new", BootAndFetch(phone, game).empty() && !tour.HasLine("first package"));
  ComeIntoTheCamp(game);
  tour.Tell("She is back in the camp, and goes to the fire.");
  CallScript("WalkTo", AtTheFire);
  game.WatchUntil("her way", [] { return DistanceTo(AtTheFire) < 0.1f; });
  game.WatchUntil("a rest", After(1));
  tour.TakePicture("fire");
}
}  // namespace

void PlayGame(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  tour.NumberPictures();
  Phone phone(tour);
  phone.ServeCfg("patches.xml", "", "1.3.0.xml");
  PlayFirstEvening(phone);
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
  StartAgain(phone);
}
}  // namespace demo
