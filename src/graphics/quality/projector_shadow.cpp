#include "graphics/quality/projector_shadow.h"

#include <algorithm>
#include <cmath>

#include "engine/core/constants/physics_layer_define.h"
#include "foundation/text/a10001.h"
#include "platform/render/point_light.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene_object.h"
#include "resource/shaders/shader_runtime.h"

using namespace platform;

namespace {
struct ShadowNames : foundation::Names<ShadowNames> {
  const std::string ShadowProjector = Text(561), ShadowCaster = Text(564);  // shaders
  const std::string RenderType = Text(565);                                 // the tag that casters replace
  const std::string _ShadowTex = Text(566);
  const std::string ShadowCamera = Text(563);
  const std::string Terrain = Text(11035), Default = Text(562);  // layers
};

LayerMask Casters() {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  return Layers::MaskOfAll({layers.Actor, layers.Monster, layers.Dummy, layers.Avatar});
}

LayerMask AllButTheGround() { return ~Layers::MaskOf(ShadowNames::Instance().Terrain); }

constexpr float Darkness = 0.5f;

// From 1 at the near end of a view to 0 at its far end.
float NearnessOf(Vector4 inView) { return (1 - inView.z / inView.w) / 2; }
}  // namespace

void ProjectorShadow::OnCreated() {
  AddProjector();
  AddCamera();
}

void ProjectorShadow::AddProjector() {
  projector = GetOwner().Add<Projector>();
  projector->isOrthographic = true;
  projector->orthographicSize = 5;
  projector->nearPlane = -20;  // metres: whoever stands behind it, towards the light, has a shadow, too
  projector->farPlane = 60;
  projector->ignoredLayers = AllButTheGround();
  if (const Ref<Shader> shader =
          ShaderRuntime::Instance().loader->Find(ShadowNames::Instance().ShadowProjector)) {
    projector->material = Material::Create(shader);
    GetOwner().madeAssets.Add(projector->material);
  }
}

// This camera renders only on request.
void ProjectorShadow::AddCamera() {
  const ShadowNames& names = ShadowNames::Instance();
  const Ref<SceneObject> child = SceneObject::Create(names.ShadowCamera, GetOwner());
  camera = child->Add<Camera>();
  camera->SetEnabled(false);
  child->Add<FlareLayer>();
  camera->clear = CameraClear::Color;
  camera->background = {1, 1, 1, 0};
  camera->isOrthographic = projector->isOrthographic;
  camera->orthographicSize = projector->orthographicSize;
  camera->nearPlane = projector->nearPlane;
  camera->farPlane = projector->farPlane;
  camera->aspect = projector->aspect;
  camera->layers = Casters();
  camera->replacementShader = ShaderRuntime::Instance().loader->Find(names.ShadowCaster);
  camera->replacementTag = names.RenderType;
  camera->allowsHdr = camera->allowsMultisampling = camera->hidesOccluded = false;
}

void ProjectorShadow::SetOrthographicSize(float size) {
  projector->orthographicSize = camera->orthographicSize = size;
}

void ProjectorShadow::SetShadowTexSize(int32_t size) {
  if (std::exchange(shadowTexSize, size) == size) return;
  DestroyNow(camera->target);
  if (size <= 0) return;
  camera->target = RenderTexture::Create(size, size);
  GetOwner().madeAssets.Add(camera->target);
  if (projector->material)
    projector->material->SetTexture(ShadowNames::Instance()._ShadowTex, camera->target);
}

void ProjectorShadow::IgnoreDefaultLayer(bool state) {
  const LayerMask others = AllButTheGround();
  projector->ignoredLayers = state ? others : others ^ Layers::MaskOf(ShadowNames::Instance().Default);
}

void ProjectorShadow::OnLateFrame() {
  if (target) Follow();
  camera->RenderOnce();
}

void ProjectorShadow::Follow() {
  constexpr Vector3 Behind{0, 0, -10};  // metres, before it is tilted
  constexpr float Tilt = 140;           // degrees
  const Vector3 middle = target->GetPosition();
  GetTransform().SetPosition(middle + Quaternion::AngleAxis(Tilt, Vector3::Right) * Behind);
  GetTransform().LookAt(middle);
}

Look graphics::SilhouetteLook(const Draw&, const Pass& pass) {
  return [&pass](const Vertex& at) { return Color{NearnessOf(pass.toView * WithW(at.position, 1)), 1, 0}; };
}

// At an edge the texture blends red and green alike with the nothing beside it.
Look graphics::ProjectedShadowLook(const Draw& draw, const Pass&) {
  return [texture = Sampler(draw.values, ShadowNames::Instance()._ShadowTex),
          toProjector = draw.values.GetMatrix("_Projector")](const Vertex& at) {
    const Vector4 place = toProjector * WithW(at.position, 1);
    const auto [x, y, z, w] = place;
    if (std::max({std::abs(x), std::abs(y), std::abs(z)}) > w) return Color::Clear;
    const Color caster = texture.At({(x / w + 1) / 2, (y / w + 1) / 2});
    if (caster.r < caster.g * NearnessOf(place)) return Color::Clear;
    return Color{0, 0, 0, caster.a * Darkness};
  };
}
