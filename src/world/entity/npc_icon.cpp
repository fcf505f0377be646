#include "world/entity/npc_icon.h"

#include "resource/pool/object_pool.h"

using namespace platform;

void NpcIcon::Show(std::string_view path, Vector3 place) {
  Hide();
  ObjectPool& pool = ObjectPool::Instance();
  const auto take = [self = Ref(*this), own = wish, place](Ref<SceneObject> object) {
    if (!object) return;  // the log tells why
    if (!self || self->wish != own) return Destroy(object);
    self->icon = object;
    object->GetTransform().SetPosition(place);
  };
  pool.GetGameObject(pool.GetResMapping(path), ObjectPool::GameObjectAction::Unowned(take));
}

void NpcIcon::Hide() {
  ++wish;
  if (icon) Destroy(icon);
}
