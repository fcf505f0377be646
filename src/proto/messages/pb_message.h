#pragma once

#include <string>

#include "proto/codec/record.h"

// In place of `PROTO_RECORD`, for what servers send. Such a message keeps the fields that it doesn't know in
// its `extensionObject`, headers and all, and writes them again behind the known ones. It is no base class,
// so that a message can be made by the names of its fields: `PbBuff{.buff_id = 7}`. Whoever needs it, or an
// element of its lists, after the call keeps a copy.
//
// Fields keep the units of the wire: places and distances in centimetres, with y as the height; facings as
// Euler angles in steps of 2 degrees; times in milliseconds.
#define PROTO_MESSAGE(Message)                                          \
  PROTO_RECORD(Message);                                                \
  std::string* GetExtensionObject(bool createIfMissing) {               \
    if (createIfMissing && !extensionObject) extensionObject.emplace(); \
    return extensionObject ? &*extensionObject : nullptr;               \
  }                                                                     \
  proto::NullableBytes extensionObject {}
