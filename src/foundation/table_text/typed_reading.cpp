/*
 * Builds typed values from table data with two readers, which choose between map, list and entity
 * by the kind of the shape. `TableReader` walks a finished `LuaTable`; `TextReader` takes entries
 * from a `TableScanner` as they come, so each step must leave the scanner behind what it read.
 * Both fill entities through a `Draft` and maps through `AddPair`. A part that cannot be made
 * comes back as an empty `Value` and clears `isWhole`, so a caller can get a partial result along
 * with the answer false.
 */
#include "foundation/table_text/typed_reading.h"

#include <algorithm>

#include "foundation/log/line_budget.h"
#include "foundation/log/logger_helper.h"
#include "foundation/table_text/members.h"
#include "foundation/table_text/table_scanner.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "foundation/text/value_parsers.h"
#include "platform/types/type_registry.h"

namespace CommonUtils {
namespace {
using namespace foundation;
using namespace platform;
using Key = TableScanner::Key;
using Kind = Shape::Kind;

constexpr std::string_view MemberNamesRow = "s_dicProp";

// A record or an object, while its members are being set.
class Draft {
 public:
  // Nothing for a type that cannot be made without arguments.
  static std::optional<Draft> Begin(const Shape& shape, MadeObjects* made) {
    const Type* type = shape.type ? TypeRegistry::Instance().Find(*shape.type) : nullptr;
    if (type && type->kind == Type::Kind::Record) return Draft(*type, nullptr);
    if (!type || !type->make) return std::nullopt;
    if (!made) throw Error("nobody would own the {} that is read", type->name);
    // The plain pointer is taken at once, because nested objects make the vector grow and move its
    // elements. The object is stored before any member is set, so it stays in `made` even if the
    // rest of its table fails.
    return Draft(*type, made->emplace_back(type->make()).get());
  }

  // `Named` and `Numbered` give null if there is no such member. Of two members with one name, the derived
  // type's counts.
  const Property* Named(std::string_view name) const {
    // The bases' members come first, so a search from the end meets the derived type's member
    // before theirs.
    const auto found = std::ranges::find(members.rbegin(), members.rend(), name, &Property::name);
    return found == members.rend() ? nullptr : *found;
  }
  const Property* Numbered(int32_t number) const {
    // Counts from 1: where the base has two members and the type adds two, number 3 is the type's
    // first own member, and 0 and 5 give null. The "-1" that the scanner reads for a missing key
    // ends here, too.
    return number >= 1 && number <= std::ssize(members) ? members[number - 1] : nullptr;
  }

  // No value leaves the member as it is.
  void Set(const Property& member, Value value) {
    if (value.IsNone()) return;
    object ? member.Set(object, value) : fields.Set(member.name, std::move(value));
  }
  // Call it once, at the end: it moves a record's fields out.
  Value Finish() { return object ? Value(*object) : Value(std::move(fields)); }

  const Type& type;

 private:
  Draft(const Type& type, Object* object)
      : type(type), members(MembersOf(type, Inherited::Yes)), object(object) {}

  std::vector<const Property*> members;
  // Null for a record. Otherwise `MadeObjects` owns it.
  Object* object;
  Map fields;  // of a record
};

void AddPair(Map& map, const Shape& shape, Key key, Value value) {
  const bool fits = key.isString ? shape.key->kind == Kind::Text : HasIntegerKeys(shape);
  if (!fits)
    throw Error("the {} key \"{}\" is none of a {}", key.isString ? "string" : "integer", key.text,
                shape.Name());
  // A bare key is parsed and written out again, so that the map holds one spelling for each number
  // and a repeated number is found as a duplicate.
  const std::string text = key.isString ? std::string(key.text) : ToText(ParseNumber<int32_t>(key.text));
  if (!map.Add(text, std::move(value))) throw Error("the key \"{}\" comes twice", text);
}

void LogUnknownMember(const Type& type, std::string_view key, LineBudget& budget) {
  if (budget.Spend()) LoggerHelper::Error("type:{0} valueType:{1} 找不到!", type.name, key);
}

// The members' names by the decimal text of their integer keys.
Map MemberNamesOf(const Type& type) {
  const auto row = std::ranges::find_if(type.properties, [](const auto& property) {
    return property->isClassWide && property->name == MemberNamesRow;
  });
  const Value* constant = type.constants.Find(MemberNamesRow);
  // A class-wide property goes before a constant. If there is neither, or it is no map, the names
  // are empty and no integer key finds a member.
  const Value names = row != type.properties.end() ? (*row)->Get({}) : constant ? *constant : Value();
  return names.To<Map>().value_or(Map());
}

class TableReader {
 public:
  explicit TableReader(MadeObjects* made) : made(made) {}

  Value DecodeTable(const LuaTable& table, const Shape& shape, int depth) {
    CheckTableDepth(depth);
    if (shape.kind == Kind::Map) return DecodeDic(table, shape, depth);
    if (shape.kind == Kind::List) return DecodeList(table, shape, depth);
    return DecodeEntity(table, shape, depth);
  }

  bool isWhole = true;

 private:
  Value DecodeValue(const Value& value, const Shape& declared, int depth) {
    const Shape& shape = WithoutOptional(declared);
    const auto* table = dynamic_cast<const LuaTable*>(value.GetObject());
    // A leaf is written as text and parsed again by the wanted shape, so its own kind plays no
    // part: the number 12 and the text "12" read alike.
    Value result = table ? DecodeTable(*table, shape, depth + 1) : GetValue(ToText(value), shape);
    if (result.IsNone()) isWhole = false;
    return result;
  }

  Map DecodeDic(const LuaTable& table, const Shape& shape, int depth) {
    Map map;
    for (const auto& [key, value] : table) {
      // An item that could not be made still goes in, as an empty value, whereas `TextReader`
      // leaves such a pair out.
      AddPair(map, shape, {key, table.IsKeyString(key)}, DecodeValue(value, *shape.item, depth));
    }
    return map;
  }

  List DecodeList(const LuaTable& table, const Shape& shape, int depth) {
    List list;
    // The keys are not looked at, so entries under 1, 2 and 5 become three items without a gap.
    for (const Value& value : table.Values()) list.push_back(DecodeValue(value, *shape.item, depth));
    return list;
  }

  Value DecodeEntity(const LuaTable& table, const Shape& shape, int depth) {
    std::optional<Draft> draft = Draft::Begin(shape, made);
    if (!draft) {
      if (budget.Spend()) {
        LoggerHelper::Error("type {0} can not create an entity. luatable: {1}", shape.Name(),
                            table.ToString());
      }
      return {};
    }
    const Map names = MemberNamesOf(draft->type);
    for (const auto& [key, value] : table) {
      const std::string* name = table.IsKeyString(key) ? &key : NameOf(key, names, table);
      // A key without a member does not clear `isWhole`; the answer can still be true.
      if (!name) continue;
      if (const Property* member = draft->Named(*name)) {
        draft->Set(*member, DecodeValue(value, *member->shape, depth));
      } else {
        LogUnknownMember(draft->type, *name, budget);
      }
    }
    return draft->Finish();
  }

  // Logs a key that has none.
  const std::string* NameOf(std::string_view key, const Map& names, const LuaTable& table) {
    // The name that is returned lies in `names`, so `names` must live as long as the name is used.
    const Value* mapped = names.Find(key);
    const std::string* name = mapped ? mapped->GetIf<std::string>() : nullptr;
    if (!name && budget.Spend()) {
      LoggerHelper::Warning("error luaTable:{0}", table.ToString());
      LoggerHelper::Error("DecodeEntity Error! oldkey:{0}newkey:", key);
    }
    return name;
  }

  MadeObjects* const made;
  LineBudget budget;
};

// Reads table text. A step gives no value for a member that is not to be set.
class TextReader {
 public:
  TextReader(std::string_view text, MadeObjects* made) : scanner(text), made(made) {}

  Value DecodeTable(const Shape& shape) {
    if (shape.kind == Kind::Map) return DecodeDic(shape);
    if (shape.kind == Kind::List) return DecodeList(shape);
    return DecodeEntity(shape);
  }

  bool isWhole = true;

 private:
  Value DecodeValue(const Shape& declared) {
    const Shape& shape = WithoutOptional(declared);
    if (scanner.Peek() == '{') return DecodeTable(shape);
    if (scanner.Peek() == TableScanner::StringMark) return DecodeString(shape);
    const std::optional<std::string_view> bare = scanner.ReadBare();
    // `ReadBare` has logged this already, so no second line is written.
    if (!bare) return {};
    Value value = shape.kind == Kind::Map ? Value() : GetValue(*bare, shape);
    return value.IsNone() ? Fail(fmt::format("a bare value is no {}", shape.Name())) : value;
  }

  // A member that is not set keeps its default, but an item has none.
  Value DecodeItem(const Shape& container) {
    // Some steps give no value and leave `isWhole` alone. An empty string, `s000`, does so: it is
    // harmless for a member, but here it makes the whole reading incomplete.
    Value item = DecodeValue(*container.item);
    return item.IsNone() ? Fail() : item;
  }

  Value DecodeString(const Shape& shape) {
    const size_t start = scanner.Position();
    const std::string_view text = scanner.ReadString();
    if (text.empty()) {
      scanner.RefuseValue(start);
      return {};
    }
    // Raised inside an entry, so `ReadTable` logs it and the table around this text ends there.
    if (shape.kind != Kind::Text && shape.kind != Kind::Any) throw Error("a text is no {}", shape.Name());
    return text;
  }

  Value DecodeDic(const Shape& shape) {
    Map map;
    const bool isRead = scanner.ReadTable([&] {
      const Key key = scanner.BeginEntry();
      Value value = DecodeItem(shape);
      if (!value.IsNone()) AddPair(map, shape, key, std::move(value));
      return true;
    });
    // A table that breaks off is dropped with the pairs read so far. One bad item alone only costs
    // its own pair.
    return isRead ? Value(std::move(map)) : Fail();
  }

  Value DecodeList(const Shape& shape) {
    List list;
    const bool isRead = scanner.ReadTable([&] {
      scanner.BeginEntry();
      // A failed item keeps its place: `{1=5,2=s000,3=7}` as a list of integers gives 5, an empty
      // value and 7.
      list.push_back(DecodeItem(shape));
      return true;
    });
    return isRead ? Value(std::move(list)) : Fail();
  }

  Value DecodeEntity(const Shape& shape) {
    std::optional<Draft> draft = Draft::Begin(shape, made);
    if (!draft) {
      // The table must be stepped over even though nothing is made of it, or the next entry would
      // be sought inside it.
      scanner.SkipValue();
      return Fail(fmt::format("no {} can be made of a table", shape.Name()));
    }
    const bool isRead = scanner.ReadTable([&] {
      const auto [key, isString] = scanner.BeginEntry();
      if (const Property* member =
              isString ? draft->Named(key) : draft->Numbered(ParseNumber<int32_t>(key))) {
        draft->Set(*member, DecodeValue(*member->shape));
      } else {
        LogUnknownMember(draft->type, key, scanner.budget);
        scanner.SkipValue();
      }
      return true;
    });
    // After a break a record is lost. An object stays in `made` with the members set so far, but
    // the result does not refer to it.
    return isRead ? draft->Finish() : Fail();
  }

  Value Fail(std::string_view fault) {
    scanner.RefuseTable(fault);
    return Fail();
  }

  // For faults that are logged elsewhere; the overload with a text logs its own.
  Value Fail() {
    isWhole = false;
    return {};
  }

  TableScanner scanner;
  MadeObjects* const made;
};
}  // namespace

bool ParseLuaTable(const LuaTable& luaTable, const Shape& type, Value& result, MadeObjects* made) try {
  result = {};
  TableReader reader(made);
  result = reader.DecodeTable(luaTable, WithoutOptional(type), 1);
  // `DecodeEntity` gives an empty value without clearing `isWhole`. `DecodeValue` notices that for
  // nested tables, but for the outermost one only this test does.
  return reader.isWhole && !result.IsNone();
} catch (const BrokenTable& error) {
  LoggerHelper::Error("Parse LuaTable error: {0}", error.what());
  return false;
}

bool ParseLuaTable(std::string_view inputString, const Shape& type, Value& result, MadeObjects* made) {
  result = {};
  const std::string_view text = Trim(inputString);
  if (!TableScanner::IsBraced(text)) return false;
  const Shape& shape = WithoutOptional(type);
  // Only the outermost shape is held to this; lists and entities may lie inside the map. An empty
  // list can still be read from "{}".
  if (shape.kind != Kind::Map && text != "{}") {
    LoggerHelper::Error("Parse LuaTable error: type is not Dictionary: {0}", type.Name());
    return false;
  }
  TextReader reader(text, made);
  result = reader.DecodeTable(shape);
  // No test for an empty result is needed here, since each way in which the outermost table fails
  // goes through `Fail`.
  return reader.isWhole;
}

void detail::LogMisfit(const Shape& type) {
  LoggerHelper::Error("Parse LuaTable error: what was read makes no {0}", type.Name());
}
}  // namespace CommonUtils
