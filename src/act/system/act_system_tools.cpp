#include "act/system/act_system_tools.h"

#include "act/system/act_layer_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/debug_lines.h"
#include "platform/render/particle_renderer.h"

using namespace platform;

namespace {
// Visits parents before their children.
template <class Visitor> void Visit(SceneObject& root, const Visitor& visit) {
  visit(root);
  for (const Ref<SceneObject>& child : root.GetChildren()) {
    if (child) Visit(*child, visit);  // components of others may have destroyed it
  }
}

bool IsTagged(const SceneObject& object) { return object.tag == ACTSystemTools::FxTag; }
bool HasParticles(const SceneObject& object) { return bool(object.Get<ParticleRenderer>()); }

void MoveToInterface(SceneObject& root, bool show, bool isMeant(const SceneObject&)) {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  Visit(root, [&](SceneObject& object) {
    if (isMeant(object)) object.SetLayer(show ? layers.UI : layers.Bloom);
  });
}

void DrawLine(Vector3 from, Vector3 to) {
  constexpr Color Red{1, 0, 0};
  DrawDebugLine(from, to, Red, ACTSystemTools::DEBUG_SHOW_TIME);
}
}  // namespace

void ACTSystemTools::SetFxTag(SceneObject& root) {
  Visit(root, [](SceneObject& object) {
    if (HasParticles(object)) object.tag = FxTag;
  });
}

void ACTSystemTools::SetLayer(SceneObject& root, int layer, bool includeChildren) {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  const auto set = [&](SceneObject& object) {
    object.SetLayer(layer == layers.Actor && IsTagged(object) ? layers.Bloom : layer);
  };
  if (includeChildren) {
    Visit(root, set);
  } else {
    set(root);
  }
}

void ACTSystemTools::SetFxShow(SceneObject& root, bool isShow) {
  Visit(root, [&](SceneObject& object) {
    if (IsTagged(object)) object.SetActive(isShow);
  });
}

void ACTSystemTools::SetUIFxLayerShow(SceneObject& root, bool show) { MoveToInterface(root, show, IsTagged); }

void ACTSystemTools::SetUIParticleLayerShow(SceneObject& root, bool show) {
  MoveToInterface(root, show, HasParticles);
}

Ref<SceneObject> ACTSystemTools::GetBone(const SceneObject& root, std::string_view boneName) {
  Ref<SceneObject> found = root.FindChild(boneName);
  for (int i = 0; !found && i < root.GetChildCount(); ++i) found = GetBone(*root.GetChild(i), boneName);
  return found;
}

std::string ACTSystemTools::GetBonePath(const SceneObject& node) {
  const Ref<SceneObject> parent = node.GetParent();
  if (!parent || node.GetName() == Names::Instance().ROOT_NAME) return node.GetName();
  return GetBonePath(*parent) + "/" + node.GetName();
}

std::string ACTSystemTools::ReplaceFirst(std::string_view input, std::string_view oldValue,
                                         std::string_view newValue, size_t startAt) {
  std::string text(input);
  const size_t place = text.find(oldValue, startAt);
  return place == text.npos ? text : text.replace(place, oldValue.size(), newValue);
}

void ACTSystemTools::DrawCircleRange(Vector3 origin, float radius) {
  if (!EnginePropUtils::Instance().IsEditor) return;
  for (int degrees = 1; degrees <= 360; ++degrees)
    DrawLine(origin, origin + Quaternion::AngleAxis(degrees, Vector3::Up) * Vector3::Forward * radius);
}

void ACTSystemTools::DrawSphereCast(Vector3 origin, Vector3 direction, float radius, float distance) {
  if (!EnginePropUtils::Instance().IsEditor) return;
  const Vector3 side = Unit(Cross(direction, Vector3::Up));
  for (int degrees = 5; degrees <= 360; degrees += 5) {
    const Vector3 rim = origin + Quaternion::AngleAxis(degrees, direction) * side * radius;
    DrawLine(origin, rim);
    DrawLine(rim, rim + direction * distance);
  }
}
