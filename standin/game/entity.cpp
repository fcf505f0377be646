/*
 * Turns poses and attribute values into the bytes that travel to clients. A pose holds its numbers
 * in packed form: `Change` packs metres and degrees as it stores them, `Take` stores numbers that
 * a client has packed already, and `ToMap` turns them back for scripts. An entity packs a value as
 * soon as it is set and keeps the bytes, so sending all attributes later only joins what is there.
 */
#include "standin/game/entity.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace standin {
namespace {
// A name's place here is its index in `Pose::angles`, and likewise for `position` below, so the
// order must stay that of the arrays.
constexpr std::string_view AngleNames[] = {"rx", "ry", "rz"};
constexpr std::string_view PositionNames[] = {"x", "y", "z"};
constexpr double AngleStep = 2;  // degrees
constexpr double FullTurn = 360;
constexpr double UnitsPerMetre = 100;

template <class Names> std::optional<size_t> PlaceOf(std::string_view name, const Names& names) {
  const auto found = std::ranges::find(names, name);
  return found == std::end(names) ? std::nullopt : std::optional<size_t>(found - std::begin(names));
}

// The floor brings negative angles into one turn as well: -90 becomes 270 and then step 135.
// Rounding can reach a full turn, and the remainder makes that 0: 359.5 is 179.75 steps, rounds to
// 180 and ends as 0.
uint8_t PackAngle(double degrees) {
  const double turned = degrees - FullTurn * std::floor(degrees / FullTurn);
  return static_cast<uint8_t>(std::lround(turned / AngleStep) % std::lround(FullTurn / AngleStep));
}

int32_t PackCoordinate(double metres) {
  const auto units = platform::ConvertNumber<int32_t>(metres * UnitsPerMetre);
  if (!units) throw platform::Error("{} m is too far away", metres);
  return *units;
}

// The map gives ascending ids. Neither a count nor a length is written, so a reader must know each
// attribute's type to find the next id.
std::string Pack(const std::map<uint16_t, std::string>& attributes) {
  ByteWriter out;
  for (const auto& [id, value] : attributes) out.Number(id, 2).Bytes(value);
  return std::move(out.bytes);
}
}  // namespace

void Pose::Change(const Parts& parts) {
  for (const auto& [name, number] : parts) {
    if (const auto angle = PlaceOf(name, AngleNames)) {
      angles[*angle] = PackAngle(number);
    } else if (const auto axis = PlaceOf(name, PositionNames)) {
      position[*axis] = PackCoordinate(number);
    } else {
      throw platform::Error("a pose has x, y, z, rx, ry and rz, but no {}", name);
    }
  }
}

// Needs three numbers or six. Three are the coordinates, and the angles stay as they were; of six,
// the first three are the angles.
void Pose::Take(std::span<const platform::Value> numbers) {
  const std::span coordinates = numbers.last(position.size());
  if (numbers.size() > coordinates.size())
    std::ranges::transform(numbers.first(angles.size()), angles.begin(), &platform::Value::As<uint8_t>);
  std::ranges::transform(coordinates, position.begin(), &platform::Value::As<int32_t>);
}

platform::Map Pose::ToMap() const {
  platform::Map map;
  for (size_t axis = 0; axis < position.size(); ++axis) {
    map.Set(PositionNames[axis], position[axis] / UnitsPerMetre);
    map.Set(AngleNames[axis], angles[axis] * AngleStep);
  }
  return map;
}

void Pose::Write(ByteWriter& out) const {
  for (const uint8_t angle : angles) out.Number(angle, 1);
  // The cast keeps the bits of a negative coordinate: -1 travels as 4294967295.
  for (const int32_t coordinate : position) out.Number(static_cast<uint32_t>(coordinate), 4);
}

std::string Entity::Set(const Values& values) {
  std::map<uint16_t, std::string> changed;
  for (const auto& [name, value] : values) {
    const Attribute& attribute = type->GetAttribute(name);
    ByteWriter packed;
    attribute.type->Write(value, packed);
    changed[attribute.id] = std::move(packed.bytes);
  }
  // Raising is over by now, since names and values were tried in the loop above. Attributes that
  // weren't named keep their bytes, and the result holds just those that were.
  for (const auto& [id, value] : changed) attributes[id] = value;
  return Pack(changed);
}

std::string Entity::PackAttributes() const { return Pack(attributes); }
}  // namespace standin
