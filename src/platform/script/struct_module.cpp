/*
 * Packs Lua values into a string of bytes and takes them out again, as a format string tells.
 * `Format` walks the letters and yields one `Item` at a time, with its byte order and alignment
 * settled; `Pack`, `Unpack` and `Size` loop over it until it gives none. Options in the format are
 * state of the walk, so they act on the items behind them and not on those before. All three
 * functions find the padding with `GapAfter`, counted from the start of the bytes, and so agree on
 * where an item lies.
 */
#include <algorithm>
#include <bit>
#include <charconv>
#include <lua.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "platform/script/int64.h"
#include "platform/script/lua_guard.h"
#include "platform/script/lua_stack.h"
#include "platform/script/module_call.h"
#include "platform/script/modules.h"

namespace platform {
namespace {
constexpr size_t MaxNumberSize = sizeof(uint64_t);

// The numbers come first and end with `Double`, as `IsNumber` compares by order.
enum class ItemKind {
  Signed,
  Unsigned,
  Float,
  Double,
  Padding,
  FixedText,
  CountedText,  // as long as the number before it says
  ZeroEndedText,
};

// What one letter of a format stands for.
struct Item {
  bool IsNumber() const { return kind <= ItemKind::Double; }
  // How far byte `place` lies from the low end of a number, in bits.
  size_t Shift(size_t place) const { return 8 * (order == std::endian::little ? place : size - 1 - place); }
  // The alignment must be a power of two for the mask to work. At offset 5 with alignment 4 the
  // gap is 3, which leads to 8; alignment 1 never leaves one.
  size_t GapAfter(size_t offset) const { return -offset & (alignment - 1); }

  ItemKind kind;
  size_t size = 0;  // 0 where the text decides
  size_t alignment = 1;
  std::endian order = std::endian::native;
};

// Walks the format that is a call's first argument.
class Format {
 public:
  // Keeps a reference to the call and a view of its argument, so both must outlive the walk.
  explicit Format(const ModuleCall& call) : call(call), rest(call.Text(1)) {}

  // Options change the state and let the loop run on, so "<i2" yields a single item: a signed
  // number of two bytes, little end first.
  std::optional<Item> Next() {
    while (!rest.empty()) {
      const char letter = rest.front();
      rest.remove_prefix(1);
      switch (letter) {
        case ' ': break;
        case '<': order = std::endian::little; break;
        case '>': order = std::endian::big; break;
        case '=': order = std::endian::native; break;
        case '!': maxAlignment = TakeAlignment(); break;
        default: return Arrange(TakeItem(letter));
      }
    }
    return std::nullopt;
  }

 private:
  Item TakeItem(char letter) {
    switch (letter) {
      case 'b': return {ItemKind::Signed, 1};
      case 'B': return {ItemKind::Unsigned, 1};
      case 'h': return {ItemKind::Signed, 2};
      case 'H': return {ItemKind::Unsigned, 2};
      case 'i': return {ItemKind::Signed, TakeIntegerSize()};
      case 'I': return {ItemKind::Unsigned, TakeIntegerSize()};
      case 'l': return {ItemKind::Signed, 8};
      case 'L':
      case 'T': return {ItemKind::Unsigned, 8};
      case 'f': return {ItemKind::Float, 4};
      case 'd': return {ItemKind::Double, 8};
      case 'x': return {ItemKind::Padding, 1};
      case 's': return {ItemKind::ZeroEndedText};
      case 'c': {
        // A bare 'c' is one byte long. 'c0' takes its length from elsewhere and keeps size 0, by
        // which `Size` knows it.
        const size_t size = TakeCount().value_or(1);
        return {size ? ItemKind::FixedText : ItemKind::CountedText, size};
      }
      default: call.Fail("unknown letter {:?} in the format", letter);
    }
  }

  Item Arrange(Item item) const {
    // Numbers align to their size, rounded up to a power of two, but no further than '!' allows:
    // under "!4" both 'i3' and 'd' align to 4. Without '!' the limit is 1 and nothing is padded.
    // Text and 'x' keep alignment 1.
    if (item.IsNumber()) item.alignment = std::min(std::bit_ceil(item.size), maxAlignment);
    item.order = order;
    return item;
  }

  size_t TakeIntegerSize() {
    const size_t size = TakeCount().value_or(4);
    if (size < 1 || size > MaxNumberSize) call.Fail("an integer has 1 to 8 bytes, not {}", size);
    return size;
  }

  size_t TakeAlignment() {
    const size_t alignment = TakeCount().value_or(MaxNumberSize);
    // This refuses 0 as well. `GapAfter` relies on it.
    if (!std::has_single_bit(alignment)) call.Fail("alignment {} is no power of two", alignment);
    return alignment;
  }

  std::optional<size_t> TakeCount() {
    uint32_t count;
    const auto [end, error] = std::from_chars(rest.begin(), rest.end(), count);
    // No digit here means that the count was left out, so the caller's default holds and nothing
    // is consumed. A count too large for 32 bits fails instead.
    if (error == std::errc::invalid_argument) return std::nullopt;
    if (error != std::errc()) call.Fail("a size in the format is too large");
    rest = {end, rest.end()};
    return count;
  }

  const ModuleCall& call;
  std::string_view rest;
  std::endian order = std::endian::native;
  size_t maxAlignment = 1;
};

// A float fills the low 32 bits. An integer keeps all 64, of which `PackNumber` writes the low
// bytes that the item has room for: 'B' makes 44 of 300.
uint64_t NumberBits(const ModuleCall& call, int index, ItemKind kind) {
  if (kind == ItemKind::Float) return std::bit_cast<uint32_t>(static_cast<float>(call.Number(index)));
  if (kind == ItemKind::Double) return std::bit_cast<uint64_t>(call.Number(index));
  return call.Integer(index);
}

// The first byte written is the low one in little order and the high one in big order, where 'H'
// writes 0x1234 as 12 34.
void PackNumber(const Item& item, uint64_t bits, std::string& out) {
  for (size_t place = 0; place < item.size; ++place) out += static_cast<char>(bits >> item.Shift(place));
}

void PackText(const ModuleCall& call, const Item& item, std::string_view text, std::string& out) {
  // Only 'c' with a count has a size here, so the other texts pass. A longer text is cut: 'c3'
  // writes "hel" of "hello". 'c0' writes the text whole but not its length, which the script must
  // pack itself.
  if (text.size() < item.size) call.Fail("'c{}' got a string of {} bytes", item.size, text.size());
  out += item.kind == ItemKind::FixedText ? text.substr(0, item.size) : text;
  if (item.kind != ItemKind::ZeroEndedText) return;
  // Unpacking would stop at such a byte and lose the rest.
  if (text.find('\0') != text.npos) call.Fail("'s' got a string with a zero byte");
  out += '\0';
}

int Pack(lua_State* lua) {
  const ModuleCall call{lua, "struct.pack"};
  Format format(call);
  std::string out;
  // The place of the format. It is advanced before each use, so the first value is argument 2, and
  // padding takes none.
  int argument = 1;
  while (const auto item = format.Next()) {
    out.append(item->GapAfter(out.size()), '\0');
    if (item->kind == ItemKind::Padding) {
      out += '\0';
    } else if (item->IsNumber()) {
      PackNumber(*item, NumberBits(call, ++argument, item->kind), out);
    } else {
      PackText(call, *item, call.Text(++argument), out);
    }
  }
  lua_stack::PushText(lua, out);
  return 1;
}

// Pushes the values of a text, item by item. Alignment counts from the start of the text.
class Unpacker {
 public:
  // The height of the stack is noted before anything is pushed, so that `PopLength` and `Finish`
  // can tell results from arguments.
  Unpacker(const ModuleCall& call, std::string_view bytes, size_t offset)
      : call(call), bytes(bytes), offset(offset), arguments(lua_gettop(call.lua)) {}

  void Unpack(const Item& item) {
    // Asked anew for each item, since a format may yield more values than the stack has room for
    // at first.
    if (!lua_checkstack(call.lua, LUA_MINSTACK)) call.Fail("too many values");
    Take(item.GapAfter(offset));
    switch (item.kind) {
      case ItemKind::Signed: return PushInteger(call.lua, TakeSigned(item));
      case ItemKind::Unsigned: return PushInteger(call.lua, TakeBits(item));
      case ItemKind::Float:
        return lua_pushnumber(call.lua, std::bit_cast<float>(static_cast<uint32_t>(TakeBits(item))));
      case ItemKind::Double: return lua_pushnumber(call.lua, std::bit_cast<double>(TakeBits(item)));
      case ItemKind::Padding: Take(item.size); return;
      case ItemKind::FixedText: return lua_stack::PushText(call.lua, Take(item.size));
      // The length is popped and so is not among the results: "Bc0" on the bytes 3, 'a', 'b', 'c'
      // gives "abc" and the next position, 5.
      case ItemKind::CountedText: return lua_stack::PushText(call.lua, Take(PopLength()));
      case ItemKind::ZeroEndedText: return lua_stack::PushText(call.lua, TakeUpToZero());
    }
  }

  // Pushes the next position, and gives the count of all that was pushed.
  int Finish() {
    // Positions count from 1. After the last byte this is the size plus 1, which `Unpack` accepts
    // as a start.
    PushInteger(call.lua, uint64_t{offset + 1});
    return lua_gettop(call.lua) - arguments;
  }

 private:
  size_t PopLength() {
    // Without a value pushed before it, index -1 would reach an argument of the call.
    if (lua_gettop(call.lua) == arguments) call.Fail("'c0' needs a length before it");
    const size_t length = call.WholeNumber(-1, 0, Left(), "a length");
    lua_pop(call.lua, 1);
    return length;
  }

  // Moves the number's sign bit to the top and shifts back, which copies it downwards: the single
  // byte 0xFE becomes -2.
  int64_t TakeSigned(const Item& item) {
    const size_t unusedBits = 8 * (MaxNumberSize - item.size);
    return static_cast<int64_t>(TakeBits(item) << unusedBits) >> unusedBits;
  }

  uint64_t TakeBits(const Item& item) {
    uint64_t bits = 0;
    size_t place = 0;
    for (const uint8_t byte : Take(item.size)) bits |= uint64_t{byte} << item.Shift(place++);
    return bits;
  }

  // The zero byte is consumed but not returned.
  std::string_view TakeUpToZero() {
    const size_t length = bytes.substr(offset).find('\0');
    if (length == bytes.npos) call.Fail("no zero byte ends the string at position {}", offset + 1);
    return Take(length + 1).substr(0, length);
  }

  // Every advance goes through here, which keeps `offset` within the bytes and `Left` from
  // wrapping. Comparing with what is left, rather than adding to the offset, cannot overflow.
  std::string_view Take(size_t count) {
    if (count > Left()) call.Fail("{} bytes needed at position {}, {} left", count, offset + 1, Left());
    offset += count;
    return bytes.substr(offset - count, count);
  }

  size_t Left() const { return bytes.size() - offset; }

  const ModuleCall& call;
  std::string_view bytes;
  size_t offset;
  int arguments;
};

int Unpack(lua_State* lua) {
  const ModuleCall call{lua, "struct.unpack"};
  Format format(call);
  const std::string_view bytes = call.Text(2);
  const size_t position =
      lua_isnoneornil(lua, 3) ? 1 : call.WholeNumber(3, 1, bytes.size() + 1, "a position");
  Unpacker unpacker(call, bytes, position - 1);
  while (const auto item = format.Next()) unpacker.Unpack(*item);
  return unpacker.Finish();
}

int Size(lua_State* lua) {
  const ModuleCall call{lua, "struct.size"};
  Format format(call);
  uint64_t size = 0;
  while (const auto item = format.Next()) {
    // Size 0 marks the texts whose length the format does not tell. For the rest, "!4Bi" gives 1 +
    // 3 + 4 = 8.
    if (!item->size) call.Fail("'s' and 'c0' have no fixed size");
    size += item->GapAfter(size) + item->size;
  }
  PushInteger(lua, size);
  return 1;
}
}  // namespace

int OpenStructModule(lua_State* lua) {
  constexpr luaL_Reg Functions[] = {
      {"pack", Guarded<Pack>}, {"unpack", Guarded<Unpack>}, {"size", Guarded<Size>}, {}};
  luaL_newlib(lua, Functions);
  return 1;
}
}  // namespace platform
