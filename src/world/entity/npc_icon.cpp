#include "world/entity/npc_icon.h"

#include "net/entity/entity.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void NpcIcon::Show(std::string_view path, Vector3 offset) {
  Hide();
  ObjectPool& pool = ObjectPool::Instance();
  const auto take = [self = Ref(*this), own = wish, offset](Ref<SceneObject> object) {
    if (!object) return;  // the log tells why
    if (!self || self->wish != own) return Destroy(object);
    self->icon = object;
    object->GetTransform().SetPosition(self->npc.position + offset);
  };
  pool.GetGameObject(pool.GetResMapping(path), ObjectPool::GameObjectAction::Unowned(take));
}

void NpcIcon::Hide() {
  ++wish;
  if (icon) Destroy(icon);
}
