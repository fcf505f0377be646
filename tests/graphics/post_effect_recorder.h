#pragma once

#include <fmt/ranges.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "graphics/post/post_effect_handler_base.h"
#include "platform/scene/scene_object.h"

namespace test {
// Stands in for the post effects, and writes down what it is asked for: "SetScreenWhiteAlpha on eye: 0.5".
class PostEffectRecorder final : public PostEffectHandlerBase {
 public:
  // Until the world ends.
  static PostEffectRecorder& Install() {
    Instance() = std::make_unique<PostEffectRecorder>();
    return static_cast<PostEffectRecorder&>(*Instance());
  }

  std::vector<std::string> Take() { return std::exchange(heard, {}); }
  platform::Action<> finish;  // of the last play that has one
  bool isRadialBlurOn = false;
  bool isPostEffectOn = true;

 private:
  void InitAll(Camera& eye) override { Note("InitAll", eye); }
  bool GetPostEffectEnabled(Camera& /*eye*/) override { return isPostEffectOn; }
  void SetPostEffectEnabled(Camera& eye, bool on) override {
    isPostEffectOn = on;
    Note("SetPostEffectEnabled", eye, on);
  }
  void SetBloomEnabled(Camera& eye, bool on) override { Note("SetBloomEnabled", eye, on); }
  void SetBloomThreshold(Camera& eye, float value) override { Note("SetBloomThreshold", eye, value); }
  void SetBloomMaxBrightness(Camera& eye, float value) override { Note("SetBloomMaxBrightness", eye, value); }
  void SetBloomSoftKnee(Camera& eye, float value) override { Note("SetBloomSoftKnee", eye, value); }
  void SetBloomRadius(Camera& eye, float value) override { Note("SetBloomRadius", eye, value); }
  void SetBloomIntensity(Camera& eye, float value) override { Note("SetBloomIntensity", eye, value); }

  void SetScreenDarkLayers(Camera& eye, platform::LayerMask layers) override {
    Note("SetScreenDarkLayers", eye, layers);
  }
  void SetScreenWhiteEnabled(Camera& eye, bool on) override { Note("SetScreenWhiteEnabled", eye, on); }
  void SetScreenWhiteColor(Camera& eye, platform::Color value) override {
    Note("SetScreenWhiteColor", eye, value);
  }
  void SetScreenWhiteAlpha(Camera& eye, float value) override { Note("SetScreenWhiteAlpha", eye, value); }

  void SetRadialBlurEnabled(Camera& eye, bool on) override { Note("SetRadialBlurEnabled", eye, on); }
  bool GetRadialBlurEnabled(Camera& /*eye*/) override { return isRadialBlurOn; }
  void SetRadialBlurDarkness(Camera& eye, float value) override { Note("SetRadialBlurDarkness", eye, value); }
  void SetRadialBlurStrength(Camera& eye, float value) override { Note("SetRadialBlurStrength", eye, value); }
  void SetRadialBlurSharpness(Camera& eye, float value) override {
    Note("SetRadialBlurSharpness", eye, value);
  }
  void SetRadialBlurVignetteSize(Camera& eye, float value) override {
    Note("SetRadialBlurVignetteSize", eye, value);
  }

  void PlayDOF(Camera& eye, const DofParameter& from, const DofParameter& to, float seconds) override {
    Play("DOF", eye, from, to, seconds);
  }
  void PlayGodRay(Camera& eye, const GodRayParameter& from, const GodRayParameter& to,
                  float seconds) override {
    Play("GodRay", eye, from, to, seconds);
  }
  void PlayHdrBloom(Camera& eye, const HdrBloomParameter& from, const HdrBloomParameter& to,
                    float seconds) override {
    Play("HdrBloom", eye, from, to, seconds);
  }
  void PlayRadialBlur(Camera& eye, const RadiaBlurParameter& from, const RadiaBlurParameter& to,
                      float seconds) override {
    Play("RadialBlur", eye, from, to, seconds);
  }
  void PlayRadialBlur(Camera& eye, const RadialBlur& from, const RadialBlur& to, float seconds,
                      const Finish& then, bool disableOnPlayFinish) override {
    Play("RadialBlur", eye, from, to, seconds, then, disableOnPlayFinish);
  }
  void PlayScreenWhite(Camera& eye, const ScreenWhiteParameter* from, const ScreenWhiteParameter* to,
                       float seconds, const Finish& then, bool disableOnPlayFinish) override {
    Play("ScreenWhite", eye, from, to, seconds, then, disableOnPlayFinish);
  }
  void PlayScreenWhite(Camera& eye, float from, float to, float seconds, const Finish& then,
                       bool disableOnPlayFinish) override {
    Play("ScreenWhite", eye, from, to, seconds, then, disableOnPlayFinish);
  }

  void PlayScreenDark(Camera& eye, float from, float to, float seconds, const Finish& then,
                      bool disableOnPlayFinish) override {
    Play("ScreenDark", eye, from, to, seconds, then, disableOnPlayFinish);
  }
  void PlayScreenFog(Camera& eye, const ScreenFogParameter& from, const ScreenFogParameter& to, float seconds,
                     const Finish& then, bool disableOnPlayFinish) override {
    Play("ScreenFog", eye, from, to, seconds, then, disableOnPlayFinish);
  }

  static std::string ToText(bool on) { return on ? "on" : "off"; }
  static std::string ToText(float value) { return fmt::to_string(value); }
  static std::string ToText(platform::LayerMask layers) { return fmt::to_string(layers); }
  static std::string ToText(platform::Color color) {
    return fmt::format("({} {} {} {})", color.r, color.g, color.b, color.a);
  }
  static std::string ToText(const DofParameter& dof) {
    return fmt::format("{} {} {}", dof.FocalDistance, dof.OffsetDistance, dof.DepthLevel);
  }
  static std::string ToText(const GodRayParameter& ray) {
    return fmt::format("{} {} {} {} {}", ToText(ray.SunColor), ray.Density, ray.Decay, ray.Exposure,
                       ray.Alpha);
  }
  static std::string ToText(const HdrBloomParameter& bloom) {
    return fmt::format("{} {} {} {} {}", bloom.Drak, bloom.Alpha, bloom.Brightness, bloom.Gloss,
                       ToText(bloom.BlurColor));
  }
  static std::string ToText(const RadiaBlurParameter& blur) {
    return fmt::format("{} {}", blur.SamplerDist, blur.SamplerStrength);
  }
  static std::string ToText(const RadialBlur& blur) {
    return fmt::format("{} {} {} {}", blur.darkness, blur.strength, blur.sharpness, blur.vignetteSize);
  }
  static std::string ToText(const ScreenFogParameter& fog) {
    return fmt::format("{} {} {}", ToText(fog.color), fog.start, fog.end);
  }
  static std::string ToText(const ScreenWhiteParameter* white) {
    return white ? fmt::format("{} {}", ToText(white->Color), white->Alpha) : "now";
  }

  template <class... Args> void Note(std::string_view name, const Camera& eye, const Args&... args) {
    const std::vector<std::string> texts{ToText(args)...};
    heard.push_back(fmt::format("{} on {}: {}", name, eye.GetOwner().GetName(), fmt::join(texts, " ")));
  }
  template <class State>
  void Play(std::string_view name, const Camera& eye, const State& from, const State& to, float seconds,
            const Finish& then = {}, bool disableOnPlayFinish = false) {
    finish = then;
    heard.push_back(fmt::format("{} on {}: {} to {} in {}{}", name, eye.GetOwner().GetName(), ToText(from),
                                ToText(to), seconds, disableOnPlayFinish ? ", then off" : ""));
  }

  std::vector<std::string> heard;
};
}  // namespace test
