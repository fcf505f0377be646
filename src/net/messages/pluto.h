#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "net/codec/message_reader.h"
#include "net/codec/message_writer.h"
#include "net/definitions/entity_def.h"
#include "platform/core/hook.h"

// The base of every message class. A message from the servers is decoded into the one object of its class and
// handled at once, so that object's fields are those of the latest. Main thread only.
class Pluto {
 public:
  virtual ~Pluto() = default;
  Pluto(const Pluto&) = delete;
  Pluto& operator=(const Pluto&) = delete;

  // Unscrambles the body in place and reads it. The result is to be handled before the next one is decoded.
  // Raises for a body that is too short, or that its class refuses.
  static Pluto& Decode(std::span<char> body);

  // Gives a message that is built the form in which it is sent: all behind its id is scrambled. `body` may be
  // a text that is used again and again.
  static void EndPluto(const net::MessageWriter& message, std::string& body);
  static std::string EndPluto(const net::MessageWriter& message);

  virtual void DoDecode(net::MessageReader& reader) = 0;
  virtual void HandleData() = 0;

  // The type of the entity that the client is attached to. Null until then.
  static std::shared_ptr<EntityDef>& CurrentEntity();
  // The type of a live entity, or null. The registry of entities sets it.
  static inline platform::Hook<std::shared_ptr<EntityDef>(uint32_t id)> GetEntity{
      "Pluto.GetEntity", platform::WhenUnset::StaySilent};

 protected:
  Pluto() = default;
};
