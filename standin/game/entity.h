#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>

#include "platform/data/value.h"
#include "standin/game/bytes.h"
#include "standin/game/definitions.h"

namespace standin {
// Place and rotation, as they travel: in hundredths of a metre, and in steps of 2 degrees.
struct Pose {
  // Scripts name the parts: x, y and z in metres, rx, ry and rz in degrees.
  using Parts = std::map<std::string, double>;

  // Parts that are not named stay.
  void Change(const Parts& parts);
  // From the numbers of a client's message: the three angles, if they are there, and the three coordinates.
  void Take(std::span<const platform::Value> numbers);
  platform::Map ToMap() const;
  void Write(ByteWriter& out) const;

  std::array<uint8_t, 3> angles{};
  std::array<int32_t, 3> position{};
};

// An entity as its clients know it.
class Entity {
 public:
  using Values = std::map<std::string, platform::Value>;

  Entity(uint32_t id, const EntityType& type) : id(id), type(&type) {}

  // Gives those attributes as they travel. An unknown name or an unfit value raises, and changes nothing.
  std::string Set(const Values& values);
  // All attributes that have been set.
  std::string PackAttributes() const;

  uint32_t id;
  const EntityType* type;
  Pose pose;

 private:
  std::map<uint16_t, std::string> attributes;  // packed, by their ids
};
}  // namespace standin
