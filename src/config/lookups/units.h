#pragma once

// The tables count in centimetres and milliseconds, the game in metres and seconds. Divide by these: 1500
// times a thousandth is not 1.5 in a `float`.
namespace config {
inline constexpr float CmPerMetre = 100;
inline constexpr float MsPerSecond = 1000;
}  // namespace config
