/*
 * Adds glow, radial blur and darkness to the picture of a camera, and lets the last two change
 * over time. The plays touch only parameters and switches, in `OnFrame`; drawing reads them
 * afterwards. `OnDrawing` prepares the camera, then `OnImage` sets the keywords, lets each effect
 * that is on put its values and textures into the one shared material, and draws everything in a
 * single composite pass.
 */
#include "graphics/post/post_effect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/running_platform.h"
#include "foundation/text/a10001.h"
#include "graphics/post/post_effect_look.h"
#include "platform/core/clock.h"
#include "platform/render/quality.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene_object.h"

using namespace platform;
using namespace graphics;

namespace {
constexpr int DarknessDepthBits = 16;

// Whether the device can draw colours above 1, without which nothing glows. The device is asked once.
struct Hdr {
  Hdr() {
    if (!isSupported) EngineLog::Info("[PostEffect.Awake] no HDR texture support!");
  }

  const bool isSupported =
      !std::ranges::count(Device::Instance().unsupportedTextureFormats, "half-float ARGB");
};

RenderFormat BloomFormat() {
  return foundation::IsOnPhone() ? RenderFormat::Default : RenderFormat::HalfFloats;
}
}  // namespace

void PostEffect::OnCreated() {
  if (EnginePropUtils::Instance().IsEditor) a10001::LoadLocal();
  // Asking here puts the check and its log line at the creation of the effect, not into its first
  // picture.
  Singleton<Hdr>();
}

void PostEffect::OnDestroyed() {
  if (focusCamera) DestroyNow(focusCamera->GetOwner());
}

// Plays.

void PostEffect::PlayRadialBlur(const RadialBlur& start, const RadialBlur& end, float duration,
                                const Action<>& finish, bool disableOnPlayFinish) {
  // The lambda holds copies of `start` and `end`, since the references may not outlive the call.
  // Only `blur` changes; centre, quality and vignette switch stay as set.
  const auto move = [this, start, end](float progress) { radialBlur.blur = Lerp(start, end, progress); };
  PlayBase({&PostEffect::isRadialBlurOn, Action<float>::Of(Ref(this), move), duration, finish,
            disableOnPlayFinish});
}

void PostEffect::PlayScreenDark(float start, float end, float duration, const Action<>& finish,
                                bool disableOnPlayFinish) {
  const auto move = [this, start, end](float progress) { screenDark.alpha = Lerp(start, end, progress); };
  PlayBase({&PostEffect::isScreenDarkOn, Action<float>::Of(Ref(this), move), duration, finish,
            disableOnPlayFinish});
}

// Each kind has one entry, found by its switch, so `plays` holds two at most. A new play
// overwrites the old entry together with its callback and start time.
void PostEffect::PlayBase(PlayData play) {
  this->*play.effect = true;
  const auto old = std::ranges::find(plays, play.effect, &PlayData::effect);
  if (old == plays.end()) {
    plays.push_back(std::move(play));
  } else {
    *old = std::move(play);
  }
}

// An action may begin another play, of this or the other kind.
void PostEffect::OnFrame() {
  for (size_t place = 0; place < plays.size(); ++place) {
    const PlayData& play = plays[place];
    if (!play.isRunning) continue;
    const double passed = Clock::GameTime() - play.startTime;
    if (play.duration > 0 && passed <= play.duration) {
      // With a duration of 2 seconds, 0.5 seconds give 0.25; a darkness play from 0 to 0.8 then
      // sets 0.2.
      play.moveAction(static_cast<float>(passed / play.duration));
    } else {
      Finish(place);
    }
  }
}

void PostEffect::Finish(size_t place) {
  // Cleared before the callback, so that a play of this kind begun there shows up as running below
  // and keeps its switch on.
  plays[place].isRunning = false;
  // A copy is needed, since the callback may replace this entry or make the vector grow.
  const PlayData ended = plays[place];
  RunLogged("the end of a post effect", ended.callback);
  if (ended.disableOnPlayFinish && !plays[place].isRunning) this->*ended.effect = false;
}

// Pictures.

bool PostEffect::Glows() const { return isBloomOn && Singleton<Hdr>().isSupported; }

void PostEffect::OnDrawing() {
  Camera::Rendering()->allowsHdr = Glows();
  if (Glows()) Quality::Instance().antiAliasing = 0;
}

void PostEffect::OnImage(RenderTexture& source, RenderTexture& target) {
  const Ref<Material> look = Device::Instance().supportsImageEffects ? material.Get() : nullptr;
  Temporaries temporaries;
  if (look) {
    SwitchKeywords(*look);
    if (Glows()) MakeBloom(source, *look, temporaries);
    if (isRadialBlurOn) SetRadialBlur(*look);
    if (isScreenDarkOn) MakeDarkness(source, *look, temporaries);
  }
  source.sampling.blends = false;  // the blur reads enough pixels without that
  // Stands outside the conditions, so that `target` gets its picture even without a usable
  // material.
  target.Copy(source, look, Composite);
  if (look) {
    // Both pictures come from `temporaries`, which ends with this method, so the lasting material
    // must let go of them.
    for (const char* texture : {"_BloomTex", "_DarkLayerTex"}) look->Remove(texture);
  }
}

// In each of the three groups exactly one keyword is on. A blur with vignette, for example, sets
// `RB_VIGN` and clears `RB_NO_VIGN` and `RB_OFF`.
void PostEffect::SwitchKeywords(Material& look) const {
  const bool hasVignette = radialBlur.enableVignette;
  const std::pair<const char*, bool> switches[] = {{"BLOOM_ON", Glows()},
                                                   {"BLOOM_OFF", !Glows()},
                                                   {"RB_VIGN", isRadialBlurOn && hasVignette},
                                                   {"RB_NO_VIGN", isRadialBlurOn && !hasVignette},
                                                   {"RB_OFF", !isRadialBlurOn},
                                                   {"SCREEN_DARK_ON", isScreenDarkOn},
                                                   {"SCREEN_DARK_OFF", !isScreenDarkOn}};
  for (const auto& [keyword, isOn] : switches) look.keywords.Set(keyword, isOn);
}

// What is too bright is cut out, halved again and again, and put together on the way back, so that it spreads
// far in a few steps.
void PostEffect::MakeBloom(RenderTexture& source, Material& look, Temporaries& temporaries) const {
  constexpr int MostLevels = 16;
  const int width = std::max(1, source.width / 4), height = std::max(1, source.height / 4);
  // A picture 1080 high starts at 270, whose log2 is about 8.08; with a radius of 7 the reach is
  // 7.08. That makes 7 levels, and the rest of 0.08 raises `_SampleScale` to 0.58, so that the
  // radius also counts between whole levels.
  const float reach = std::log2(static_cast<float>(height)) + bloom.radius - 8;
  const int levels = std::clamp(ToInt(reach), 1, MostLevels);
  // With a `softKnee` of 0 the small addend alone keeps the knee above zero, so that the division
  // for `_Curve` stays finite.
  const float threshold = GammaToLinear(bloom.threshold), knee = threshold * bloom.softKnee + 1e-5f;
  look.SetVector("_Threshold", {threshold, GammaToLinear(bloom.maxBrightness), 0, 0});
  look.SetVector("_Curve", {threshold - knee, 2 * knee, 0.25f / knee, 0});
  look.SetFloat("_PrefilterOffs", 0);
  look.SetFloat("_SampleScale", 0.5f + reach - std::trunc(reach));
  look.SetFloat("_Intensity", std::max(0.0f, bloom.intensity));

  const auto copy = [&](RenderTexture& from, int toWidth, int toHeight, PostEffectPass pass) {
    RenderTexture& to = temporaries.Take(toWidth, toHeight, 0, BloomFormat());
    to.Copy(from, look, pass);
    return Ref(to);
  };
  Ref<RenderTexture> last = copy(source, width, height, Prefilter);
  std::vector<Ref<RenderTexture>> smaller;
  // From 480 by 270 the steps are 240 by 135, 120 by 67 and so on, down to 3 by 2 after 7 levels.
  while (static_cast<int>(smaller.size()) < levels) {
    last = copy(*last, last->width / 2, last->height / 2, smaller.empty() ? FirstDown : FurtherDown);
    smaller.push_back(last);
  }
  // `last` is already the smallest picture, so the way back starts at the one before it. With a
  // single level the loop does not run.
  for (int level = levels - 2; level >= 0; --level) {
    look.SetTexture("_BaseTex", smaller[level]);
    last = copy(*last, smaller[level]->width, smaller[level]->height, Up);
  }
  look.Remove("_BaseTex");
  RenderTexture& glow = temporaries.Take(width, height, 0, RenderFormat::Bytes);
  glow.Copy(*last, look, Glow);
  look.SetTexture("_BloomTex", glow);
}

void PostEffect::SetRadialBlur(Material& look) const {
  // The four names bind by position, so they must follow the order of the fields in
  // `RadiaBlurParameters`.
  const auto& [blur, center, quality, enableVignette] = radialBlur;
  look.SetVector("_Center", {center.x, center.y, 0, 0});
  look.SetVector("_Params",
                 {blur.strength, static_cast<float>(quality), blur.sharpness * 0.01f, blur.darkness * 0.02f});
  look.SetFloat("_VignetteSize", blur.vignetteSize);
}

// A second camera draws what stays lit.
void PostEffect::MakeDarkness(const RenderTexture& source, Material& look, Temporaries& temporaries) {
  RenderTexture& lit =
      temporaries.Take(source.width, source.height, DarknessDepthBits, RenderFormat::Default);
  lit.sampling.blends = false;  // it has the pixels of the picture
  Camera& camera = FocusCamera();
  camera.layers = screenDark.layers;
  camera.target = lit;
  // Taken over for each picture, so that what stays lit lines up with the rest even after the
  // projection has changed.
  camera.projection = Camera::Rendering()->GetProjection();
  camera.RenderOnce();
  // The picture is only borrowed, so the kept camera must not go on pointing to it.
  camera.target = nullptr;
  look.SetFloat("_DarkAlpha", screenDark.alpha);
  look.SetTexture("_DarkLayerTex", lit);
}

Camera& PostEffect::FocusCamera() {
  if (!focusCamera) {
    focusCamera =
        SceneObject::Create(PostEffectNames::Instance().ScreenDarkFocusCamera, GetOwner())->Add<Camera>();
    // Switched off, it draws only when `MakeDarkness` calls `RenderOnce`.
    focusCamera->SetEnabled(false);
    focusCamera->clear = CameraClear::Color;
  }
  return *focusCamera;
}
