#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/core/hook.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"
#include "scene/preload/preload_resource.h"

// Loads assets in the background while the player is in the world: one at a time, and only while nobody else
// loads any. What waits when he leaves goes on when he comes back.
class PreloadManager final : public platform::Object {
 public:
  // Shows the developers in an editor what the pool of assets holds.
  static inline platform::Hook<void(platform::SceneObject& host)> Inspect{"PreloadManager.Inspect",
                                                                          platform::WhenUnset::StaySilent};

  static PreloadManager& GetInstance() { return platform::Singleton<PreloadManager>(); }
  PreloadManager();

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // Adds one batch. Batches of the same priority keep their order.
  void AddBackgroundPreloadPaths(uint32_t priority, const std::vector<std::string>& paths);
  // Forgets all that waits. What loads already goes on.
  void ClearPreloadInBackground() { batches.clear(); }

 private:
  void Update();

  std::vector<PreloadResource> batches;  // the next first
  int32_t framesToNext = 0;
};
