/*
 * Implements the parts of `Value` that depend on which kind it holds. `Describe` and `Widen` visit
 * the content with one generic lambda each. `Widen` brings numbers to one of three wide types,
 * from which the header's `Convert` narrows them with a range check. When a conversion gives
 * nothing, `As` ends in `RaiseMismatch`, which names the held value through `Describe`.
 */
#include "platform/data/value.h"

#include <iterator>
#include <span>

#include "platform/data/lua_table.h"

namespace platform {
namespace {
// In the order of `Value::Content`.
constexpr std::string_view KindNames[] = {
    "nothing",  "bool",        "int8",   "uint8", "int16", "uint16",  "int32", "uint32", "int64",
    "uint64",   "float",       "double", "text",  "bytes", "Vector3", "list",  "map",    "destroyed object",
    "LuaTable", "script value"};
// Catches a kind added without a name, but not names in the wrong order.
static_assert(std::size(KindNames) == std::variant_size_v<Value::Content>);
}  // namespace

Bytes ToBytes(std::string_view text) {
  const auto bytes = std::as_bytes(std::span(text));
  return {bytes.begin(), bytes.end()};
}

Value::Value() = default;
Value::Value(std::string text) : content(std::move(text)) {}
Value::Value(Bytes bytes) : content(std::move(bytes)) {}
Value::Value(Vector3 vector) : content(vector) {}
Value::Value(List list) : content(std::in_place_type<List>, std::move(list)) {}
Value::Value(Map map) : content(std::move(map)) {}

Value::Value(std::shared_ptr<LuaTable> table) {
  // A null table leaves the content at its first alternative, so `IsNone` holds.
  if (table) content = std::move(table);
}

Value::Value(LuaReference reference) {
  if (reference) content = std::move(reference);
}

Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value::~Value() = default;

// The parameter is complete before the swap, so a list can be replaced by one of its own elements.
// The old content goes with `other`.
Value& Value::operator=(Value other) noexcept {
  content.swap(other.content);
  return *this;
}

Object* Value::GetObject() const {
  if (const auto* object = GetIf<Ref<Object>>()) return object->Get();
  const auto* table = GetIf<std::shared_ptr<LuaTable>>();
  return table ? table->get() : nullptr;
}

bool Value::operator==(const Value& other) const { return content == other.content; }

std::string Value::Describe() const {
  if (const Object* object = GetObject()) {
    const std::string name = ClassName(typeid(*object));
    // Without a colon `rfind` gives `npos`, and adding 1 wraps to 0, which keeps the whole name.
    return name.substr(name.rfind(':') + 1);
  }
  // A `Ref` gets here only if its object is null, hence its name in the table.
  const std::string_view kind = KindNames[content.index()];
  const auto describe = [&]<class T>(const T& held) {
    if constexpr (Number<T>) return fmt::format("{} {}", kind, held);
    return std::string(kind);
  };
  return std::visit(describe, content);
}

Value::WideNumber Value::Widen() const {
  // `Number` leaves out `bool`, so a flag widens to nothing and doesn't convert to a number.
  const auto widen = []<class T>(const T& held) -> WideNumber {
    if constexpr (std::floating_point<T>) return double{held};
    if constexpr (Number<T> && std::signed_integral<T>) return int64_t{held};
    if constexpr (Number<T> && std::unsigned_integral<T>) return uint64_t{held};
    return {};
  };
  return std::visit(widen, content);
}

void Value::RaiseMismatch() const { throw Error("{} is of another kind or out of range", Describe()); }
}  // namespace platform
