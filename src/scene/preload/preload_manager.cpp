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

struct Texts : foundation::Names<Texts> {
  const std::string pool = Text(11161), update = Text(11162);
};
}  // namespace

PreloadManager::PreloadManager() {
  if (!EnginePropUtils::Instance().IsEditor) return;
  if (const Ref<SceneObject> pool = Scenes::Find(Texts::Instance().pool)) Inspect(*pool);
}

void PreloadManager::OnPlayerEnterWorld() {
  OnPlayerLeaveWorld();  // he may come again without having left, and two calls a frame would be too many
  VornWorld::RegisterUpdate(Texts::Instance().update, Action<>::Of<&PreloadManager::Update>(this));
}

void PreloadManager::OnPlayerLeaveWorld() {
  VornWorld::UnregisterUpdate(Texts::Instance().update, Action<>::Of<&PreloadManager::Update>(this));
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
