#include "act/skill/act_animation_bake.h"

#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/scene_object.h"

using namespace platform;

Routine<> ACTAnimationBake::TakeImages() {
  const double startTime = EnginePropUtils::Now();
  for (CreateImage(); IsInTime(startTime); CreateImage()) co_await Pause();
}

// The image has the place and the material of the last renderer.
void ACTAnimationBake::CreateImage() {
  const std::vector<Ref<SkinnedMeshRenderer>> renderers = GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
  if (renderers.empty()) return;
  const SkinnedMeshRenderer& last = *renderers.back();
  OwnedAssets own;
  const Ref<Material> material = MakeMaterial(last.GetSharedMaterial(), own);
  const auto pose = std::make_shared<Pose>();
  pose->Bake(renderers);
  Add(pose, material, last.GetTransform(), last.GetTransform().GetPosition(), std::move(own));
}

void ACTAnimationBake::Fade(Material& material, float left) const {
  Color color = Color::White;
  color.a = left;
  material.SetColor(ShaderNames::Instance()._Color, color);
}
