#pragma once

#include <concepts>
#include <cstdint>

#include "net/codec/v_object.h"

namespace net {
// Converts a loosely typed argument as scripts expect it: a fraction goes to the nearest integer, a half to
// the even one; booleans are 1 and 0, no value is 0, and a text is parsed. Raises for a number out of range
// and for all else.
template <class T> T ConvertArgument(const platform::Value& value);

template <class Codec, VType Code> class CodecOf : public VObject {
 public:
  static const Codec& Instance() {
    static const Codec codec;
    return codec;
  }

 protected:
  CodecOf() : VObject(Code) {}
};

template <class T, VType Code> class FixedWidthCodec final : public CodecOf<FixedWidthCodec<T, Code>, Code> {
 public:
  platform::Value Decode(MessageReader& reader) const override {
    if constexpr (std::same_as<T, bool>) {
      return reader.Read<uint8_t>() != 0;
    } else {
      return reader.Read<T>();
    }
  }
  void Encode(const platform::Value& value, MessageWriter& writer) const override {
    writer.Push(ConvertArgument<T>(value));
  }
};
}  // namespace net

using VInt8 = net::FixedWidthCodec<int8_t, VType::V_INT8>;
using VUInt8 = net::FixedWidthCodec<uint8_t, VType::V_UINT8>;
using VInt16 = net::FixedWidthCodec<int16_t, VType::V_INT16>;
using VUInt16 = net::FixedWidthCodec<uint16_t, VType::V_UINT16>;
using VInt32 = net::FixedWidthCodec<int32_t, VType::V_INT32>;
using VUInt32 = net::FixedWidthCodec<uint32_t, VType::V_UINT32>;
using VInt64 = net::FixedWidthCodec<int64_t, VType::V_INT64>;
using VUInt64 = net::FixedWidthCodec<uint64_t, VType::V_UINT64>;
using VFloat = net::FixedWidthCodec<float, VType::V_FLOAT32>;
using VDouble = net::FixedWidthCodec<double, VType::V_FLOAT64>;
using VBoolean = net::FixedWidthCodec<bool, VType::V_BOOLEAN>;
using VInt64_UD = net::FixedWidthCodec<int64_t, VType::V_INT64_UD>;

// Texts alone: a number is refused.
class VString final : public net::CodecOf<VString, VType::V_STR> {
 public:
  platform::Value Decode(net::MessageReader& reader) const override { return reader.ReadText(); }
  void Encode(const platform::Value& value, net::MessageWriter& writer) const override;
};

// Bytes. A text is encoded, too, since scripts have no other form for bytes.
class VBLOB final : public net::CodecOf<VBLOB, VType::V_BLOB> {
 public:
  platform::Value Decode(net::MessageReader& reader) const override;
  void Encode(const platform::Value& value, net::MessageWriter& writer) const override;
};

// A table, which travels as table text. A text that does not parse gives no value.
class VLuaTable final : public net::CodecOf<VLuaTable, VType::V_LUATABLE> {
 public:
  platform::Value Decode(net::MessageReader& reader) const override;
  void Encode(const platform::Value& value, net::MessageWriter& writer) const override;
};

// Stands for a type that the client does not know, and takes no byte. Each value that it encodes is warned
// of.
class VEmpty final : public net::CodecOf<VEmpty, VType::V_TYPE_ERR> {
 public:
  platform::Value Decode(net::MessageReader& reader) const override;
  void Encode(const platform::Value& value, net::MessageWriter& writer) const override;
};
