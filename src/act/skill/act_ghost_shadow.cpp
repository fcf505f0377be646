#include "act/skill/act_ghost_shadow.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/scene_object.h"
#include "proto/actdata/timeline_events.h"

using namespace platform;

void ACTGhostShadow::OnCreated() {
  _renderers = GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
  for (const Ref<SkinnedMeshRenderer>& renderer : _renderers)
    _materials.push_back(MakeMaterial(renderer->GetSharedMaterial(), owned));
}

void ACTGhostShadow::Play(const ACTEventGhostShadow& look, uint32_t uid) {
  _minDistance = look.MinDistance;
  _xrayColor = look.XrayColorReal.ToColor();
  _xrayColor.a = 1;
  _rim = look.Rim;
  _Inside = look.Inside;
  _bakeMesh = &_bakeMeshs[uid];
  while (_bakeMesh->size() < _renderers.size()) _bakeMesh->push_back(std::make_shared<Pose>());
  Begin(look.Duration, look.Interval, look.FadeTime);
}

Routine<> ACTGhostShadow::TakeImages() {
  const float startTime = EnginePropUtils::Now();
  while (IsInTime(startTime)) {
    CreateImage();
    co_await Pause();
  }
}

void ACTGhostShadow::CreateImage() {
  const AfterImage* const newest = GetNewest();
  if (newest && Distance(GetTransform().GetPosition(), newest->position) < _minDistance) return;
  for (size_t i = 0; i < _renderers.size(); ++i) {
    const Ref<SkinnedMeshRenderer>& renderer = _renderers[i];
    if (!renderer || !_materials[i]) continue;
    const std::shared_ptr<Pose>& pose = (*_bakeMesh)[i];
    pose->Bake({&renderer, 1});
    Add(pose, _materials[i], GetTransform(), renderer->GetTransform().GetPosition());
  }
}

void ACTGhostShadow::Fade(Material& material, float left) const {
  const ShaderNames& names = ShaderNames::Instance();
  material.SetColor(names._Color, _xrayColor);
  material.SetFloat(names._Inside, _Inside * left);
  material.SetFloat(names._Rim, _rim * left);
}
