#include "platform/types/conversion.h"

#include "platform/data/parse_integer.h"
#include "platform/types/type_registry.h"

namespace platform {
namespace {
// The fields of a record that travel: all that can be read and written.
std::vector<const Property*> FieldsOf(const std::type_info& record) {
  std::vector<const Property*> fields = TypeRegistry::Instance().Get(record).AllProperties();
  std::erase_if(fields, [](const Property* field) {
    return field->isClassWide || !field->isReadable || !field->isWritable;
  });
  return fields;
}
}  // namespace

Value detail::RecordToValue(const std::type_info& type, Instance record) {
  Map map;
  for (const Property* field : FieldsOf(type)) map.Set(field->name, field->Get(record));
  return map;
}

// A map names the fields that it sets; a list gives all, in their order.
bool detail::RecordFromValue(const std::type_info& type, Instance record, const Value& value) {
  const std::vector<const Property*> fields = FieldsOf(type);
  if (const List* list = value.GetIf<List>()) {
    if (list->size() != fields.size()) return false;
    for (size_t i = 0; i < fields.size(); ++i) {
      if (!fields[i]->TrySet(record, (*list)[i])) return false;
    }
    return true;
  }

  const Map* map = value.GetIf<Map>();
  if (!map) return false;
  size_t known = 0;
  for (const Property* field : fields) {
    const Value* given = map->Find(field->name);
    if (given && field->TrySet(record, *given)) ++known;
  }
  return known == map->Count() &&
         (!TypeRegistry::Instance().Get(type).needsAllFields || known == fields.size());
}

void detail::PushRecord(lua_State* lua, const std::type_info& cppType, Instance record) {
  const Type& type = TypeRegistry::Instance().Get(cppType);
  lua_stack::PushRecordTable(lua, type);
  for (const auto& field : type.properties) {
    if (field->isClassWide || !field->isReadable) continue;
    lua_stack::PushText(lua, field->name);
    field->Push(lua, record);
    lua_stack::SetEntry(lua);
  }
}

// A field that the table lacks keeps its default. A key that is no field makes it another kind of table.
bool detail::ReadRecord(lua_State* lua, int index, const std::type_info& cppType, Instance record) {
  lua_stack::TableWalk table(lua, index);
  if (!table) return false;
  const Type& type = TypeRegistry::Instance().Get(cppType);
  size_t known = 0;
  for (const auto& field : type.properties) {
    if (field->isClassWide || !table.Field(field->name)) continue;
    if (field->isWritable && !field->Read(lua, -1, record)) return false;
    ++known;
  }
  return known == table.CountEntries() && (!type.needsAllFields || known == type.properties.size());
}

std::optional<int64_t> detail::EnumFromValue(const std::type_info& type, const Value& value) {
  const auto* name = value.GetIf<std::string>();
  const Value* number = name ? TypeRegistry::Instance().Get(type).constants.Find(*name) : &value;
  return number ? number->To<int64_t>() : std::nullopt;
}

std::string detail::KeyText(const Value& key) {
  if (const auto number = key.To<int64_t>()) return std::to_string(*number);
  if (const auto number = key.To<uint64_t>()) return std::to_string(*number);
  return key.As<std::string>();
}

// No script could look up an `int64` value, since each is a key of its own. So it gets the digits.
void detail::PushKey(lua_State* lua, const Value& key) {
  const std::optional<int64_t> number = key.To<int64_t>();
  if (number && *number >= -MaxExactNumber && *number <= MaxExactNumber) return Push(lua, *number);
  lua_stack::PushText(lua, KeyText(key));
}

Value detail::ParseKey(std::string_view key) {
  if (const auto number = ParseInteger<int64_t>(key)) return *number;
  if (const auto number = ParseInteger<uint64_t>(key)) return *number;
  return {};
}

std::optional<Bytes> Conversion<Bytes>::FromValue(const Value& value) {
  const auto* text = value.GetIf<std::string>();
  return text ? ToBytes(*text) : value.To<Bytes>();
}

std::optional<Vector3> Conversion<Vector3>::FromValue(const Value& value) {
  if (const auto* held = value.GetIf<Vector3>()) return *held;
  Vector3 vector;
  return detail::RecordFromValue(typeid(Vector3), &vector, value) ? std::optional(vector) : std::nullopt;
}

void Conversion<Tail>::Push(lua_State* lua, const Tail& tail) {
  for (const Value& value : tail) lua_stack::PushValue(lua, value);
}

std::optional<Tail> Conversion<Tail>::Read(lua_State* lua, int index) {
  Tail tail;
  for (const int top = lua_stack::Top(lua); index <= top; ++index) {
    std::optional<Value> value = lua_stack::ReadValue(lua, index);
    if (!value) return std::nullopt;
    tail.push_back(*std::move(value));
  }
  return tail;
}
}  // namespace platform
