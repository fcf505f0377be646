#include "hud/numbers/float_curves.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace {
using hud::FloatStep;

constexpr int HitSteps = 21;
constexpr int CriticalSteps = 26;

// Rests, rises while it fades, and shrinks to nothing.
constexpr FloatStep HealCurve[HitSteps] = {
    {0, 0, 0.5f, 1},        {0, 0, 0.7f, 1},        {0, 0, 0.8f, 1},        {0, 0, 1, 1},
    {0, 0, 1, 1},           {0, 0.2f, 1, 1},        {0, 0.4f, 1, 1},        {0, 0.6f, 1, 1},
    {0, 0.8f, 1, 1},        {0, 0.9f, 1, 1},        {0, 1, 0.9f, 1},        {0, 1.1f, 0.8f, 0.9f},
    {0, 1.11f, 0.7f, 0.9f}, {0, 1.12f, 0.7f, 0.8f}, {0, 1.13f, 0.6f, 0.7f}, {0, 1.14f, 0.5f, 0.6f},
    {0, 1.15f, 0.4f, 0.5f}, {0, 1.16f, 0.3f, 0.4f}, {0, 1.17f, 0.2f, 0.3f}, {0, 1.18f, 0.1f, 0.1f},
    {0, 1.19f, 0, 0},
};

constexpr float HitAlpha[] = {0.5f, 1,    1,    1,    1,    1,    1,    1,    1,    1,
                              0.9f, 0.9f, 0.9f, 0.7f, 0.6f, 0.5f, 0.4f, 0.3f, 0.2f, 0.1f};
constexpr float HitScale[] = {3, 3.4f, 3, 2.2f, 1.4f, 1, 1.2f, 1.4f, 1};
constexpr float CriticalScale[] = {5, 7, 5, 3, 1, 1.8f, 1, 1.3f, 1};
constexpr float PlayerHitScale[] = {0.7f};
constexpr float PlayerCriticalScale[] = {1};

// The last value holds for all later steps.
constexpr float At(std::span<const float> values, size_t step) {
  return values[std::min(step, values.size() - 1)];
}

struct Place {
  float side, rise;
};

constexpr Place FlyInArc(float step) {
  const float fromTop = (step - 10) / 10;
  return {0.2f * step, 1 - fromTop * fromTop};
}
constexpr Place JumpAndSink(float step) { return {0.1f * step, 1 - 0.08f * step}; }

template <size_t Steps> constexpr auto MakeCurve(Place (*path)(float step), std::span<const float> scales) {
  constexpr size_t LastMove = 24;
  std::array<FloatStep, Steps> curve{};
  for (size_t i = 0; i < Steps; ++i) {
    const auto [side, rise] = path(static_cast<float>(std::min(i, LastMove)));
    curve[i] = {side, rise, At(HitAlpha, i), At(scales, i)};
  }
  return curve;
}

constexpr auto HitCurve = MakeCurve<HitSteps>(FlyInArc, HitScale);
constexpr auto CriticalCurve = MakeCurve<CriticalSteps>(FlyInArc, CriticalScale);
constexpr auto PlayerHitCurve = MakeCurve<HitSteps>(JumpAndSink, PlayerHitScale);
constexpr auto PlayerCriticalCurve = MakeCurve<CriticalSteps>(JumpAndSink, PlayerCriticalScale);

std::span<const FloatStep> GetCurve(hud::FloatMode mode, bool isPlayer) {
  switch (mode) {
    case hud::FloatMode::Heal: return HealCurve;
    case hud::FloatMode::Critical: return isPlayer ? PlayerCriticalCurve : CriticalCurve;
    default: return isPlayer ? PlayerHitCurve : HitCurve;
  }
}
}  // namespace

hud::FloatPath hud::GetFloatPath(FloatMode mode, bool isLeft, bool isPlayer) {
  return {GetCurve(mode, isPlayer), isLeft || isPlayer};
}
