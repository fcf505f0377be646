/*
 * Turns the JSON text of the cfg into a VestSetting. Small readers each turn one value into a
 * colour, a number, a scale or a shader's data, and ReadEach and ReadPostEffect build whole
 * objects out of them. Faults travel up as errors, and each level that they pass puts its member's
 * name in front.
 */
#include "resource/reskin/vest_setting.h"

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

std::string ReadText(const Value& member) { return member.As<std::string>(); }

// Numbers stand in the JSON as texts, so the member is read as a text first and parsed after that.
template <class T> T ReadNumber(const Value& member) { return ParseNumber<T>(ReadText(member)); }

Color ReadColor(const Value& member) {
  const std::string text = ReadText(member);
  Color color;
  // Only the first eight digits count, and the sign that Parse wants is put before them:
  // "FF8000401" is read as "#FF800040". A shorter text is refused before anything is parsed.
  if (text.size() < ColorDigits || !Color::Parse("#" + text.substr(0, ColorDigits), color))
    throw Error("{:?} is no colour", text);
  return color;
}

IOSVestShaderData ReadShaderData(const Value& member) {
  const std::string text = ReadText(member);
  // ReadColor has raised for fewer than eight digits by the time the ninth is looked at.
  // "FF8000401" gives poly, while "FF800040" and "FF8000400" don't.
  return {.color = ReadColor(member), .poly = text.size() > ColorDigits && text[ColorDigits] == '1'};
}

Vector3 ReadScale(const Value& member) {
  const std::string text = ReadText(member);
  const std::vector<std::string_view> parts = foundation::Split(text, ',');
  // "1,1.5,1" gives the three axes in order. A single number isn't spread over them but refused.
  if (parts.size() != 3) throw Error("{:?} are not three numbers", text);
  return {ParseNumber<float>(parts[0]), ParseNumber<float>(parts[1]), ParseNumber<float>(parts[2])};
}

// An error names the member.
template <class T> T ReadMember(std::string_view name, const Value& member, T (*read)(const Value&)) try {
  return read(member);
} catch (const Error& error) {
  // Nested calls build up a path: a bad scale of "Boss" is reported with the name of the scale
  // member, then "Boss", then the fault itself.
  throw Error("{}: {}", name, error.what());
}

// An object whose members are all alike.
template <class T, T (*read)(const Value&)> OrderedMap<std::string, T> ReadEach(const Value& object) {
  OrderedMap<std::string, T> all;
  // One bad member ends the whole reading, as the error isn't caught here.
  for (const auto& [name, member] : object.As<Map>()) all.Set(name, ReadMember(name, member, read));
  return all;
}

VestPostEffectSetting ReadPostEffect(const Value& object) {
  const auto members = object.As<Map>();
  const auto get = [&](const std::string& name, auto read) {
    const Value* member = members.Find(name);
    // Unlike the members of the outer object, each value of the filter must be there; half a
    // filter is a fault.
    if (!member) throw Error("{} is missing", name);
    return ReadMember(name, *member, read);
  };
  const Members& names = Members::Instance();
  return {.time = get(names.time, ReadNumber<float>),
          .dotSize = get(names.dotSize, ReadNumber<float>),
          .color = get(names.color, ReadColor),
          .hue = get(names.hue, ReadNumber<int32_t>),
          .saturation = get(names.saturation, ReadNumber<float>),
          .value = get(names.value, ReadNumber<float>)};
}
}  // namespace

VestSetting VestSetting::Read(std::string_view json) {
  const auto members = ParseJson(json).As<Map>();
  const Members& names = Members::Instance();
  VestSetting setting;
  const auto take = [&](const std::string& name, auto& target, auto read) {
    // A missing member leaves its target as VestSetting made it, an empty optional or an empty
    // map. One that is there but faulty raises.
    if (const Value* member = members.Find(name)) target = ReadMember(name, *member, read);
  };
  take(names.COLOR_MAIN, setting.colorMain, ReadColor);
  take(names.COLOR_SHADER, setting.colorShader, ReadEach<IOSVestShaderData, ReadShaderData>);
  take(names.ACTOR_SCALE, setting.actorScale, ReadEach<Vector3, ReadScale>);
  take(names.POST_EFFECT, setting.postEffect, ReadPostEffect);
  take(names.SINGLE_SPRITE, setting.singleSprite, ReadEach<std::string, ReadText>);
  return setting;
}
