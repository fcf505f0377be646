#include "ui/widgets/lua_ui_particle.h"

#include <utility>

#include "engine/core/constants/physics_layer_define.h"
#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas.h"
#include "ui/controls/pieces/guard.h"
#include "ui/controls/sort_ordered_render_agent.h"

using namespace platform;

namespace {
struct ParticleNames : foundation::Names<ParticleNames> {
  const std::string _onplayend = Text(20127);
};

// A panel that scripts have hidden also hides the effects that come later.
int FindLayer(const SceneObject& effect) {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const Ref<Canvas> panel = effect.GetRunningInParents<Canvas>();
  const bool isHidden = panel && panel->GetOwner().GetLayer() == layers.LAYER_GHOST;
  return isHidden ? layers.LAYER_TRANSPARENTFX : layers.LAYER_UI;
}
}  // namespace

void LuaUIParticle::Play(bool isLoop, bool reset) {
  if (isPlaying && !reset) return;
  if (!isStarting) Stop();
  if (!IsAlive()) return;  // the script has destroyed it as it heard "OnDisable"
  isPlaying = true;
  endTime = isLoop ? std::nullopt : std::optional(Clock::RealTime() + double{lifeTime});
  SetVisible(true);
}

void LuaUIParticle::Stop() {
  isPlaying = false;
  SetVisible(false);
}

Vector3 LuaUIParticle::GetPosition() const { return GetTransform().GetLocalPosition(); }

void LuaUIParticle::SetPosition(Vector3 value) {
  position = value;
  GetTransform().SetLocalPosition(position);
}

void LuaUIParticle::SetScale(float factor) {
  if (std::exchange(scale, factor) != factor) Resize();
}

void LuaUIParticle::Resize() {
  for (auto& [particles, size] : particleSystemList) size.Follow(particles, scale);
}

bool LuaUIParticle::IsVisible() const { return GetOwner().IsActive(); }
void LuaUIParticle::SetVisible(bool on) { GetOwner().SetActive(on); }

void LuaUIParticle::OnCreated() {
  GetOwner().SetLayer(FindLayer(GetOwner()), true);
  GetTransform().SetLocalPlacement({position, {}, Vector3::One});
  for (const auto& particles : GetOwner().GetAllInChildren<ParticleRenderer>(true))
    particleSystemList.push_back({particles, {}});
  Resize();
  LuaBehaviour::OnCreated();
}

void LuaUIParticle::OnEnabled() {
  if (std::exchange(isFirst, false) || isSortWhenEnable) SortOrderedRenderAgent::ReorderAll();
  if (std::exchange(isStarting, true)) return;  // the script has stopped and started it in its "OnEnable"
  // Else a script that fails would leave the flag set.
  ui::Guard(*this, [this] { LuaBehaviour::OnEnabled(); });
  isStarting = false;
}

void LuaUIParticle::OnFrame() {
  if (!timeScaleEnable) MakeUpForTimeScale();
  if (!isPlaying || !endTime || *endTime >= Clock::RealTime()) return;
  Stop();
  CallFunction(ParticleNames::Instance()._onplayend);
}

void LuaUIParticle::MakeUpForTimeScale() {
  for (const auto& [particles, size] : particleSystemList) {
    if (particles) particles->Advance(Clock::RealDelta() - Clock::Delta());
  }
}

void LuaUIParticle::OnDestroyed() {
  Stop();
  particleSystemList.clear();
  LuaBehaviour::OnDestroyed();
}
