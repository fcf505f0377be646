#include "resource/reskin/vest_setting.h"

#include <algorithm>

#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/data/json.h"

using namespace platform;
using foundation::ParseNumber;

namespace {
struct Members : foundation::Names<Members> {
  const std::string COLOR_MAIN = Text(120), COLOR_SHADER = Text(121), ACTOR_SCALE = Text(122);
  const std::string POST_EFFECT = Text(123), SINGLE_SPRITE = Text(673);
  // Of the colour filter.
  const std::string time = Text(125), dotSize = Text(126), color = Text(127), hue = Text(128);
  const std::string saturation = Text(129), value = Text(130);
};

constexpr size_t ColorDigits = 8;

Color ReadColor(const std::string& text) {
  Color color;
  if (text.size() < ColorDigits || !Color::Parse("#" + text.substr(0, ColorDigits), color))
    throw Error("{:?} is no colour", text);
  return color;
}

IOSVestShaderData ReadShaderData(const std::string& text) {
  return {.color = ReadColor(text), .poly = text.size() > ColorDigits && text[ColorDigits] == '1'};
}

Vector3 ReadScale(const std::string& text) {
  const std::vector<std::string_view> parts = foundation::Split(text, ',');
  if (parts.size() != 3) throw Error("{:?} are not three numbers", text);
  return {ParseNumber<float>(parts[0]), ParseNumber<float>(parts[1]), ParseNumber<float>(parts[2])};
}

std::string ReadText(const std::string& text) { return text; }

// What `read` makes of the value. An error names the member, too.
template <class Read> auto ReadAt(std::string_view name, const Value& value, const Read& read) try {
  return read(value);
} catch (const Error& error) {
  throw Error("{}: {}", name, error.what());
}

template <class T>
T ReadMember(const Map& members, const std::string& name, T (*read)(const std::string& text)) {
  const Value* member = members.Find(name);
  if (!member) throw Error("{}: it is missing", name);
  return ReadAt(name, *member, [&](const Value& value) { return read(value.As<std::string>()); });
}

template <class T>
OrderedMap<std::string, T> ReadEach(const Value& members, T (*read)(const std::string& text)) {
  const auto map = members.As<Map>();
  OrderedMap<std::string, T> all;
  for (const auto& [name, value] : map) all.Set(name, ReadMember(map, name, read));
  return all;
}

float ReadFloat(const std::string& text) { return ParseNumber<float>(text); }
int32_t ReadInteger(const std::string& text) { return ParseNumber<int32_t>(text); }

VestPostEffectSetting ReadPostEffect(const Value& value) {
  const Members& names = Members::Instance();
  const auto members = value.As<Map>();
  return {.time = ReadMember(members, names.time, ReadFloat),
          .dotSize = ReadMember(members, names.dotSize, ReadFloat),
          .color = ReadMember(members, names.color, ReadColor),
          .hue = ReadMember(members, names.hue, ReadInteger),
          .saturation = ReadMember(members, names.saturation, ReadFloat),
          .value = ReadMember(members, names.value, ReadFloat)};
}
}  // namespace

VestSetting VestSetting::Read(std::string_view json) {
  const auto members = ParseJson(json).As<Map>();
  const Members& names = Members::Instance();
  VestSetting setting;
  const auto take = [&](const std::string& name, auto& target, const auto& read) {
    if (const Value* value = members.Find(name)) target = ReadAt(name, *value, read);
  };
  take(names.COLOR_MAIN, setting.colorMain,
       [](const Value& value) { return ReadColor(value.As<std::string>()); });
  take(names.COLOR_SHADER, setting.colorShader,
       [](const Value& value) { return ReadEach(value, ReadShaderData); });
  take(names.ACTOR_SCALE, setting.actorScale, [](const Value& value) { return ReadEach(value, ReadScale); });
  take(names.POST_EFFECT, setting.postEffect, ReadPostEffect);
  take(names.SINGLE_SPRITE, setting.singleSprite,
       [](const Value& value) { return ReadEach(value, ReadText); });
  return setting;
}
