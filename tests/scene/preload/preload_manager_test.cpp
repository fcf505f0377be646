/*
 * Checks when the preload manager begins its background loads: by priority, one at a time, only
 * while the player is in the world and nothing else is loading. The pool's GetResMapping is
 * replaced by a hook that notes each path with the frame, and Run steps the game and hands over
 * the notes. The frame numbers expected thus show the manager's rhythm of six frames.
 */
#include "scene/preload/preload_manager.h"

#include "platform/core/device.h"
#include "resource/pool/asset_status.h"
#include "standin/http/http_server.h"
#include "support/assets_test.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// Some small assets, and one that lies on a server. What the manager begins to load is noted with its frame.
class Preloads : public AssetsTest {
 protected:
  Preloads() {
    std::vector<Bundle> bundles;
    std::vector<Asset> assets;
    for (const std::string name : {"a", "b", "c", "e", "f", "last", "slow"}) {
      // The bundle of "slow" isn't put down here, so it has to come from a server.
      if (name != "slow") PutText(name + ".u", name);
      bundles.push_back({name + ".u"});
      assets.push_back({name, {name + ".u"}});
    }
    Start(bundles, assets);
    Pool().GetResMapping = decltype(Pool().GetResMapping)::Unowned([this](std::string_view path) {
      asked.push_back(fmt::format("{} {}", frame, path));
      if (path == "bad") throw Error("no pack has {}", path);
      // Clears the list while the manager is in the middle of loading from it.
      if (path == "last") manager.ClearPreloadInBackground();
      return std::string(path);
    });
  }

  // Counts the frame after the step, so what the first step asks for is noted as frame 0. The
  // notes are taken out, but the frame runs on from call to call.
  std::vector<std::string> Run(int frames) {
    for (; frames > 0; --frames) {
      Step();
      ++frame;
    }
    return std::exchange(asked, {});
  }

  PreloadManager& manager = PreloadManager::GetInstance();
  int frame = 0;
  std::vector<std::string> asked;
};

TEST_F(Preloads, ComeByTheirPriorityAndOneInSixFrames) {
  manager.AddBackgroundPreloadPaths(0, {"f"});
  manager.AddBackgroundPreloadPaths(PreloadPriority::PRIORITY_ONE, {"e"});
  manager.AddBackgroundPreloadPaths(PreloadPriority::PRIORITY_THREE, {"a", "b"});
  manager.AddBackgroundPreloadPaths(PreloadPriority::PRIORITY_TWO, {});
  manager.AddBackgroundPreloadPaths(PreloadPriority::PRIORITY_THREE, {"c"});
  EXPECT_THAT(Run(10), IsEmpty()) << "the player is not there";

  // Every sixth frame has one turn. After b at 6 the turn at 12 finds the batch done, c follows at
  // 18 and is done at 24, the empty batch uses up 30, and e comes at 36.
  frame = 0;
  manager.OnPlayerEnterWorld();
  manager.OnPlayerEnterWorld();  // as when the client is attached to him anew
  // A step finds that a batch is done.
  EXPECT_THAT(Run(60), ElementsAre("0 a", "6 b", "18 c", "36 e", "48 f"));
  EXPECT_EQ(AssetStatus::GetLoadingProgress({"a", "b", "c", "e", "f"}), 1);
}

TEST_F(Preloads, WaitForThePlayerAndEndAtAWord) {
  manager.OnPlayerEnterWorld();
  manager.AddBackgroundPreloadPaths(1, {"a", "bad", "b", "c"});
  EXPECT_THAT(Run(8), ElementsAre("0 a", "6 bad"));
  EXPECT_THAT(TakeLog(), Lines("Preload Error:no pack has bad"));
  manager.OnPlayerLeaveWorld();
  EXPECT_THAT(Run(20), IsEmpty());
  manager.OnPlayerEnterWorld();
  // The rhythm stands still while the player is away: 8 frames had passed before he left, so the
  // next turn, at 12, is 4 frames after his return at 28.
  EXPECT_THAT(Run(6), ElementsAre("32 b"));
  manager.ClearPreloadInBackground();
  EXPECT_THAT(Run(12), IsEmpty());
  manager.AddBackgroundPreloadPaths(1, {"last", "a"});
  // Turns go on with an empty list, at 38, 44 and 50. "a" would be next at 56, but "last" has
  // cleared it.
  EXPECT_THAT(Run(12), ElementsAre("50 last"));
}

TEST_F(Preloads, LeaveTheWayToAllOthers) {
  standin::HttpServer server;
  server.Put("/slow.u", BundleWriter().AddText("text", "").Write());
  server.HoldBack("/slow.u");
  Pool().SetRemoteURL(server.Address());
  Pool().PreloadAsset({"slow"}, {});
  Step();
  manager.OnPlayerEnterWorld();
  manager.AddBackgroundPreloadPaths(1, {"a"});
  EXPECT_THAT(Run(20), IsEmpty());
  server.Release("/slow.u");
  Finish();
  // Any six frames in a row hold one turn, whatever count Finish has left.
  EXPECT_THAT(Run(6), testing::SizeIs(1));
}

TEST_F(Preloads, ShowThePoolInAnEditor) {
  std::string shown;
  for (const RuntimePlatform platform : {RuntimePlatform::Android, RuntimePlatform::MacEditor}) {
    client.options.platform = static_cast<int32_t>(platform);
    Restart();
    Start({}, {});
    PreloadManager::Inspect.Set(
        Action<SceneObject&>::Unowned([&](SceneObject& host) { shown += host.GetName(); }));
    // Called for its effect alone, so Inspect has to be set before. The name is expected once,
    // from the editor and not from Android.
    PreloadManager::GetInstance();
  }
  EXPECT_EQ(shown, "AssetLoader");
}
}  // namespace
}  // namespace test
