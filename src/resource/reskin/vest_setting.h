#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"
#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "resource/reskin/ios_vest_setting.h"

// The colour filter over the whole picture.
struct VestPostEffectSetting {
  float time = 0;
  float dotSize = 0;
  platform::Color color;
  int32_t hue = 0;
  float saturation = 0;
  float value = 0;
};

// How a reskinned build differs, as its cfg tells. What is missing stays as it is.
struct VestSetting {
  // The text is a JSON object, whose values are texts or objects of texts. A colour is eight hexadecimal
  // digits. Raises for a fault, with the name of the member.
  static VestSetting Read(std::string_view json);

  std::optional<platform::Color> colorMain;
  platform::OrderedMap<std::string, IOSVestShaderData> colorShader;  // a ninth digit of 1 makes it plain
  platform::OrderedMap<std::string, platform::Vector3> actorScale;   // by type of entity
  std::optional<VestPostEffectSetting> postEffect;
  std::optional<platform::OrderedMap<std::string, std::string>> singleSprite;
};
