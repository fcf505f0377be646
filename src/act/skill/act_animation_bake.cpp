#include "act/skill/act_animation_bake.h"

#include <algorithm>
#include <utility>

#include "platform/scene/scene_object.h"

using namespace platform;

void ACTAnimationBake::Play(float duration, float interval, float fadeout) {
  Begin(std::max(duration, 0.0f), interval, fadeout);
}

// The image has the place and the material of the last renderer.
void ACTAnimationBake::CreateImage() {
  const std::vector<Ref<SkinnedMeshRenderer>> renderers = GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
  if (renderers.empty()) return;
  SkinnedMeshRenderer& last = *renderers.back();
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
