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

template <class...> struct Takes {};

// The starts that all tweens have, under names that end in `what`: with what a script gives for a value, and
// for the completion function, if there may be one.
template <class T, class... Part, class... Function>
Rows<T> AddStarts(Rows<T> rows, std::string what, Takes<Part...>, Takes<Function...>) {
  return rows
      .Method("SetFromTo" + what,
              [](T& tween, Part... from, Part... to, float duration, WrapMode wrapMode, Function... luafunc) {
                tween.Start({from...}, {to...}, duration, wrapMode, luafunc...);
              })
      .Method("SetFromTo" + what + "Once",
              [](T& tween, Part... from, Part... to, float duration, Function... luafunc) {
                tween.Start({from...}, {to...}, duration, WrapMode::Once, luafunc...);
              })
      .Method("SetTo" + what,
              [](T& tween, Part... to, float duration, WrapMode wrapMode, Function... luafunc) {
                tween.Start(tween.GetValue(), {to...}, duration, wrapMode, luafunc...);
              })
      .Method("SetTo" + what + "Once", [](T& tween, Part... to, float duration, Function... luafunc) {
        tween.Start(tween.GetValue(), {to...}, duration, WrapMode::Once, luafunc...);
      });
}

template <class T, class... Function>
Rows<T> AddTween(TypeRegistry& types, std::string_view name, std::string_view what) {
  Rows<T> rows = types.Add<T, Component>(name);
  rows.Property("IsTweening", &T::IsTweening, &T::SetTweening);
  return AddStarts(rows, std::string(what), Takes<typename T::Value>(), Takes<Function...>());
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
                const Transform& parent = tween.GetOwner().GetParent()->GetTransform();
                OnceOutQuad(tween, parent.PointToLocal(toPosWorld), duration, luafunc);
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
  const Rows<Tween> rows = types.Add<Tween, Component>("XImageTweenColor");
  AddStarts(rows, "Color", Takes<Color>(), Takes<>());
  AddStarts(rows, "Color", Takes<float, float, float, float>(), Takes<>())
      .Property("IsTweening", &Tween::IsTweening)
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
      .Method("SetColor", [](XArtNumber&, float /*nowAlpha*/) {})  // each fade sets its own alpha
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
