#include "act/effects/act_post_effect_fx_manager.h"

#include <functional>
#include <span>

#include "graphics/post/post_effect_handler_base.h"
#include "platform/math/scalar.h"

using namespace platform;

namespace {
using Type = ACTPostEffectType;
using Handler = PostEffectHandlerBase;

// An event's numbers, read from the first to the last.
class Numbers {
 public:
  explicit Numbers(std::span<const float> numbers) : next(numbers.data()) {}

  void Read(float& field) { field = *next++; }
  void Read(int32_t& field) { field = ToInt(*next++); }
  void Read(Color& field) {
    for (float Color::*part : {&Color::r, &Color::g, &Color::b, &Color::a}) Read(field.*part);
  }

 private:
  const float* next;
};

template <class Record, class Field> constexpr size_t CountNumbers(Field Record::*) {
  return std::is_same_v<Field, Color> ? 4 : 1;
}

// Fills those fields of both records, in their order. The others keep their defaults.
template <class Record, auto Send, auto... Fields>
void Play(Handler& handler, Camera& camera, const ACTEventPostEffectFX& data) {
  constexpr size_t Needed = (CountNumbers(Fields) + ...);
  if (data.StartFloatArray.size() < Needed || data.EndFloatArray.size() < Needed) return;
  const auto read = [](const std::vector<float>& source) {
    Record record;
    Numbers numbers(source);
    (numbers.Read(record.*Fields), ...);
    return record;
  };
  std::invoke(Send, handler, camera, read(data.StartFloatArray), read(data.EndFloatArray), data.Duration);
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
    {Type::RadialBlur, Play<Blur, &Handler::PlayRadialBlur, &Blur::SamplerDist, &Blur::SamplerStrength>},
    {Type::ScreenWhite, Play<White, &SendScreenWhite, &White::Alpha>},
};
}  // namespace

void ACTPostEffectFXManager::PlayACTEventVisualFX(const ACTEventPostEffectFX& data) {
  Handler* handler = Handler::Instance().get();
  const Ref<Camera> camera = Camera::Main();
  if (!handler || !camera) return;
  for (const auto& [type, play] : Effects) {
    if (type == data.EffectType) play(*handler, *camera, data);
  }
}
