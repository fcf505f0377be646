#include "ui/models/equip_model_component.h"

#include <memory>

#include "act/system/act_runtime_data.h"
#include "foundation/log/logger_helper.h"
#include "resource/pool/animator_proxy.h"
#include "ui/tween/object_tweens.h"

using namespace platform;

void EquipModelComponent::LoadEquipModel(int32_t id, std::string_view controllerPath) {
  if (id == shownId) return;
  ClearModelGameObject();
  shownId = id;
  const std::shared_ptr<const ACTDataEquipment> data = ACTRunTimeData::GetEquipmentData(id);
  if (!data) return LoggerHelper::Error("LoadEquip数据配置错误 actorID = {0}", id);

  const auto bringToLife = [this, controller = std::string(controllerPath)](Ref<SceneObject> piece) {
    if (!piece) return;
    if (!controller.empty()) piece->GetOrAdd<AnimatorProxy>()->SetController(controller);
    if (isSelfRotate) StartSelfRotate(*piece);
  };
  LoadModel(data->GetModelAssetPath(), Shown::Of(Ref(this), bringToLife));
}

void EquipModelComponent::ClearModelGameObject() {
  PathModelComponent::ClearModelGameObject();
  shownId = 0;
}

void EquipModelComponent::StartSelfRotate(const SceneObject& piece) {
  constexpr float FullTurn = 360, Seconds = 3.6f;
  const Ref<SceneObject> root = piece.FindChild("root");
  if (!root) return LoggerHelper::Error("模型{0}缺少root节点", piece.GetName());
  const Ref<VUzidObjectTweenRotation> rotator = root->GetOrAdd<VUzidObjectTweenRotation>();
  const Vector3 angles = rotator->GetValue();
  rotator->SetEnabled(true);
  rotator->Start({angles.x, angles.y, 0}, {angles.x, angles.y, FullTurn}, Seconds, ui::WrapMode::Loop);
}
