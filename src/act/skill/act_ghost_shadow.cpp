#include "act/skill/act_ghost_shadow.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/scene_object.h"
#include "proto/actdata/timeline_events.h"

using namespace platform;

void ACTGhostShadow::OnCreated() {
  renderers = GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
  for (const Ref<SkinnedMeshRenderer>& renderer : renderers)
    materials.push_back(MakeMaterial(renderer->GetSharedMaterial(), owned));
}

void ACTGhostShadow::Play(const ACTEventGhostShadow& look, uint32_t uid) {
  minDistance = look.MinDistance;
  xrayColor = look.XrayColorReal.ToColor();
  xrayColor.a = 1;
  rim = look.Rim;
  inside = look.Inside;
  bakeMesh = &bakeMeshs[uid];
  while (bakeMesh->size() < renderers.size()) bakeMesh->push_back(std::make_shared<Pose>());
  Begin(look.Duration, look.Interval, look.FadeTime);
}

Routine<> ACTGhostShadow::TakeImages() {
  const double startTime = EnginePropUtils::Now();
  while (IsInTime(startTime)) {
    CreateImage();
    co_await Pause();
  }
}

void ACTGhostShadow::CreateImage() {
  const AfterImage* const newest = GetNewest();
  if (newest && Distance(GetTransform().GetPosition(), newest->position) < minDistance) return;
  for (size_t i = 0; i < renderers.size(); ++i) {
    const Ref<SkinnedMeshRenderer>& renderer = renderers[i];
    if (!renderer || !materials[i]) continue;
    const std::shared_ptr<Pose>& pose = (*bakeMesh)[i];
    pose->Bake({&renderer, 1});
    Add(pose, materials[i], GetTransform(), renderer->GetTransform().GetPosition());
  }
}

void ACTGhostShadow::Fade(Material& material, float left) const {
  const ShaderNames& names = ShaderNames::Instance();
  material.SetColor(names._Color, xrayColor);
  material.SetFloat(names._Inside, inside * left);
  material.SetFloat(names._Rim, rim * left);
}
