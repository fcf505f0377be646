#include "act/actor/actor_shake.h"

#include <cmath>
#include <numbers>

#include "config/lookups/row_fetch.h"
#include "config/tables/xml_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
constexpr config::RowFetch Shakes(XMLManager::entity_shake,
                                  {config::MissingRow::Logged,
                                   "初始化实体震动脚本错误，因为entity_shake表没有配置id = {0}的数据。"});

double Now() { return EnginePropUtils::Instance().time; }
}  // namespace

void ActorShake::OnFirstFrame() {
  capsule = GetOwner().Get<CharacterCapsule>();
  const auto row = Shakes.Find(id);
  if (!row) return;
  amplitude = {row->__x_amplitude, row->__y_amplitude, row->__z_amplitude};
  period = std::abs(row->__period);
  duration = row->__duration;
}

void ActorShake::StartShake() {
  InterruptShake();
  if (period == 0) return;
  if (capsule) capsule->SetEnabled(false);
  isShaking = true;
  startTime = Now();
}

void ActorShake::InterruptShake() {
  if (!isShaking) return;
  isShaking = false;
  if (capsule) capsule->SetEnabled(true);
  Shift({});
}

void ActorShake::OnLateFrame() {
  if (!isShaking) return;
  const auto past = static_cast<float>(Now() - startTime);
  if (past >= duration) return InterruptShake();
  const double wave = std::sin(past * 2 * std::numbers::pi / period);
  Shift(GetTransform().DirectionToWorld(amplitude * static_cast<float>(wave)));
}

void ActorShake::Shift(Vector3 newOffset) {
  GetTransform().Move(newOffset - offset, Space::World);
  offset = newOffset;
}
