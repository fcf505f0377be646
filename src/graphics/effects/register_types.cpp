/*
 * Makes the effect components known to the type registry, and the looks to `Looks`, under fixed
 * names. `RegisterEffectTypes` ties those names to members and methods; the helper templates add
 * the rows that related classes share, and most of them return the rows so that the caller can
 * append what belongs to one class alone. The names are plain strings, apart from the C++ ones, so
 * renaming a member does not change what it is registered as.
 */
#include "graphics/effects/register_types.h"

#include "graphics/effects/character_look.h"
#include "graphics/effects/effect_looks.h"
#include "graphics/effects/flow_flash_effect.h"
#include "graphics/effects/ground_look.h"
#include "graphics/effects/ground_marks.h"
#include "graphics/effects/material_tween.h"
#include "graphics/effects/render_texture_material_helper.h"
#include "graphics/effects/twinkle_rim.h"
#include "graphics/effects/uv_anim.h"
#include "platform/script/binding.h"

namespace graphics {
namespace {
using namespace platform;

// Holds the rows that all three tweens share. Loop, delay and duration are left out, because
// `TweenParticleAttr` takes them from its particles in `Prepare`, which would overwrite saved
// ones.
template <class Tween> Rows<Tween> AddTween(TypeRegistry& types, std::string_view name) {
  return types.Add<Tween, Component>(name)
      .Saved("FadeInBegin", &Tween::FadeInBegin)
      .Saved("FadeInEnd", &Tween::FadeInEnd)
      .Saved("FadeOutBegin", &Tween::FadeOutBegin)
      .Saved("FadeOutEnd", &Tween::FadeOutEnd)
      .Saved("FadeInBeginValue", &Tween::FadeInBeginValue)
      .Saved("FadeInEndValue", &Tween::FadeInEndValue)
      .Saved("FadeOutBeginValue", &Tween::FadeOutBeginValue)
      .Saved("FadeOutEndValue", &Tween::FadeOutEndValue)
      .Saved("TargetProp", &Tween::TargetProp)
      .Method("Init", &Tween::Init);
}

// For tweens whose `Prepare` leaves the times alone, so that saved ones count.
template <class Tween> void AddTimedTween(TypeRegistry& types, std::string_view name) {
  AddTween<Tween>(types, name)
      .Saved("IsLoop", &Tween::IsLoop)
      .Saved("StartDelay", &Tween::StartDelay)
      .Saved("Duration", &Tween::Duration)
      .Saved("m_renderer", &Tween::m_renderer);
}

// `&Mark::duration` and its like reach the public fields inherited from `GrowingMark`, which gets
// no entry of its own here.
template <class Mark> Rows<Mark> AddMark(TypeRegistry& types, std::string_view name) {
  return types.Add<Mark, Component>(name)
      .Saved("hasAnimation", &Mark::hasAnimation)
      .Saved("animCurv", &Mark::animCurv)
      .Saved("duration", &Mark::duration);
}

// Compiles only for classes that have the three fields of `ScaledMark`.
template <class Mark> Rows<Mark> AddScaledMark(TypeRegistry& types, std::string_view name) {
  return AddMark<Mark>(types, name)
      .Saved("thickness", &Mark::thickness)
      .Saved("internalAlpha", &Mark::internalAlpha)
      .Saved("baseColor", &Mark::baseColor);
}

// `width`, `endWidth` and the `minAngle` of `SpotGradientViaRadius` have no effect on their marks;
// their rows are here because content may name them.
void AddMarks(TypeRegistry& types) {
  AddScaledMark<CircleGradientViaScale>(types, "CircleGradientViaScale")
      .Saved("maxScale", &CircleGradientViaScale::maxScale)
      .Saved("minScale", &CircleGradientViaScale::minScale);
  AddScaledMark<EdgeGradientViaScaleX>(types, "EdgeGradientViaScaleX")
      .Saved("maxScaleX", &EdgeGradientViaScaleX::maxScaleX)
      .Saved("minScaleX", &EdgeGradientViaScaleX::minScaleX)
      .Saved("width", &EdgeGradientViaScaleX::width);
  AddScaledMark<SpotGradientViaRadius>(types, "SpotGradientViaRadius")
      .Saved("maxAngle", &SpotGradientViaRadius::maxAngle)
      .Saved("minAngle", &SpotGradientViaRadius::minAngle)
      .Saved("maxRadius", &SpotGradientViaRadius::maxRadius)
      .Saved("minRadius", &SpotGradientViaRadius::minRadius);
  // This one derives from `GrowingMark` directly and has no thickness, alpha or base colour, hence
  // `AddMark` and not `AddScaledMark`.
  AddMark<SpotGradientViaParams>(types, "SpotGradientViaParams")
      .Saved("MaxEdgeWidth", &SpotGradientViaParams::MaxEdgeWidth)
      .Saved("maxAngle", &SpotGradientViaParams::maxAngle)
      .Saved("minAngle", &SpotGradientViaParams::minAngle)
      .Saved("endWidth", &SpotGradientViaParams::endWidth);
}
}  // namespace

void RegisterEffectTypes(TypeRegistry& types) {
  types.Add<FlowFlash>("FlowFlash")
      .Field("FlowTex", &FlowFlash::FlowTex)
      .Field("FlowColor", &FlowFlash::FlowColor)
      .Field("FlowSpeed", &FlowFlash::FlowSpeed)
      .Field("FlashCubeTex", &FlowFlash::FlashCubeTex)
      .Field("FlashColor", &FlowFlash::FlashColor)
      .Field("FlashStrength", &FlowFlash::FlashStrength)
      .Field("RoundTime", &FlowFlash::RoundTime)
      .Field("UseLayer2", &FlowFlash::UseLayer2)
      .Field("FlashColor2", &FlowFlash::FlashColor2)
      .Field("FlashStrength2", &FlowFlash::FlashStrength2)
      .Field("CycleTime", &FlowFlash::CycleTime)
      .Field("StartTime2", &FlowFlash::StartTime2)
      .Field("RoundTime2", &FlowFlash::RoundTime2);
  // Both rows go through a getter and a setter: setting `flash` runs `Show`, and setting
  // `EnableEffect` runs the method of that name, so neither is a bare write to a member.
  types.Add<FlowFlashEffect, Component>("FlowFlashEffect")
      .Saved("flash", &FlowFlashEffect::GetFlash, &FlowFlashEffect::Show)
      .Saved("EnableEffect", &FlowFlashEffect::IsEffectOn, &FlowFlashEffect::EnableEffect);
  // It has no rows, since its picture is fetched anew at each enabling and it has no public
  // fields.
  types.Add<RenderTextureMaterialHelper, Component>("RenderTextureMaterialHelper");
  AddTimedTween<TweenMaterialAttr>(types, "TweenMaterialAttr");
  AddTimedTween<TweenMaterialColor>(types, "TweenMaterialColor");
  // The same member that `AddTimedTween` registers as `m_renderer` goes by another name here.
  AddTween<TweenParticleAttr>(types, "TweenParticleAttr")
      .Saved("particleSysRenderer", &TweenParticleAttr::m_renderer);
  // A saved `_Angle` decides where in the pulse it starts; 0 is halfway between the two strengths.
  types.Add<TwinkleRim, Component>("TwinkleRim")
      .Saved("_MinStreng", &TwinkleRim::_MinStreng)
      .Saved("_MaxStreng", &TwinkleRim::_MaxStreng)
      .Saved("_Frequency", &TwinkleRim::_Frequency)
      .Saved("_Angle", &TwinkleRim::_Angle)
      .Method("SetRimColor", &TwinkleRim::SetRimColor)
      .Method("ResetRim", &TwinkleRim::ResetRim);
  // A saved `dir` is the offset from which the scrolling goes on, as `OnFrame` adds to it.
  types.Add<UVAnim, Component>("UVAnim")
      .Saved("Direction", &UVAnim::Direction)
      .Saved("speed", &UVAnim::speed)
      .Saved("dir", &UVAnim::dir);
  AddMarks(types);
}

// The names need not match the functions: `CharacterLook` is added as "Character", and a look has
// to be asked for by the string.
void AddEffectLooks() {
  Looks::Add("Character", CharacterLook);
  Looks::Add("FadingGlow", FadingGlow);
  Looks::Add("Tinted", Tinted);
  Looks::Add("Volume", Volume);
  Looks::Add("BentScene", BentScene);
  Looks::Add("Afterimage", Afterimage);
  Looks::Add("GroundCircle", GroundCircle);
  Looks::Add("GroundRectangle", GroundRectangle);
  Looks::Add("GroundSector", GroundSector);
  Looks::Add("GroundOpeningSector", GroundOpeningSector);
  Looks::Add("SoftSpot", SoftSpot);
}
}  // namespace graphics
