#include "act/equip/act_material_animation_controller.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "foundation/files/io_utils.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"

using namespace platform;

namespace {
// "Models/Hero/body_01.mesh.asset" is "body_01".
std::string MeshName(std::string_view path) {
  const std::string file = IOUtils::GetFileName(path);
  return file.substr(0, file.find('.'));
}

// Whether the part shows that mesh. If it has no rigid mesh, the first rigid one below it counts, too.
bool Shows(const SceneObject& part, std::string_view mesh) {
  const auto isNamed = [&](const auto& renderer) {
    return renderer && renderer->mesh && renderer->mesh->name == mesh;
  };
  if (isNamed(part.Get<SkinnedMeshRenderer>())) return true;
  return !part.Get<MeshRenderer>() && isNamed(part.GetInChildren<MeshRenderer>());
}
}  // namespace

void ACTMaterialAnimationController::PlayMaterialAnimation(const ACTEventChangeMaterial& changeMaterial) {
  if (changeMaterial.MaterialID == 0) return Reset();
  if (!actor.actorData) return;
  const auto& sets = actor.actorData->MaterialsList;
  const auto set = std::ranges::find(sets, changeMaterial.MaterialID, &ACTActorMaterials::ID);
  if (set != sets.end()) PlayMaterialAnimation(*set, changeMaterial);
}

void ACTMaterialAnimationController::PlayMaterialAnimation(const ACTActorMaterials& actorMaterials,
                                                           const ACTEventChangeMaterial& changeMaterial) {
  for (const ACTActorMaterial& part : actorMaterials.MaterialList) {
    if (ACTMaterialAnim* anim = FindPart(part))
      anim->Play(part.MaterialPath, changeMaterial.MaterialAnimationList);
  }
}

// Null if the model has no such part, or the part shows another mesh.
ACTMaterialAnim* ACTMaterialAnimationController::FindPart(const ACTActorMaterial& part) {
  const Ref<Transform> bone = actor.boneController->GetBoneByName(part.meshSlot);
  if (!bone || !(part.meshPath.IsEmpty() || Shows(bone->GetOwner(), MeshName(part.meshPath)))) return nullptr;
  const Ref<Renderer> renderer = bone->GetOwner().GetInChildren<Renderer>();
  if (!renderer) return nullptr;
  const auto known = std::ranges::find(anims, renderer, &ACTMaterialAnim::GetRenderer);
  if (known != anims.end()) return known->get();
  std::erase_if(anims, [](const auto& anim) { return !anim->GetRenderer(); });  // renderers of former weapons
  return anims.emplace_back(std::make_unique<ACTMaterialAnim>(*renderer)).get();
}

void ACTMaterialAnimationController::Update() {
  for (const auto& anim : anims) anim->Update();
}

void ACTMaterialAnimationController::Reset() {
  for (const auto& anim : anims) anim->Reset();
}
