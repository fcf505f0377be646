#include "world/billboard/entity_billboard_manager.h"

#include <algorithm>
#include <utility>

#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "view/camera/camera_manager.h"
#include "view/input/screen_util.h"

using namespace platform;

namespace {
struct BillboardNames : foundation::Names<BillboardNames> {
  const std::string update = Text(20087);
};
}  // namespace

EntityBillboardManager::EntityBillboardManager() {
  VornWorld::RegisterLateUpdate(BillboardNames::Instance().update,
                                Action<>::Of<&EntityBillboardManager::Update>(this));
}

void EntityBillboardManager::AddBillboard(EntityBillboard& billboard) {
  if (std::ranges::find(billboards, Ref(billboard)) == billboards.end()) billboards.emplace_back(billboard);
}

void EntityBillboardManager::Update() {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) return;
  const View view{camera->GetProjection() * camera->GetWorldToCamera(), ScreenUtil::screenScale()};
  const bool hasViewMoved = std::exchange(lastView, view) != view;
  std::erase_if(billboards, [](const Ref<EntityBillboard>& billboard) { return !billboard; });
  for (const Ref<EntityBillboard>& billboard : billboards) billboard->Follow(*camera, hasViewMoved);
}
