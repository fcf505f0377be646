#include "scene/preload/preload_manager.h"

#include <algorithm>
#include <functional>

#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene.h"

using namespace platform;

namespace {
constexpr int32_t FramesBetween = 5;

struct PreloadNames : foundation::Names<PreloadNames> {
  const std::string AssetLoader = Text(11161);  // the object that carries the pool's inspector
  const std::string UpdateName = Text(11162);
};
}  // namespace

PreloadManager::PreloadManager() {
  if (!EnginePropUtils::Instance().IsEditor) return;
  if (const Ref<SceneObject> pool = Scenes::Find(PreloadNames::Instance().AssetLoader)) Inspect(*pool);
}

void PreloadManager::OnPlayerEnterWorld() {
  OnPlayerLeaveWorld();  // a second arrival must not mean two calls a frame
  VornWorld::RegisterUpdate(PreloadNames::Instance().UpdateName, Action<>::Of<&PreloadManager::Update>(this));
}

void PreloadManager::OnPlayerLeaveWorld() {
  VornWorld::UnregisterUpdate(PreloadNames::Instance().UpdateName,
                              Action<>::Of<&PreloadManager::Update>(this));
}

void PreloadManager::AddBackgroundPreloadPaths(uint32_t priority, const std::vector<std::string>& paths) {
  const auto place = std::ranges::upper_bound(batches, priority, std::greater(), &PreloadResource::priority);
  batches.insert(place, {priority, {paths.begin(), paths.end()}});
}

void PreloadManager::Update() {
  if (framesToNext-- > 0) return;
  framesToNext = FramesBetween;
  if (!batches.empty() && !batches.front().Update()) batches.erase(batches.begin());
}
