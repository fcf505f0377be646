#pragma once

#include <cstdint>
#include <string>

#include "platform/data/value.h"

namespace standin {
struct EntityType;
struct Frame;

// What has arrived from a client.
struct ClientMessage {
  // "count_req(7)"
  std::string ToString() const;

  int connection = 0;  // from 1, in the order in which they came to either server
  uint16_t id = 0;
  uint16_t serial = 0;            // of a call, from 0 on each connection
  uint32_t number = 0;            // from 1 since the entry, on all connections; 0 for what isn't numbered
  std::string name = {};          // of the call; or "check", "login", "entry", "relogin", "move"
  platform::List arguments = {};  // in the order in which they travel
  std::string bytes = {};         // the whole frame, as it came
};

// Calls are those of the attached type. Raises `ProtocolError` for what no client sends.
ClientMessage Decode(const Frame& frame, const EntityType* attached);
}  // namespace standin
