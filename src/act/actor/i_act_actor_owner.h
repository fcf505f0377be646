#pragma once

#include <cstdint>

// The owner of a character in the world.
class IACTActorOwner {
 public:
  virtual ~IACTActorOwner() = default;
  virtual uint32_t GetActorOwnerID() const = 0;
  virtual bool IsPlayer() const = 0;
};
