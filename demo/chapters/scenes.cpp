// The server sends a player from map to map, and the sample scripts load the scenes. She walks out of the
// camp, through a waiting area and a doorway, and jumps above her shadow. One scene is left while its objects
// are still on their way, and at the end nothing of those that were left is there.

#include <fmt/ranges.h>

#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "foundation/text/text_utils.h"
#include "lua/driver/lua_driver.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/scene_look.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "scene/loading/scene_mgr.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

// The server is told a map by its id, while the client's scenes and bundles carry the scene name.
// Only x and z of the gate are sent, so its height has no effect.
struct Map {
  int id;
  std::string_view scene;
  Vector3 gate;  // where players come in
};
constexpr Map Camp{1, "1000", {32, 0, 26}}, Ring{3, "1001", {70, 0, 48}};

// The bundles of scenes and skies that somebody needs.
class Wishes {
 public:
  explicit Wishes(Tour& tour) : tour(tour) {}

  // Swaps the fresh list in, keeps the old one for comparison and tells the difference. The list
  // starts empty, so the first call tells all scene and sky bundles in use at that moment. A
  // bundle that was released between two calls and is wanted again later is told a second time.
  void TellNew() {
    const std::vector<std::string> before = std::exchange(bundles, GetBundles());
    for (const std::string& bundle : bundles) {
      if (!std::ranges::count(before, bundle)) tour.Tell("  asked for: {}", bundle);
    }
  }
  // Looks only at the list of the last TellNew, so call that first. Any part of a path matches.
  bool Has(std::string_view words) const {
    return std::ranges::any_of(bundles,
                               [&](const std::string& path) { return path.find(words) != path.npos; });
  }

 private:
  static std::vector<std::string> GetBundles() {
    std::vector<std::string> bundles;
    for (const auto& [path, count] : AssetStatus::GetAssetReferenceCountDict()) {
      // The keys of the dictionary have "$" where a path has "/", so the prefixes are tested
      // before the replacement: "Scenes$1000" becomes "Scenes/1000" only in the text that is told.
      if (path.starts_with("Scenes$") || path.starts_with("Sky$"))
        bundles.push_back(foundation::ReplaceAll(path, "$", "/"));
    }
    return bundles;
  }

  Tour& tour;
  std::vector<std::string> bundles;
};

void TellWhatStands(Tour& tour) {
  for (const Ref<Scene>& scene : Scenes::All()) {
    std::vector<std::string> roots;
    for (const Ref<SceneObject>& root : scene->GetRoots())
      roots.push_back(
          fmt::format("{} ({}{})", root->GetName(), root->GetTreeSize(), root->IsActive() ? "" : ", hidden"));
    tour.Tell("  In the scene {}: {}", scene->GetName(), fmt::join(roots, ", "));
  }
  const SceneLook& look = SceneLook::Instance();
  tour.Tell("  The sky is {}. Light maps: {}.", look.sky ? look.sky->name : "missing", look.lightmaps.size());
}

class Journey {
 public:
  explicit Journey(Game& game) : tour(game.tour), game(game), wishes(game.tour) {}

  void SendTo(const Map& map) {
    tour.Tell("The server sends her to the map {}.", map.id);
    // Doubled braces are how fmt writes a single one. For the ring the servers run:
    // player:teleport{x = 70, z = 48} player:set{map_id = 3}.
    game.servers.Run(fmt::format("player:teleport{{x = {}, z = {}}} player:set{{map_id = {}}}", map.gate.x,
                                 map.gate.z, map.id));
  }
  void Arrive(const Map& map) {
    game.WatchForScene(map.scene, [this] { wishes.TellNew(); });
    TellWhatStands(tour);
  }
  // Returns while the first object of the scene is still on its way.
  void ArriveHalfway(const Map& map) {
    // The list must be refreshed before it is asked, or Has would judge by an old one. For the
    // camp the wait ends as soon as a bundle with "1000.prefab" in its path is referenced, which
    // doesn't mean that it is loaded.
    game.WatchUntil("half of a scene", [&] {
      wishes.TellNew();
      return wishes.Has(fmt::format("{}.prefab", map.scene));
    });
  }

  Tour& tour;

 private:
  Game& game;
  Wishes wishes;
};

// Goes through the shared player at each call, so it needs a player who already has a model.
ACTActor& Ann() { return *EntityPlayer::Shared().Player->actor; }

// The size of the only shadow in the scene; 1 is full size.
float SizeOfShadow() {
  for (const Ref<SceneObject>& spot : Scenes::Find("ProjectionRoot")->GetChildren()) {
    const Transform& place = spot->GetTransform();
    // Spots at a height of -100 or below don't count as shadows in the scene. The first one above
    // that gives the size, and 0 means that there is none.
    if (place.GetPosition().y > -100) return place.GetLocalScale().x;
  }
  return 0;
}

void Jump(Tour& tour) {
  const ACTActor& model = Ann();
  const float ground = model.GetPosition().y;
  float height = 0, size = SizeOfShadow();
  // The shadow must have almost its full size at the start, or a small one at the end would prove
  // nothing.
  Tour::Expect("a shadow", size > 0.95f);
  model.actorController->Jump(7, 0.6f);
  bool isFalling = false;
  tour.StepUntil("the landing", [&] {
    const float now = model.GetPosition().y - ground;
    // The first frame in which she is lower than her highest point so far is the start of the
    // fall. The exchange runs only then and returns false only once, so there is a single picture,
    // taken just past the top.
    if (now < height && !std::exchange(isFalling, true)) tour.TakePicture("jump");
    height = std::max(height, now);
    size = std::min(size, SizeOfShadow());
    // She still stands on the ground when the wait begins, so being on the ground counts as a
    // landing only after a fall has been seen.
    return isFalling && model.actorState->GetOnGround();
  });
  tour.Tell("She jumps {:.1f} m high, and her shadow shrinks to {:.0f} %.", height, size * 100);
  Tour::Expect("a smaller shadow", size < 0.9f);
}

// From behind her, and so low that one sees the sky.
void LookAround(Tour& tour, std::string_view picture) {
  LookFrom(tour, {6, 0, 0}, 9, CameraSlotOf(Ann()));
  tour.TakePicture(picture);
  // Gives the camera back, since the chapter goes on in the same game.
  CameraManager::GetInstance().ResetCameraInfo();
}

void WalkOutOfTheCamp(Tour& tour) {
  // The box stands at x = 32, z = 20, between the camp's gate at z = 26 and the goal of her run at
  // z = 14. So one straight run takes her both into it and out of it.
  LuaDriver::Instance()->DoString(R"(
    LuaFacade.CreateSpaceBox("Doorway", "gate", {x = 32, y = 1, z = 20}, {x = 5, y = 3, z = 1}, {x = 0, y = 0, z = 0})
  )");
  LookAround(tour, "camp");
  tour.Step(30);
  Jump(tour);
  RunTo(tour, Ann(), {32, 0, 14}, 4);
  tour.Step(2);
  for (const char* news : {"walks into the doorway", "walks out of the doorway", "Somebody waits at"})
    tour.ExpectLine(news);
}

// Assets come one by one while she plays.
void PreloadInTheBackground(Tour& tour) {
  LuaDriver::Instance()->DoString(R"(
    LuaFacade.PreloadAssetInBackground(1, {"Sound/Cut.ogg", "Sound/DrakeRoar.ogg"})
    LuaFacade.PreloadAssetInBackground(3, {"Characters/Monster/GreyWolf.prefab"})
  )");
  tour.Tell("The scripts ask for three assets in the background, and the wolf is the most urgent.");
  std::vector<std::string> waiting{"Characters/Monster/GreyWolf.prefab", "Sound/Cut.ogg",
                                   "Sound/DrakeRoar.ogg"};
  int frames = 0;
  // The condition runs once a frame and drops what has arrived, so each asset is told once, with
  // the count of frames until then. Two that arrive in the same frame get the same number.
  tour.StepUntil("the assets", [&] {
    ++frames;
    std::erase_if(waiting, [&](const std::string& path) {
      const bool isThere =
          AssetStatus::IsLoadedAsset(AssetManifest::Instance().ConvertPathToPhysicalPath(path));
      if (isThere) tour.Tell("  {} is there after {} frames.", path, frames);
      return isThere;
    });
    return waiting.empty();
  });
}

// An operator may want this on weak devices.
void LetTheFloorFade(Tour& tour, Phone& phone) {
  tour.Tell("The phone starts again, and now its cfg lets floors fade.");
  // Both files are served before the start below, so that this start finds them.
  phone.ServeCfg("common.xml", "<UseFadeFloor>1</UseFadeFloor>");
  phone.ServeCfg("channel.xml", "");  // no login server, whose screen would hide the floor
  phone.StartPastTheBar();
  // No Game runs here, so the script enters the scene by itself. The callback is empty because the
  // wait below goes by the printed line instead.
  LuaDriver::Instance()->DoString(R"(require("scenes").Enter(1, function() end))");
  tour.StepUntil("the camp", [&] { return tour.HasLine("The scene 1000 stands."); });
  Stage stage(tour);
  stage.LookAt({32, 0, 35}, 20, 9, 35);
  const Ref<SceneObject> tile = Scenes::Find("1000")->FindChild("Terr")->GetChild(0);
  for (int second = 0; second < 5; ++second) {
    // The fade is read from the tile's property block, whose alpha is the share of the ground that
    // is covered: 0.4 would be told as 40 %.
    const Color color = tile->Get<MeshRenderer>()->propertyBlock.GetColor("_TintColor");
    tour.Tell("  After {} s the floor covers {:.0f} % of the ground below it.", second, color.a * 100);
    if (second == 2) tour.TakePicture("floor");
    // Thirty frames stand for a second here, so the floor is told at 0, 1, 2, 3 and 4 s, and the
    // picture shows it at 2 s.
    tour.Step(30);
  }
}

void ExpectNothingOf(const Map& map) {
  // Uses the "$" form of the keys, so for the ring no key may begin with "Scenes$1001". Skies are
  // not covered by this.
  const std::string folder = fmt::format("Scenes${}", map.scene);
  for (const auto& [bundle, count] : AssetStatus::GetAssetReferenceCountDict())
    Tour::Expect("no asset of a scene that was left", !bundle.starts_with(folder));
  Tour::Expect("no scene that was left", !Scenes::FindScene(map.scene) && !Scenes::Find(map.scene));
  // The counterpart of the checks above: leaving a scene must not take along objects that don't
  // belong to it.
  Tour::Expect("the preview's ground", bool(Scenes::Find("SkillPreviewHolder/SkillPreviewStage(Clone)")));
}
void GoFromSceneToScene(Tour& tour, Phone& phone) {
  // The game lives only in this function, so it is gone before PlayScenes shuts down and starts
  // the phone again.
  Game game(phone, "scenes");
  game.Boot();
  RunScript("ChangeSetting('shadows', false)");  // a soft spot, which shrinks when she jumps

  Journey journey(game);
  journey.Arrive(Camp);
  WalkOutOfTheCamp(tour);
  PreloadInTheBackground(tour);
  journey.SendTo(Ring);
  journey.Arrive(Ring);
  LookAround(tour, "ring");

  journey.SendTo(Camp);
  journey.ArriveHalfway(Camp);
  tour.Tell("Its objects are still on their way when the phone turns out to be weak.");
  tour.TakePicture("loading");
  // Switched while the camp is half loaded, so the ring and the camp that follow are both loaded
  // with it.
  SceneMgr::Instance().SetHideAddStaticPrefabs(true);
  journey.SendTo(Ring);
  journey.Arrive(Ring);
  // The camp was left before it stood, so its late objects must not report it as finished, even
  // after the ring has arrived.
  Tour::Expect("no news of the scene that was left", !tour.HasLine("The scene 1000 stands."));
  LookAround(tour, "plain_ring");

  journey.SendTo(Camp);
  journey.Arrive(Camp);
  LookAround(tour, "plain_camp");
  // Checked only after the camp stands, when the change away from the ring is complete.
  ExpectNothingOf(Ring);
  tour.Tell("Nothing of the ring is left. The stage of the skill preview still stands.");
}
}  // namespace

void PlayScenes(Tour& tour) {
  tour.ShowOnly({"LoadScene time"});
  Phone phone(tour);
  phone.Start();
  GoFromSceneToScene(tour, phone);
  // The same phone is started a second time below, so the first run has to end here.
  tour.ShutDown();
  LetTheFloorFade(tour, phone);
}
}  // namespace demo
