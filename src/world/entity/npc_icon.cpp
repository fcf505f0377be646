#include "world/entity/npc_icon.h"

#include "net/entity/entity.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void NpcIcon::Show(std::string_view newPath, Vector3 newOffset) {
  Hide();
  path = newPath;
  offset = newOffset;
  ObjectPool& pool = ObjectPool::Instance();
  const auto take = [self = Ref(*this), own = wish](Ref<SceneObject> object) {
    if (!object) return;  // the log tells why
    if (!self || self->wish != own) return Destroy(object);
    self->icon = object;
    object->GetTransform().SetPosition(self->npc.position + self->offset);
  };
  pool.GetGameObject(pool.GetResMapping(path), ObjectPool::GameObjectAction::Unowned(take));
}

void NpcIcon::Hide() {
  ++wish;
  if (icon) Destroy(icon);
  icon = nullptr;
}

void NpcIcon::ComeBack() {
  if (icon.HasLost()) Show(std::string(path), offset);
}
