#include "combat/target/guide_arrow.h"

#include "act/actor/act_actor.h"
#include "engine/core/constants/path_utils.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr Vector3 Parked{-1000, -1000, -1000};

struct ArrowNames : foundation::Names<ArrowNames> {
  const std::string slot_billboard = Text(149);
};
}  // namespace

GuideArrow::GuideArrow() {
  const auto take = [self = Ref(*this)](Ref<SceneObject> object) {
    if (!object) return;  // the log tells why
    self ? self->Take(*object) : Destroy(object);
  };
  ObjectPool::Instance().GetGameObject(PathUtils::Instance().GuidArrowPath,
                                       ObjectPool::GameObjectAction::Unowned(take));
}

GuideArrow::~GuideArrow() {
  if (arrow) Destroy(arrow);
}

void GuideArrow::Take(SceneObject& object) {
  constexpr float Size = 0.5f;
  arrow = object;
  object.Persist();
  Transform& place = object.GetTransform();
  place.SetPosition(Parked);
  place.SetLocalScale(place.GetLocalScale() * Size);
}

void GuideArrow::PointAt(Ref<ACTActor> model) {
  if (!arrow) return;
  const Ref<Transform> head =
      model ? model->boneController->GetBoneByName(ArrowNames::Instance().slot_billboard) : nullptr;
  arrow->GetTransform().SetPosition(head ? head->GetPosition() : Parked);
}
