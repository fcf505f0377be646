#include "ui/image/x_image_flow_light.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "engine/core/constants/path_utils.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/object_pool.h"
#include "ui/controls/control_hooks.h"

using namespace platform;

void XImageFlowLight::SetSpeed(int32_t value) {
  speed = value;
  if (material) material->SetFloat(ImageWrapper::ShaderNames::Instance()._SpeedX, static_cast<float>(speed));
}

void XImageFlowLight::ChangeShape(Geometry& shape) const {
  constexpr float Infinity = std::numeric_limits<float>::infinity();
  Vector2 low{Infinity, Infinity}, high = -low;
  for (const auto& [x, y, z] : shape.vertices | std::views::transform(&Vertex::position)) {
    low = {std::min(low.x, x), std::min(low.y, y)};
    high = {std::max(high.x, x), std::max(high.y, y)};
  }
  const auto part = [](float place, float from, float to) {
    return to > from ? (place - from) / (to - from) : 0;
  };
  for (Vertex& vertex : shape.vertices) {
    const auto [x, y, z] = vertex.position;
    vertex.secondPoint = {part(x, low.x, high.x), part(y, low.y, high.y)};
  }
}

void XImageFlowLight::OnCreated() { image = GetOwner().Get<ImageWrapper>(); }

void XImageFlowLight::OnEnabled() {
  if (!image) return;
  if (!material) MakeMaterial();
  if (material) image->SetLight(material);
  image->SetVerticesDirty();
}

void XImageFlowLight::OnDisabled() {
  if (image) image->SetLight(nullptr);
}

// Without the shader, the next time that it is enabled tries again.
void XImageFlowLight::MakeMaterial() {
  constexpr float Power = 2;
  constexpr Vector2 TextureScale{0.37f, 1};  // the band comes only now and then
  const ImageWrapper::ShaderNames& names = ImageWrapper::ShaderNames::Instance();
  const Ref<Shader> shader = ui::FindShader(names.FLOW_LIGHT);
  if (!shader) return;
  material = Material::Create(shader);
  madeMaterial.Add(material);
  material->SetFloat(names._Power, Power);
  material->SetTextureScale(names._FlowlightTex, TextureScale);
  SetSpeed(speed);
  ObjectPool::Instance().GetObject(PathUtils::Instance().UIFlowLightPath,
                                   AssetAnswer<Object>::Of<&XImageFlowLight::TakeTexture>(this));
}

void XImageFlowLight::TakeTexture(Ref<Object> found) {
  texture = Held(PathUtils::Instance().UIFlowLightPath, ObjectPool::Instance());
  material->SetTexture(ImageWrapper::ShaderNames::Instance()._FlowlightTex, found.As<Texture>());
}
