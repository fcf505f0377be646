#include "ui/models/act_model_component.h"

void ActModelComponent::SetDragable(bool state) {
  ModelContainer::SetDragable(state);
  if (const Ref<ModelDragComponent> drag = GetDragComponent()) drag->SetTakesHits(state);
}

void ActModelComponent::SetStartSetting(Vector3 position, Vector3 euler, float scale) {
  setting = {position, euler, scale};
  if (const Ref<platform::SceneObject> model = GetModel())
    model->GetTransform().SetLocalPlacement(PlaceCharacter(setting, *model));
}

void ActModelComponent::ShowActor(const ACTActor& actor) {
  platform::SceneObject& model = actor.GetOwner();
  Present(model, PlaceCharacter(setting, model));
}
