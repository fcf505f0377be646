#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>

#include "combat/data/combat_data_tools.h"

class EntityCreature;
struct BuffEffect;

// Runs the commands by which buffs change their creature, each by its name. Unknown names are passed over,
// and in a buff of the server so is what the server tells anyway, such as a change of hit points.
class BufferEffectHandler {
 public:
  static BufferEffectHandler& GetInstance();
  BufferEffectHandler();

  // Runs them in order, as long as the creature stays in the world. Malformed arguments raise, with the text
  // of their command.
  void ExecEffects(EntityCreature& creature, bool isClientBuff,
                   std::span<const BufferEffectData> effects) const;

 private:
  const BuffEffect* Find(std::string_view name, bool isClientBuff) const;

  std::map<std::string, const BuffEffect*, std::less<>> effects;
};
