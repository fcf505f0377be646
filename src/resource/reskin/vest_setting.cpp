#include "resource/reskin/vest_setting.h"

#include <concepts>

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

float ReadFloat(const std::string& text) { return ParseNumber<float>(text); }
int32_t ReadInteger(const std::string& text) { return ParseNumber<int32_t>(text); }
std::string ReadPath(const std::string& text) { return text; }

// What `read` makes of the member. An error names it.
template <class Read> auto ReadMember(std::string_view name, const Value& member, const Read& read) try {
  if constexpr (std::invocable<Read, std::string>)
    return read(member.As<std::string>());
  else
    return read(member.As<Map>());
} catch (const Error& error) {
  throw Error("{}: {}", name, error.what());
}

// Reads an object whose members are all alike.
template <class T> auto EachBy(T (*read)(const std::string& text)) {
  return [read](const Map& members) {
    OrderedMap<std::string, T> all;
    for (const auto& [name, member] : members) all.Set(name, ReadMember(name, member, read));
    return all;
  };
}

VestPostEffectSetting ReadPostEffect(const Map& members) {
  const auto get = [&](const std::string& name, const auto& read) {
    const Value* member = members.Find(name);
    if (!member) throw Error("{} is missing", name);
    return ReadMember(name, *member, read);
  };
  const Members& names = Members::Instance();
  return {.time = get(names.time, ReadFloat),
          .dotSize = get(names.dotSize, ReadFloat),
          .color = get(names.color, ReadColor),
          .hue = get(names.hue, ReadInteger),
          .saturation = get(names.saturation, ReadFloat),
          .value = get(names.value, ReadFloat)};
}
}  // namespace

VestSetting VestSetting::Read(std::string_view json) {
  const auto members = ParseJson(json).As<Map>();
  const Members& names = Members::Instance();
  VestSetting setting;
  const auto take = [&](const std::string& name, auto& target, const auto& read) {
    if (const Value* member = members.Find(name)) target = ReadMember(name, *member, read);
  };
  take(names.COLOR_MAIN, setting.colorMain, ReadColor);
  take(names.COLOR_SHADER, setting.colorShader, EachBy(ReadShaderData));
  take(names.ACTOR_SCALE, setting.actorScale, EachBy(ReadScale));
  take(names.POST_EFFECT, setting.postEffect, ReadPostEffect);
  take(names.SINGLE_SPRITE, setting.singleSprite, EachBy(ReadPath));
  return setting;
}
