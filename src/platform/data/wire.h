#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <string_view>
#include <utility>

#include "platform/core/error.h"

// The protobuf wire format, field by field.
namespace platform::wire {
static_assert(std::endian::native == std::endian::little);

constexpr int MaxFieldNumber = (1 << 29) - 1;
constexpr int MaxDepth = 100;  // of messages and groups inside each other

class Error : public platform::Error {
 public:
  using platform::Error::Error;
};

enum class Type : uint8_t { Varint, Fixed64, Bytes, GroupStart, GroupEnd, Fixed32 };

constexpr uint32_t ToHeader(int field, Type type) {
  return static_cast<uint32_t>(field) << 3 | static_cast<uint32_t>(type);
}

// 0, -1, 1, -2 travel as 0, 1, 2, 3, so that a small negative number is short.
constexpr uint64_t ToZigZag(int64_t value) { return static_cast<uint64_t>((value << 1) ^ (value >> 63)); }
constexpr int64_t FromZigZag(uint64_t bits) { return static_cast<int64_t>((bits >> 1) ^ -(bits & 1)); }

// Collects fields in a buffer of its own. The caller sees to it that field numbers lie between 1 and
// `MaxFieldNumber`.
class Writer {
 public:
  Writer() = default;
  Writer(const Writer&) = delete;
  Writer& operator=(const Writer&) = delete;

  void Varint(int field, uint64_t value) { position = PutVarint(Begin(field, Type::Varint), value); }
  void Int32(int field, int32_t value) { Varint(field, static_cast<uint64_t>(int64_t{value})); }
  void ZigZag(int field, int64_t value) { Varint(field, ToZigZag(value)); }
  void Fixed32(int field, uint32_t value) { PutFixed(field, Type::Fixed32, value); }
  void Fixed64(int field, uint64_t value) { PutFixed(field, Type::Fixed64, value); }
  void Float(int field, float value) { PutFixed(field, Type::Fixed32, value); }
  void Double(int field, double value) { PutFixed(field, Type::Fixed64, value); }
  void Bytes(int field, std::string_view bytes) {
    position = PutVarint(Begin(field, Type::Bytes), bytes.size());
    Raw(bytes);
  }
  // A message of whatever `write` writes.
  template <class Write> void Message(int field, Write&& write) {
    position = PutVarint(Begin(field, Type::Bytes), 0);
    const size_t start = GetBytes().size();
    write();
    EndMessage(start);
  }
  // Whole fields, headers and all.
  void Raw(std::string_view bytes) {
    MakeRoom(bytes.size());
    position = std::copy(bytes.begin(), bytes.end(), position);
  }

  // Good until the next change.
  std::string_view GetBytes() const { return {buffer.get(), position}; }
  // The memory stays for the next message.
  void Clear() { position = buffer.get(); }

 private:
  static constexpr size_t MaxVarintSize = 10;

  // Writes the header, and leaves room for any number behind it.
  char* Begin(int field, Type type) {
    MakeRoom(2 * MaxVarintSize);
    return PutVarint(position, ToHeader(field, type));
  }
  static char* PutVarint(char* place, uint64_t value) {
    for (; value > 0x7F; value >>= 7) *place++ = static_cast<char>(value | 0x80);
    *place = static_cast<char>(value);
    return place + 1;
  }
  template <class Number> void PutFixed(int field, Type type, Number value) {
    char* const place = Begin(field, type);
    std::memcpy(place, &value, sizeof value);
    position = place + sizeof value;
  }
  // One byte waits for the length before `start`. A longer one moves the message up.
  void EndMessage(size_t start);

  void MakeRoom(size_t count) {
    if (count > static_cast<size_t>(end - position)) Grow(count);
  }
  void Grow(size_t count);

  std::unique_ptr<char[]> buffer;
  char* position = nullptr;
  char* end = nullptr;
};

// Reads in place. Raises an `Error` where the bytes can't be right; don't read on after one.
class Reader {
 public:
  explicit Reader(std::string_view bytes) : position(bytes.data()), message{position + bytes.size()} {}

  // The number of the next field, which must then be read or skipped; 0 at the end of the message.
  int Next() {
    if (position == message.end && !message.group) return 0;
    TakeHeader();
    if (type != Type::GroupEnd) return field;
    if (field != message.group) Fail("end of a group that is not open");
    message = {position};
    return 0;
  }
  // As `Next`, but goes on only if the next header is this one in its usual form of one or two bytes. With
  // constant arguments that is a mere comparison.
  bool NextIs(int expectedField, Type expectedType) {
    const uint32_t header = ToHeader(expectedField, expectedType);
    const size_t size = header < 0x80 ? 1 : 2;
    const char bytes[] = {static_cast<char>(header | (size - 1) << 7), static_cast<char>(header >> 7)};
    if (header >> 14 || size > CountLeft() || std::memcmp(position, bytes, size)) return false;
    fieldStart = std::exchange(position, position + size);
    field = expectedField;
    type = expectedType;
    return true;
  }
  Type GetType() const { return type; }
  void Expect(Type expected) const {
    if (type != expected) Fail("unexpected wire type");
  }

  // Each of these takes its own wire type only.
  uint64_t Varint() {
    Expect(Type::Varint);
    return TakeVarint();
  }
  int64_t ZigZag() { return FromZigZag(Varint()); }
  uint32_t Fixed32() { return TakeFixed<uint32_t>(Type::Fixed32); }
  uint64_t Fixed64() { return TakeFixed<uint64_t>(Type::Fixed64); }
  double Double() { return TakeFixed<double>(Type::Fixed64); }
  std::string_view Bytes() {
    Expect(Type::Bytes);
    return Take(TakeVarint32());
  }

  // These take the fixed forms of both widths as well, and refuse a value that doesn't fit.
  int32_t Int32() {
    if (type == Type::Fixed32) return static_cast<int32_t>(Fixed32());
    if (type == Type::Fixed64) return Narrow(static_cast<int64_t>(Fixed64()));
    // A negative number comes in ten bytes, or as its low 32 bits in five.
    const char* const start = position;
    const auto value = static_cast<int64_t>(Varint());
    return value < 0 ? Narrow(value) : static_cast<int32_t>(CheckVarint32(value, start));
  }
  float Float() { return type == Type::Fixed32 ? std::bit_cast<float>(Fixed32()) : Narrow(Double()); }

  // The field is a message or a group, and `read` reads it to its end.
  template <class Read> void Message(Read&& read) {
    if (++depth > MaxDepth) Fail("messages nested too deeply");
    const Extent outer = message;
    Open();
    read();
    if (position != message.end || message.group) Fail("message not read to its end");
    message = outer;
    --depth;
  }
  // The field is a packed run of values of that type. `read` takes each as it would a field of its own.
  template <class Read> void Packed(Type typeOfEach, Read&& read) {
    const Extent outer = message;
    OpenBytes();
    type = typeOfEach;
    while (position != message.end) read();
    message = outer;
  }
  void Skip();
  // Skips the field, and gives all its bytes with the header.
  std::string_view Raw() {
    const char* const start = fieldStart;
    Skip();
    return {start, position};
  }

 private:
  struct Extent {
    const char* end;
    int group = 0;  // the field whose end mark ends the message before `end`
  };

  void Open() {
    if (type == Type::GroupStart) {
      message.group = field;
    } else {
      OpenBytes();
    }
  }
  void OpenBytes() {
    const std::string_view bytes = Bytes();
    position = bytes.data();
    message = {position + bytes.size()};
  }

  void TakeHeader() {
    fieldStart = position;
    const uint32_t header = TakeVarint32();
    field = static_cast<int>(header >> 3);
    type = static_cast<Type>(header & 7);
    if (!field || type > Type::Fixed32) Fail("malformed field header");
  }
  // Most numbers, and nearly all headers and lengths, have one or two bytes.
  uint64_t TakeVarint() {
    const uint32_t first = TakeByte();
    if (first < 0x80) [[likely]]
      return first;
    const uint32_t second = TakeByte();
    const uint32_t low = (first & 0x7F) | (second & 0x7F) << 7;
    return second < 0x80 ? low : TakeLongVarint(low);
  }
  // From the third byte on.
  uint64_t TakeLongVarint(uint64_t value);
  uint32_t TakeVarint32() {
    const char* const start = position;
    return CheckVarint32(TakeVarint(), start);
  }
  template <class Number> Number TakeFixed(Type expected) {
    Expect(expected);
    Number value;
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
  }
  uint8_t TakeByte() { return static_cast<uint8_t>(Take(1).front()); }
  std::string_view Take(size_t count) {
    if (count > CountLeft()) Fail("the bytes end inside a field");
    position += count;
    return {position - count, count};
  }
  size_t CountLeft() const { return static_cast<size_t>(message.end - position); }

  uint32_t CheckVarint32(uint64_t value, const char* start) const {
    constexpr int MaxBytes = 5;
    if (value > UINT32_MAX || position - start > MaxBytes) Fail("number beyond 32 bits");
    return static_cast<uint32_t>(value);
  }
  static int32_t Narrow(int64_t value) {
    if (value != static_cast<int32_t>(value)) Fail("number beyond 32 bits");
    return static_cast<int32_t>(value);
  }
  static float Narrow(double value);
  // Out of line, so that the reading functions stay small enough to be inlined.
  [[noreturn]] static void Fail(const char* fault);

  const char* position;
  Extent message;
  const char* fieldStart = nullptr;
  int depth = 0;
  int field = 0;
  Type type = Type::Varint;
};
}  // namespace platform::wire
