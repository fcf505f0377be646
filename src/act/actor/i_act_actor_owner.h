#pragma once

#include <cstdint>

// Whom a character in the world belongs to.
class IACTActorOwner {
 public:
  virtual ~IACTActorOwner() = default;
  virtual uint32_t GetActorOwnerID() const = 0;
  virtual bool IsPlayer() const = 0;
};
