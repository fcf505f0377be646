#pragma once

#include <cstdint>
#include <string_view>

#include "net/codec/message_reader.h"
#include "net/codec/message_writer.h"
#include "platform/data/value.h"

// The codes of the wire types. Types without a codec are known by name only.
enum class VType : int32_t {
  V_TYPE_ERR = -1,
  V_LUATABLE = 1,
  V_STR = 2,
  V_INT8 = 3,
  V_UINT8 = 4,
  V_INT16 = 5,
  V_UINT16 = 6,
  V_INT32 = 7,
  V_UINT32 = 8,
  V_INT64 = 9,
  V_UINT64 = 10,
  V_FLOAT32 = 11,
  V_FLOAT64 = 12,
  V_ENTITYMB = 13,
  V_ENTITY = 14,
  V_CLSMETHOD = 15,
  V_BLOB = 16,
  V_BOOLEAN = 17,
  V_INT64_UD = 18,
  V_REDIS_HASH = 22,
  V_LUA_OBJECT = 23,
  V_ENTITY_POINTER = 24,
  V_MAX_VTYPE = 25,
};

// The codec of one wire type: how an argument or an attribute becomes bytes, and back. Each has one instance,
// which lasts for ever, and is known by it: `property.VType == &VString::Instance()`.
class VObject {
 public:
  VObject(const VObject&) = delete;
  VObject& operator=(const VObject&) = delete;

  // The value keeps the type's width and sign.
  virtual platform::Value Decode(net::MessageReader& reader) const = 0;
  // Converts on the way. Raises for what does not fit.
  virtual void Encode(const platform::Value& value, net::MessageWriter& writer) const = 0;

  // "VInt32": for log lines.
  std::string_view ClassName() const;

  const VType Type;

 protected:
  explicit VObject(VType type) : Type(type) {}
  ~VObject() = default;
};
