#include "act/effects/act_post_effect_fx_manager.h"

#include <functional>
#include <type_traits>
#include <vector>

#include "graphics/post/post_effect_handler_base.h"
#include "platform/math/scalar.h"

using namespace platform;

namespace {
using Type = ACTPostEffectType;
using Handler = PostEffectHandlerBase;

// Read a field from the numbers of an event, and move `next` past them.
void Read(const float*& next, float& field) { field = *next++; }
void Read(const float*& next, int32_t& field) { field = ToInt(*next++); }
void Read(const float*& next, Color& field) {
  for (float Color::*part : {&Color::r, &Color::g, &Color::b, &Color::a}) Read(next, field.*part);
}

template <class Record, class Field> constexpr size_t CountNumbers(Field Record::*) {
  return std::is_same_v<Field, Color> ? 4 : 1;
}

// Plays from a start record to an end record. The event's numbers fill `Fields` in their order; other fields
// keep their defaults.
template <class Record, auto Send, auto... Fields>
void Play(Handler& handler, Camera& camera, const ACTEventPostEffectFX& data) {
  constexpr size_t Needed = (CountNumbers(Fields) + ...);
  if (data.StartFloatArray.size() < Needed || data.EndFloatArray.size() < Needed) return;
  const auto read = [](const std::vector<float>& source) {
    Record record;
    const float* next = source.data();
    (Read(next, record.*Fields), ...);
    return record;
  };
  std::invoke(Send, handler, camera, read(data.StartFloatArray), read(data.EndFloatArray), data.Duration);
}

void SendRadialBlur(Handler& handler, Camera& camera, const RadiaBlurParameter& start,
                    const RadiaBlurParameter& end, float duration) {
  handler.PlayRadialBlur(camera, start, end, duration);
}

void SendScreenWhite(Handler& handler, Camera& camera, const ScreenWhiteParameter& start,
                     const ScreenWhiteParameter& end, float duration) {
  handler.PlayScreenWhite(camera, &start, &end, duration, nullptr, false);
}

using Dof = DofParameter;
using GodRay = GodRayParameter;
using Bloom = HdrBloomParameter;
using Blur = RadiaBlurParameter;
using White = ScreenWhiteParameter;

constexpr struct {
  Type type;
  void (*play)(Handler& handler, Camera& camera, const ACTEventPostEffectFX& data);
} Effects[] = {
    {Type::DOF, Play<Dof, &Handler::PlayDOF, &Dof::FocalDistance, &Dof::OffsetDistance, &Dof::DepthLevel>},
    {Type::GodRay, Play<GodRay, &Handler::PlayGodRay, &GodRay::SunColor, &GodRay::Density, &GodRay::Decay,
                        &GodRay::Exposure, &GodRay::Alpha>},
    {Type::HdrBloom,
     Play<Bloom, &Handler::PlayHdrBloom, &Bloom::Drak, &Bloom::Alpha, &Bloom::Brightness, &Bloom::BlurColor>},
    {Type::RadialBlur, Play<Blur, &SendRadialBlur, &Blur::SamplerDist, &Blur::SamplerStrength>},
    {Type::ScreenWhite, Play<White, &SendScreenWhite, &White::Alpha>},
};
}  // namespace

void ACTPostEffectFXManager::PlayACTEventVisualFX(const ACTEventPostEffectFX& data) {
  Handler* handler = Handler::Find();
  const Ref<Camera> camera = Camera::Main();
  if (!handler || !camera) return;
  for (const auto& [type, play] : Effects) {
    if (type == data.EffectType) play(*handler, *camera, data);
  }
}
