#include "ui/models/model_container.h"

#include <utility>

#include "act/effects/act_visual_fx_manager.h"
#include "act/equip/avatar_model_data.h"
#include "act/system/act_system_tools.h"
#include "engine/core/utilities/extend_tools.h"
#include "platform/physics/character_capsule.h"
#include "platform/ui/ui_rect.h"
#include "ui/models/model_component_util.h"

namespace ui {
using namespace platform;

void ModelContainer::OnCreated() {
  NoteHome();
  drag = GetOwner().GetOrAdd<ModelDragComponent>();
  drag->SetModel(model);
}

void ModelContainer::NoteHome() { home = GetTransform().GetLocalPosition(); }

void ModelContainer::SetDragable(bool state) {
  if (drag) drag->dragable = state;
}

void ModelContainer::Hide() {
  if (home) GetTransform().SetLocalPosition(rules.hiddenPlace);
}

void ModelContainer::Show() {
  if (home) GetTransform().SetLocalPosition(*home);
}

void ModelContainer::SetFxShown(bool isSo) {
  showsFx = isSo;
  if (model) ACTSystemTools::SetUIFxLayerShow(*model, isSo);
}

void ModelContainer::SetParticlesShown(bool isSo) {
  showsParticles = isSo;
  if (model) ACTSystemTools::SetUIParticleLayerShow(*model, isSo);
}

void ModelContainer::PlayFx(std::string_view path, Vector3 relativePos, float duration) const {
  if (!model) return;
  const int32_t order = agent ? agent->order : 0;
  ACTVisualFXManager::GetInstance().PlayACTVisualFX(path, model->GetTransform().GetPosition() + relativePos,
                                                    {}, duration, VisualFXPriority::H, order + rules.fxOrder);
}

Placement ModelContainer::PlaceFreely(const Setting& setting) {
  return {setting.position, Quaternion::FromEuler(setting.euler), Vector3::One * setting.scale};
}

Placement ModelContainer::PlaceCharacter(const Setting& setting, const SceneObject& character) const {
  Placement placement = PlaceFreely(setting);
  const UiRect* const rect = UiRect::On(GetOwner());
  if (!rect) return {placement.position, placement.rotation, Vector3::One};
  const Vector2 size = rect->GetRect().Size();
  placement.position.x += size.x / 2;
  placement.scale *= size.y / character.Require<CharacterCapsule>().GetHeight();
  return placement;
}

void ModelContainer::Present(SceneObject& newModel, const Placement& placement) {
  model = newModel;
  if (drag) drag->SetModel(model);
  showsFx = showsParticles = true;
  if (const Ref<ACTActor> actor = newModel.Get<ACTActor>(); actor && actor->actorController) {
    actor->actorController->isStatic = true;
    ListenTo(*actor->equipController);
  }
  if (const Ref<CharacterCapsule> capsule = newModel.Get<CharacterCapsule>()) capsule->SetEnabled(false);

  newModel.SetParent(GetOwner(), Keep::Local);
  newModel.GetTransform().SetLocalPlacement(placement);
  agent = rules.keepsAgent ? newModel.GetOrAdd<SortOrderedRenderAgent>()
                           : ExtendTools::AddComponentOnlyOne<SortOrderedRenderAgent>(newModel);
  ModelComponentUtil::ChangeUIModelParam(newModel);
}

// Any piece may be the last to come.
void ModelContainer::ListenTo(ACTEquipController& pieces) {
  for (const EquipSlot& slot : EquipSlots) {
    ACTEquip& piece = *pieces.FindPart(slot.kind);
    piece.onLoadEquipFinished = piece.onLoadParticleFinished = piece.onLoadFlowFinished =
        Action<>::Of<&ModelContainer::OnPieceWorn>(this);
  }
}

void ModelContainer::OnPieceWorn() {
  if (!model) return;
  ModelComponentUtil::ChangeUIModelParam(*model);
  if (!showsFx) SetFxShown(false);
  if (!showsParticles) SetParticlesShown(false);
}

void ModelContainer::GiveBack(ACTActor& actor) {
  constexpr bool WithChildren = true;
  actor.actorController->isStatic = false;
  actor.actorController->SetControllerEnabled(true);
  actor.SetLayer(actor.VisiableLayer, WithChildren);
  Forget();
}

void ModelContainer::Restart() const {
  const Ref<SceneObject> shown = model;
  if (shown) shown->SetActive(false);
  if (shown) shown->SetActive(true);
}

void ModelContainer::Forget() {
  ++latestRequest;
  model = nullptr;
  agent = nullptr;
  if (drag) drag->SetModel(nullptr);
}

void ModelContainer::Clear() {
  const Ref<SceneObject> former = model;
  Forget();
  if (former) Destroy(former);
}
}  // namespace ui
