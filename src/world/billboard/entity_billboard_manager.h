#pragma once

#include <vector>

#include "platform/core/singleton.h"
#include "platform/math/matrix.h"
#include "world/billboard/entity_billboard.h"

// Lets all that are bound follow their entities, in the order of binding.
class EntityBillboardManager final : public platform::Object {
 public:
  static EntityBillboardManager& GetInstance() { return platform::Singleton<EntityBillboardManager>(); }
  EntityBillboardManager();

  // One that is listed already stays where it is.
  void AddBillboard(EntityBillboard& billboard);
  void RemoveBillboard(EntityBillboard& billboard) { std::erase(billboards, platform::Ref(billboard)); }
  // All stay as they are until they are bound again.
  void OnPlayerLeaveWorld() { billboards.clear(); }

 private:
  // On which the places on the screen depend.
  struct View {
    platform::Matrix fromWorld;
    float screenScale = 0;
    bool operator==(const View&) const = default;
  };

  void Update();

  std::vector<platform::Ref<EntityBillboard>> billboards;
  View lastView;
};
