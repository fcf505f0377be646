#pragma once

#include <vector>

#include "platform/core/singleton.h"
#include "platform/math/matrix.h"
#include "world/billboard/entity_billboard.h"

// Lets all bound billboards follow their entities, in the order of binding.
class EntityBillboardManager final : public platform::Object {
 public:
  static EntityBillboardManager& GetInstance() { return platform::Singleton<EntityBillboardManager>(); }
  EntityBillboardManager();

  // A billboard that is listed already keeps its turn.
  void AddBillboard(EntityBillboard& billboard);
  void RemoveBillboard(EntityBillboard& billboard) { std::erase(billboards, platform::Ref(billboard)); }
  // The billboards stay as they are until they are bound again.
  void OnPlayerLeaveWorld() { billboards.clear(); }

 private:
  // What the places on the screen depend on.
  struct View {
    platform::Matrix fromWorld;
    float screenScale = 0;
    bool operator==(const View&) const = default;
  };

  void Update();

  std::vector<platform::Ref<EntityBillboard>> billboards;
  View lastView;
};
