#include "world/entity/position_upload.h"

#include <algorithm>
#include <cmath>

#include "act/actor/act_actor.h"
#include "net/log/rpc_config.h"
#include "net/proxy/server_proxy.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_creature.h"

using platform::Ref, platform::Vector3, platform::ToInt;

namespace world {
Ref<ACTActor> ModelToTellOf(const Ref<EntityCreature>& creature) {
  if (!creature || !ServerProxy::SendsAtOnce()) return nullptr;
  return creature->actor;
}

std::array<int32_t, 3> PlaceForServer(Vector3 position) {
  const auto [x, y, z] = position * RPCConfig::POSITION_SCALE;
  return {ToInt(x), ToInt(y), ToInt(z)};
}

std::array<uint8_t, 3> AnglesForServer(const ACTActor& model, float rounding) {
  const auto [x, y, z] = model.GetTransform().GetLocalEulerAngles() / DegreesPerUnit;
  return {ToInt<uint8_t>(x + rounding), ToInt<uint8_t>(y + rounding), ToInt<uint8_t>(z + rounding)};
}

bool MoveWatch::HasMoved(Vector3 position) {
  constexpr float Least = 0.2f;  // metres along either axis
  const Vector3 way = position - known;
  if (std::abs(way.x) < Least && std::abs(way.z) < Least) return false;
  known = position;
  return true;
}

bool FrameCount::IsDue(int32_t period) {
  if (--left > 0) return false;
  left = std::max(period, 0);
  return true;
}
}  // namespace world
