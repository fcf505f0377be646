#include "world/entity/lua_space_box.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_adapter.h"
#include "foundation/text/a10001.h"
#include "platform/physics/box_collider.h"
#include "platform/scene/scene_object.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
struct BoxMethods : foundation::Names<BoxMethods> {
  const std::string OnEnterSpaceBox = Text(20119);
  const std::string OnExitSpaceBox = Text(20120);
};
}  // namespace

void LuaSpaceBox::CreateBoxCollider(Vector3 size, Vector3 rotation) {
  GetTransform().SetLocalEulerAngles(rotation);
  BoxCollider& box = *GetOwner().Add<BoxCollider>();
  box.SetSize(size);
  box.SetTrigger(true);
}

void LuaSpaceBox::OnTriggerEnter(Collider& other) {
  Tell(BoxMethods::Instance().OnEnterSpaceBox, other.GetOwner());
}

void LuaSpaceBox::OnTriggerExit(Ref<Collider> other) {
  if (other) Tell(BoxMethods::Instance().OnExitSpaceBox, other->GetOwner());
}

void LuaSpaceBox::Tell(std::string_view method, const SceneObject& visitor) {
  const Ref<Entity> owner = ACTSystemAdapter::GetOwner(visitor.Get<ACTActor>());
  if (dynamic_cast<const EntityCreature*>(owner.Get())) CallFunction(method, owner->id);
}
