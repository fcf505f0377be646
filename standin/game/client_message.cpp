/*
 * Turns a client's frame into a named message with typed arguments, and prints such messages.
 * `Decode` lets `Read` choose among three ways by the message id: calls follow the definitions of
 * the attached type, a login is a run of strings, and the rest have a fixed layout in a table. The
 * values themselves are read by `WireType`, and all three ways draw on one `ByteReader`, so
 * `Decode` can tell at the end whether the payload was used up.
 */
#include "standin/game/client_message.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <span>

#include "foundation/text/format.h"
#include "platform/data/lua_table.h"
#include "standin/game/definitions.h"
#include "standin/game/frame.h"
#include "standin/game/message_ids.h"

namespace standin {
namespace {
using platform::Value;

struct Layout {
  uint16_t id;
  std::string_view name;
  std::vector<std::string_view> types;
};

// The payload carries no type names, so the order of the types in a row is what gives its bytes a
// meaning.
const Layout& LayoutOf(uint16_t id) {
  static const Layout layouts[] = {
      {to_server::Check, "check", {"STRING"}},
      {to_server::Entry, "entry", {"STRING", "STRING"}},
      {to_server::PlayerMove, "move", {"UINT8", "UINT8", "UINT8", "INT32", "INT32", "INT32"}},
      {to_server::OtherMove, "move", {"UINT32", "UINT8", "UINT8", "UINT8", "INT32", "INT32", "INT32"}},
      {to_server::PartMove, "move", {"UINT32", "UINT8", "INT32", "INT32", "INT32"}},
      {to_server::Relogin, "relogin", {"UINT32", "STRING", "STRING"}},
  };
  const auto* layout = std::ranges::find(layouts, id, &Layout::id);
  if (layout == std::end(layouts)) throw ProtocolError("message {} is none of a client's", id);
  return *layout;
}

void ReadCall(ByteReader& in, const EntityType* attached, ClientMessage& message) {
  if (!attached) throw ProtocolError("a call came before anything was attached");
  const auto id = static_cast<uint16_t>(in.Number(2));
  // Base and cell number their methods separately, so the message id must pick the table before
  // the method id means anything. Both tables hold just the methods marked as exposed, and others
  // raise below.
  const Method* method = (message.id == to_server::BaseCall ? attached->base : attached->cell).Find(id);
  if (!method) throw ProtocolError("clients cannot call method {} of {}", id, attached->name);
  message.name = method->name;
  for (const WireType* type : method->arguments) message.arguments.push_back(type->Read(in));
}

void Read(ByteReader& in, const EntityType* attached, ClientMessage& message) {
  if (to_server::IsCall(message.id)) return ReadCall(in, attached, message);
  // A login has no fixed number of strings, so it is read until the payload ends. A count that
  // points beyond the end raises in `ByteReader`.
  if (message.id == to_server::Login) {
    message.name = "login";
    while (in.CountLeft() > 0) message.arguments.emplace_back(in.Counted());
    return;
  }
  const Layout& layout = LayoutOf(message.id);
  message.name = layout.name;
  for (const std::string_view type : layout.types) message.arguments.push_back(WireType::Get(type).Read(in));
}

// The bytes 0A and FF become [0A FF], and a table with the key 1 and the text a becomes {1="a"}.
// Tables may be nested, as items go through this function again.
std::string ToText(const Value& value) {
  std::vector<std::string> parts;
  if (const auto* text = value.GetIf<std::string>()) return fmt::format("\"{}\"", *text);
  if (const auto* bytes = value.GetIf<platform::Bytes>()) {
    for (const std::byte byte : *bytes) parts.push_back(fmt::format("{:02X}", static_cast<int>(byte)));
    return fmt::format("[{}]", fmt::join(parts, " "));
  }
  if (const auto* table = value.GetIf<std::shared_ptr<platform::LuaTable>>()) {
    for (const auto& [key, item] : **table) parts.push_back(fmt::format("{}={}", key, ToText(item)));
    return fmt::format("{{{}}}", fmt::join(parts, ", "));
  }
  return foundation::ToText(value);
}
}  // namespace

std::string ClientMessage::ToString() const {
  std::vector<std::string> texts;
  for (const Value& argument : arguments) texts.push_back(ToText(argument));
  return fmt::format("{}({})", name, fmt::join(texts, ", "));
}

ClientMessage Decode(const Frame& frame, const EntityType* attached) {
  // `connection` and `number` keep their 0 here, as a frame alone doesn't tell them.
  ClientMessage message{.id = frame.id, .serial = frame.serial, .bytes = frame.bytes};
  ByteReader in(frame.payload);
  Read(in, attached, message);
  // Bytes left over mean that the payload doesn't fit the layout by which it was read, so the
  // message is refused although all its arguments could be read.
  if (in.CountLeft() > 0) throw ProtocolError("{} bytes stand behind {}", in.CountLeft(), message.name);
  return message;
}
}  // namespace standin
