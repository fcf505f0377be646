#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/tween/color_tweens.h"
#include "ui/tween/object_tweens.h"
#include "ui/tween/tween_absolute_position.h"
#include "ui/tween/tween_button_enlarge.h"
#include "ui/tween/tween_position_3d.h"
#include "ui/tween/x_art_number.h"

namespace {
using namespace platform;
using ui::TweenMode;
using ui::WrapMode;

// A tween with the starts that nearly all have. `what` ends their names, and `Function` is the completion
// function, if they take one.
template <class T, class... Function>
Rows<T> AddTween(TypeRegistry& types, std::string_view name, std::string_view what) {
  using Value = T::Value;
  const std::string setTo = fmt::format("SetTo{}", what), setFromTo = fmt::format("SetFromTo{}", what);
  const auto start = [](T& tween, Value from, Value to, float duration, WrapMode wrapMode,
                        Function... luafunc) { tween.Start(from, to, duration, wrapMode, luafunc...); };
  const auto startOnce = [](T& tween, Value from, Value to, float duration, Function... luafunc) {
    tween.Start(from, to, duration, WrapMode::Once, luafunc...);
  };
  const auto lead = [](T& tween, Value to, float duration, WrapMode wrapMode, Function... luafunc) {
    tween.Start(tween.GetValue(), to, duration, wrapMode, luafunc...);
  };
  const auto leadOnce = [](T& tween, Value to, float duration, Function... luafunc) {
    tween.Start(tween.GetValue(), to, duration, WrapMode::Once, luafunc...);
  };
  return types.Add<T, Component>(name)
      .Property("IsTweening", &T::IsTweening, &T::SetTweening)
      .Method(setFromTo, start)
      .Method(setFromTo + "Once", startOnce)
      .Method(setTo, lead)
      .Method(setTo + "Once", leadOnce);
}

// Easing and axes hold for later starts, too.
template <class T>
void StartEased(T& tween, typename T::Value from, typename T::Value to, float duration, WrapMode wrapMode,
                TweenMode tweenMode, const LuaFunctionRef& luafunc) {
  tween.tweenMode = tweenMode;
  tween.Start(from, to, duration, wrapMode, luafunc);
}

template <class T> void OnceOutQuad(T& tween, typename T::Value to, float duration, LuaFunctionRef luafunc) {
  StartEased(tween, tween.GetValue(), to, duration, WrapMode::Once, TweenMode::OutQuad, luafunc);
}

void RegisterPosition(TypeRegistry& types) {
  using Position = VUzidObjectTweenPosition;
  AddTween<Position, LuaFunctionRef>(types, "VUzidObjectTweenPosition", "Pos")
      .Method("SetFromToPosTween", &StartEased<Position>)
      .Method("SetToPosTween",
              [](Position& tween, Vector3 to, float duration, WrapMode wrapMode, TweenMode tweenMode,
                 LuaFunctionRef luafunc) {
                StartEased(tween, tween.GetValue(), to, duration, wrapMode, tweenMode, luafunc);
              })
      .Method("OnceOutQuad", &OnceOutQuad<Position>)
      .Method("OnceOutQuadWordPos",
              [](Position& tween, Vector3 toPosWorld, float duration, LuaFunctionRef luafunc) {
                const Ref<SceneObject> parent = tween.GetOwner().GetParent();
                const Vector3 to = parent ? parent->GetTransform().PointToLocal(toPosWorld) : toPosWorld;
                OnceOutQuad(tween, to, duration, luafunc);
              })
      .Method("SetToPosByDelay", [](Position& tween, float delayTime, Vector3 to, float duration,
                                    WrapMode wrapMode, LuaFunctionRef luafunc) {
        tween.SetDelay(delayTime);
        tween.Start(tween.GetValue(), to, duration, wrapMode, luafunc);
      });
}

void RegisterScale(TypeRegistry& types) {
  using Scale = VUzidObjectTweenScale;
  AddTween<Scale, LuaFunctionRef>(types, "VUzidObjectTweenScale", "Scale")
      .Method("OnceOutQuad", &OnceOutQuad<Scale>)
      .Method("SetScaleTween", &StartEased<Scale>)
      .Method("SetSacleDirection",
              [](Scale& tween, float from, float to, float duration, WrapMode wrapMode, TweenMode tweenMode,
                 DirectionMode directionMode, LuaFunctionRef luafunc) {
                tween.directionMode = directionMode;
                StartEased(tween, from, to, duration, wrapMode, tweenMode, luafunc);
              });
}

void RegisterColor(TypeRegistry& types) {
  using Tween = XImageTweenColor;
  types.Add<Tween, Component>("XImageTweenColor")
      .Property("IsTweening", &Tween::IsTweening)
      .Method("SetFromToColor",
              [](Tween& tween, float fromRed, float fromGreen, float fromBlue, float fromAlpha, float toRed,
                 float toGreen, float toBlue, float toAlpha, float duration, WrapMode wrapMode) {
                tween.Start({fromRed, fromGreen, fromBlue, fromAlpha}, {toRed, toGreen, toBlue, toAlpha},
                            duration, wrapMode);
              })
      .Method("SetFromToColorOnce",
              [](Tween& tween, float fromRed, float fromGreen, float fromBlue, float fromAlpha, float toRed,
                 float toGreen, float toBlue, float toAlpha, float duration) {
                tween.Start({fromRed, fromGreen, fromBlue, fromAlpha}, {toRed, toGreen, toBlue, toAlpha},
                            duration, WrapMode::Once);
              })
      .Method("SetToColor",
              [](Tween& tween, float red, float green, float blue, float alpha, float duration,
                 WrapMode wrapMode) {
                tween.Start(tween.GetValue(), {red, green, blue, alpha}, duration, wrapMode);
              })
      .Method("SetToColorOnce",
              [](Tween& tween, float red, float green, float blue, float alpha, float duration) {
                tween.Start(tween.GetValue(), {red, green, blue, alpha}, duration, WrapMode::Once);
              })
      .Method("ResetColor", [](Tween& tween, float red, float green, float blue, float alpha) {
        tween.Reset({red, green, blue, alpha});
      });
}

void RegisterArtNumber(TypeRegistry& types) {
  types.Add<XArtNumber, XContainer>("XArtNumber")
      .Method("SetNumber", &XArtNumber::SetNumber)
      .Method("SetNumberDontChangeY", &XArtNumber::SetNumberDontChangeY)
      .Method("SetString", [](XArtNumber& number, std::string content) { number.SetString(content); })
      .Method("SetXGap", [](XArtNumber& number, float value) { number.xGap = value; })
      .Method("UseObjectPool", [](XArtNumber& number, bool value) { number.usesObjectPool = value; })
      .Method("SetFromToScale", &XArtNumber::SetFromToScale)
      .Method("SetFromToScaleOnce",
              [](XArtNumber& number, float from, float to, float duration, LuaFunctionRef luafunc) {
                number.SetFromToScale(from, to, duration, WrapMode::Once, luafunc);
              })
      .Method("OnceOutQuad", &XArtNumber::OnceOutQuad)
      .Method("SetPingPongTime", [](XArtNumber& number, int32_t count) { number.pingPongTime = count; })
      .Method("ResetScale", &XArtNumber::ResetScale)
      .Method("ForceSetScale", &XArtNumber::ForceSetScale)
      .Method("SetNumberAhpla",
              [](XArtNumber& number, Value /*content*/, float delayTime, float fromAlpha, float toAlpha,
                 float duration, LuaFunctionRef luafunc) {
                number.SetNumberAhpla(delayTime, fromAlpha, toAlpha, duration, luafunc);
              })
      .Method("SetColor", [](XArtNumber&, float /*nowAlpha*/) {})  // what a fade shows is its own
      .Method("SetTargetColor", &XArtNumber::SetTargetColor)
      .Field("IsTweening", &XArtNumber::IsTweening);
}
}  // namespace

void ui::RegisterTweens(TypeRegistry& types) {
  types.Add<TweenAbsolutePosition, VectorTween>("TweenAbsolutePosition");
  types.Add<TweenPosition3D, VectorTween>("TweenPosition3D");
  types.Add<TweenButtonEnlarge, Component>("TweenButtonEnlarge").Saved("button", &TweenButtonEnlarge::button);

  RegisterPosition(types);
  RegisterScale(types);
  AddTween<VUzidObjectTweenRotation, LuaFunctionRef>(types, "VUzidObjectTweenRotation", "Rotation");
  AddTween<VUzidObjectTweenSizeDelta>(types, "VUzidObjectTweenSizeDelta", "Size");
  AddTween<XCanvasGroupTweenAlpha>(types, "XCanvasGroupTweenAlpha", "Alpha")
      .Method("ResetAlpha", &XCanvasGroupTweenAlpha::Reset)
      .Method("SetColor", &XCanvasGroupTweenAlpha::SetValue);
  AddTween<XImageTweenAlpha>(types, "XImageTweenAlpha", "Alpha")
      .Method("SetFromToAlphaByDelay",
              [](XImageTweenAlpha& tween, float delayTime, float from, float to, float duration) {
                tween.SetDelay(delayTime);
                tween.Start(from, to, duration, WrapMode::Once);
              })
      .Method("ResetAlpha", &XImageTweenAlpha::Reset)
      .Method("SetColor", &XImageTweenAlpha::SetValue);
  RegisterColor(types);
  RegisterArtNumber(types);
}
