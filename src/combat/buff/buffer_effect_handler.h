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

// Runs the commands by which buffs change their creature, each by its name. A server's buff has only some of
// them: what it does to hit points, say, the server tells. A name that is none is passed over.
class BufferEffectHandler {
 public:
  static BufferEffectHandler& GetInstance();
  BufferEffectHandler();

  // One after the other, as long as the creature stays in the world. One whose arguments are malformed
  // raises, with its text.
  void ExecEffects(EntityCreature& creature, bool isClientBuff,
                   std::span<const BufferEffectData> effects) const;

 private:
  const BuffEffect* Find(std::string_view name, bool isClientBuff) const;

  std::map<std::string, const BuffEffect*, std::less<>> effects;
};
