/*
 * Turns a value into a `LuaTable` by walking it from the top. `Pack` picks the form by what the
 * value holds and asks the declared shape for the rest. Lists, maps and entities add their entries
 * inside `Fill`, and `PackValue` leads back to `Pack`, one level deeper, for a nested value that
 * is no leaf. One `Packer` serves one call, and its `isWhole` gathers the failures of all levels.
 */
#include "foundation/table_text/typed_packing.h"

#include "foundation/log/logger_helper.h"
#include "foundation/table_text/members.h"
#include "foundation/table_text/script_value.h"
#include "foundation/table_text/table_limits.h"
#include "platform/types/type_registry.h"

namespace CommonUtils {
namespace {
using namespace platform;
using Table = std::shared_ptr<LuaTable>;

// Asks whether a value is there, not whether it is true: `GetIf` gives a pointer and `To` an
// optional, so false and 0 are leaves too.
bool IsLeaf(const Value& value) {
  return value.GetIf<bool>() || value.GetIf<std::string>() || value.To<double>();
}

Table CopyOf(const LuaTable& source) {
  const auto copy = std::make_shared<LuaTable>();
  for (const auto& [key, value] : source) copy->Add(key, source.IsKeyString(key), value);
  copy->sourceLuaString = source.sourceLuaString;
  copy->SetLuaString(source.GetLuaString());
  return copy;
}

// A value tells all but two things, which its shape adds: the key type of a map, and that a map is a record.
class Packer {
 public:
  Table Pack(const Value& value, const Shape& declared, int depth) {
    foundation::CheckTableDepth(depth);
    const Shape& shape = foundation::WithoutOptional(declared);
    if (value.GetIf<LuaReference>()) return foundation::FromScript(value).As<Table>();
    if (const auto* table = value.GetIf<Table>()) return *table;
    if (const auto* list = value.GetIf<List>()) return PackList(*list, shape, depth);
    if (const auto* map = value.GetIf<Map>()) {
      if (shape.kind != Shape::Kind::Record) return PackDictionary(*map, shape, depth);
      return PackEntity(*shape.type, depth, [&](const Property& field) { return FieldOf(*map, field); });
    }
    if (const auto* vector = value.GetIf<Vector3>()) return PackInstance(vector, depth);

    const Object* object = value.GetObject();
    if (!object) throw Error("{} cannot become a table", value.Describe());
    // A `LuaTable` is an object as well, so this test comes before `PackInstance`, which would
    // list registered members instead of the entries.
    const auto* table = dynamic_cast<const LuaTable*>(object);
    return table ? CopyOf(*table) : PackInstance(object, depth);
  }

  bool isWhole = true;

 private:
  static Value FieldOf(const Map& record, const Property& field) {
    const Value* value = record.Find(field.name);
    return value ? *value : Value();
  }

  Table PackList(const List& list, const Shape& shape, int depth) {
    return Fill("list", [&](LuaTable& table) {
      for (const Value& item : list) table.Add(table.Count() + 1, PackItem(item, shape, depth));
    });
  }

  Table PackDictionary(const Map& map, const Shape& shape, int depth) {
    // The keys of a `Map` are text, so only the shape tells their kind: "7" goes in as an integer
    // key if the shape has integer keys, else as a string key.
    const bool isString = !foundation::HasIntegerKeys(shape);
    return Fill("dictionary", [&](LuaTable& table) {
      for (const auto& [key, item] : map) table.Add(key, isString, PackItem(item, shape, depth));
    });
  }

  Value PackItem(const Value& item, const Shape& container, int depth) {
    if (const auto* flag = item.GetIf<bool>()) return int32_t{*flag};
    return PackValue(item, container.item ? *container.item : Conversion<Value>::shape, depth);
  }

  // For an object, `typeid` gives the type it was made as, so a derived object held through its
  // base is packed by the derived type's rows.
  template <class T> Table PackInstance(const T* instance, int depth) {
    return PackEntity(typeid(*instance), depth, [&](const Property& member) { return member.Get(instance); });
  }

  Table PackEntity(const std::type_info& cppType, int depth, const auto& get) {
    return Fill("entity", [&](LuaTable& table) {
      const Type& type = TypeRegistry::Instance().Get(cppType);
      for (const Property* member : MembersOf(type, foundation::Inherited::No)) {
        table.Add(table.Count() + 1, PackValue(get(*member), *member->shape, depth));
      }
    });
  }

  Value PackValue(const Value& value, const Shape& shape, int depth) {
    return IsLeaf(value) ? value : Pack(value, shape, depth + 1);
  }

  // Entries added before a failure stay: if the second of three list items raises, the table keeps
  // key 1 alone. `BrokenTable` has to pass, or too deep a nesting would end only the innermost
  // table and not the whole packing.
  Table Fill(std::string_view form, const auto& addEntries) {
    const auto table = std::make_shared<LuaTable>();
    try {
      addEntries(*table);
    } catch (const foundation::BrokenTable&) {
      throw;
    } catch (const std::exception& error) {
      LoggerHelper::Error("PackLuaTable {0} error: {1}", form, error.what());
      isWhole = false;
    }
    return table;
  }
};
}  // namespace

bool IsBaseType(const Shape& type) {
  using enum Shape::Kind;
  return type.kind == Integer || type.kind == Real || type.kind == Text || type.kind == Bool;
}

bool PackLuaTable(const Value& target, const Shape& type, Table& result) {
  Packer packer;
  // If this raises, `result` keeps what it held before.
  result = packer.Pack(target, type, 1);
  return packer.isWhole;
}
}  // namespace CommonUtils
