#include "act/equip/equip_flow.h"

#include "platform/render/texture.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
// The textures are set later.
FlowFlash LookOf(const ACTDataEquipFlow& record) {
  return {.FlowTex = {},
          .FlowColor = record.flowColorReal.ToColor(),
          .FlowSpeed = {record.flowSpeedReal.x, record.flowSpeedReal.y},
          .FlashCubeTex = {},
          .FlashColor = record.flashColorReal.ToColor(),
          .FlashStrength = record.flashStrength,
          .RoundTime = record.roundTime,
          .UseLayer2 = record.useLayer2,
          .FlashColor2 = record.flashColor2Real.ToColor(),
          .FlashStrength2 = record.flashStrength2,
          .CycleTime = record.cycleTime,
          .StartTime2 = record.startTime2,
          .RoundTime2 = record.roundTime2};
}
}  // namespace

void EquipFlow::Begin(SceneObject& wearer, Materials materials, const ACTDataEquipFlow& flow) {
  End();
  effect = wearer.GetOrAdd<FlowFlashEffect>();
  effect->SetMaterials(std::move(materials));
  record = &flow;
  effect->Show(LookOf(flow));
  effect->EnableEffect(isAllowed);
  AssetSlot::Paths paths;
  for (const auto* path : {&flow.flowTexPath, &flow.flashCubeTexPath}) {
    if (!path->IsEmpty()) paths.emplace_back(*path);
  }
  textures.Want(paths);
}

void EquipFlow::End() {
  record = nullptr;
  textures.Clear();
  if (effect) effect->EnableEffect(false);
}

void EquipFlow::SetAllowed(bool isSo) {
  isAllowed = isSo;
  if (record && effect) effect->EnableEffect(isSo);
}

// A texture of the wrong kind counts as missing.
bool EquipFlow::TakeTextures(const AssetSlot::Paths&, const AssetSlot::Objects& assets) {
  if (!record || !effect) return false;
  auto next = assets.begin();
  const auto take = [&](std::string_view path, TextureKind kind) -> Ref<Texture> {
    const Ref<Texture> texture = path.empty() ? nullptr : (next++)->As<Texture>();
    return texture && texture->kind == kind ? texture : nullptr;
  };
  FlowFlash look = effect->GetFlash();
  look.FlowTex = take(record->flowTexPath, TextureKind::Flat);
  look.FlashCubeTex = take(record->flashCubeTexPath, TextureKind::Cube);
  effect->Show(look);
  return true;
}
