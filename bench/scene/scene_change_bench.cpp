/*
 * Times a change of scene through SceneMgr against destroying and copying two equal trees by hand.
 * Both sides use the text from DescribeHalf and step four frames per turn, so the difference is
 * what the scene and asset code adds. Each makes its first change before the loop, so that the
 * timed turns start with a scene in place.
 */
#include <fmt/format.h>

#include <string>

#include "engine/start/bare_driver.h"
#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/description.h"
#include "platform/scene/frame.h"
#include "resource/pool/object_pool.h"
#include "scene/loading/scene_mgr.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

// Half of the objects are the scene's own, and half belong to a static object.
constexpr int ObjectsOfEach = 1000;
constexpr int Frames = 4;

std::string DescribeHalf() {
  std::string houses;
  // One less than the constant, because the root counts as an object as well. The houses stand in
  // rows of 32, so House33 is at 1, 0, 1.
  for (int i = 0; i < ObjectsOfEach - 1; ++i) {
    houses += fmt::format(R"({}{{"name": "House{}", "placement": {{"position": [{}, 0, {}]}},
                               "components": [{{"type": "MeshRenderer"}}]}})",
                          i ? "," : "", i, i % 32, i / 32);
  }
  return fmt::format(R"({{"children": [{}]}})", houses);
}

void ChangeScene(benchmark::State& state) {
  const bench::World world;
  engine::BareDriver::Create();
  ObjectPool& pool = ObjectPool::Instance();
  // Both prefabs name the same bundle, so the scene and its static object are built from the same
  // tree.
  pool.Initialize(Folders::Instance().working + "/",
                  R"({"assetMemoryDict": {"town.u": 0}, "assetDependenceDict":
                  {"Scenes/Town/Town_p/Town.prefab": ["town.u"], "Market.prefab": ["town.u"]}})",
                  0, true);
  Files::Write(pool.ASSET_ROOT_PATH + "town.u",
               BundleWriter().Add("Town", "template", DescribeHalf()).Write());
  pool.DontDestroy({"Market.prefab"});

  SceneSetting setting("Town");
  setting.updateProgress = setting.clearSceneMemory = false;
  setting.staticPrefabs = {"Market.prefab"};
  int visits = 0;
  const auto enter = [&] {
    SceneMgr::Instance().LoadScene(setting, Action<>::Unowned([&] { ++visits; }));
    for (int frame = 0; frame < Frames; ++frame) Frame::Step(0.02);
  };
  while (visits == 0) enter();
  // Visits made while warming up are left out of the check below, which wants one arrival per
  // timed turn. A change that takes longer than its four frames leaves the count short.
  const int before = visits;
  for (auto _ : state) enter();
  if (visits != before + static_cast<int>(state.iterations())) state.SkipWithError("a scene does not stand");
}

void CopyTrees(benchmark::State& state) {
  const bench::World world;
  engine::BareDriver::Create();
  const Ref<SceneObject> half = MakeTemplate(DescribeHalf(), "half");
  Ref<SceneObject> town, market;
  const auto change = [&] {
    Destroy(town);
    Destroy(market);
    Frame::Step(0.02);  // the old objects go before the next ones come, as in a change of scene
    town = SceneObject::Copy(*half);
    market = SceneObject::Copy(*half);
    // Starts at 1, since the frame after the destruction is the first of the four.
    for (int frame = 1; frame < Frames; ++frame) Frame::Step(0.02);
  };
  change();
  for (auto _ : state) change();
}

const bench::Row SceneChange({.name = "scene_change",
                              .measured = ChangeScene,
                              .atMost = 1.3,
                              .baseline = CopyTrees,
                              .baselineText = "destroying and copying the same trees by hand"});
}  // namespace
