/*
 * Compares parsed JSON with lists of known members and with the shapes of registered types, and
 * throws at the first thing that doesn't fit. Objects are walked through their components and
 * children; each member's value then goes down through `Check` and `CheckRecord`, which call each
 * other until they reach plain values. The built-in shaders are shared state: `UseShaders` has to
 * fill them before a material written in place can name one.
 */
#include "tools/content_builder/members.h"

#include <algorithm>
#include <set>

#include "foundation/text/json_text.h"
#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "platform/render/material.h"
#include "platform/types/type_registry.h"
#include "tools/content_builder/shape_line.h"

namespace builder {
namespace {
using namespace platform;

constexpr Member PlacementMembers[] = {Member::Of<Vector3>("position"), Member::Of<Vector3>("angles"),
                                       Member::Of<Vector3>("scale")};
constexpr Member ObjectMembers[] = {Member::Of<std::string>("name"),
                                    Member::Of<std::string>("tag"),
                                    Member::Of<int>("layer"),
                                    Member::Of<bool>("active"),
                                    Member::Of<bool>("static"),
                                    Member::Of<Map>("placement"),
                                    Member::Of<std::vector<Map>>("components"),
                                    Member::Of<std::vector<Map>>("children"),
                                    Member::Of<std::vector<std::string>>("shape"),
                                    Member::Of<std::string>("like")};
constexpr Member ComponentMembers[] = {Member::Of<std::string>("type"), Member::Of<Map>("fields")};

// Held as a singleton: replaced by `UseShaders` and read by `Check`. While it is empty, each
// shader that a material in place names is refused.
struct BuiltInShaders {
  Map byName;
};

// The value as the source has it, so that `AtItsPlace` finds it there.
struct Given {
  std::string_view name;
  const Value& value;

  [[noreturn]] void Refuse(std::string_view why) const {
    // Keeps the message short when the value is a whole list or object.
    constexpr size_t Enough = 60;
    throw Error("\"{}\":{}: {}", name, foundation::JsonText(value).substr(0, Enough), why);
  }
};

// The parser keeps the last of two equal names, unseen.
void CheckNames(const JsonView& json, const Value& value) {
  // The value tells a list from an object, while the view still has each member as it was written.
  // So both are walked side by side, items by position and members by name.
  if (const List* items = value.GetIf<List>()) {
    auto item = items->begin();
    for (const JsonView view : json.Items()) CheckNames(view, *item++);
  }
  const Map* members = value.GetIf<Map>();
  if (!members) return;
  std::set<std::string_view> names;
  for (const JsonView view : json.Members()) {
    if (!names.insert(view.Name()).second) Given{view.Name(), view.ToValue()}.Refuse("it is there twice");
    CheckNames(view, *members->Find(view.Name()));
  }
}

std::string MembersOf(const std::type_info& type) {
  std::string names;
  for (const auto& [name, number] : TypeRegistry::Instance().Get(type).constants)
    names += (names.empty() ? "" : ", ") + name;
  return names;
}

// What the value must be in place of what it is. Empty if it fits so far, whatever lies in it.
std::string Misfit(const Value& value, const Shape& shape) {
  const bool isText = value.GetIf<std::string>(), isMap = value.GetIf<Map>(), isList = value.GetIf<List>();
  const auto unless = [](bool fits, std::string_view wanted) { return std::string(fits ? "" : wanted); };
  // Looks at the outermost kind; `Check` goes into the parts afterwards.
  switch (shape.kind) {
    case Shape::Kind::Bool: return unless(value.GetIf<bool>(), "true or false");
    case Shape::Kind::Integer:
    // The range is not looked at here. `ReadRecord` raises for it when the conversion fails.
    case Shape::Kind::Real: return unless(value.To<double>().has_value(), "a number");
    case Shape::Kind::Text: return unless(isText, "a text");
    case Shape::Kind::List: return unless(isList, "a list");
    case Shape::Kind::Map: return unless(isMap, "an object");
    case Shape::Kind::Record: return unless(isMap || isList, "a " + shape.Name());
    case Shape::Kind::Object:
      return unless(value.IsNone() || isText || isMap, "a path, or a record for a new " + shape.Name());
    // An enum may be given as a name or a number. A name has to be among the constants; a number
    // is not compared with them.
    case Shape::Kind::Enum: {
      const bool isKnown =
          isText && TypeRegistry::Instance().Get(*shape.type).constants.Contains(value.As<std::string>());
      return unless(isKnown || value.To<int>(), "one of " + MembersOf(*shape.type));
    }
    default: return "";
  }
}

void Check(const Given& given, const Value& value, const Shape& shape);

// A record may be written as an object, which may leave fields out, or as a list, which has to
// give them all in the order of the type's properties.
void CheckRecord(const Given& given, const Value& value, const Type& type) {
  std::vector<const Property*> fields = type.AllProperties();
  // Class-wide and read-only properties can't be set from a description, so they neither count in
  // a list nor pass as names.
  std::erase_if(fields, [](const Property* field) { return field->isClassWide || !field->isWritable; });
  if (const List* items = value.GetIf<List>()) {
    if (items->size() != fields.size()) given.Refuse(fmt::format("it takes {} values", fields.size()));
    // Items of a list have no name, so an error in one is reported under the record or list as a
    // whole.
    for (size_t i = 0; i < fields.size(); ++i) Check(given, items->at(i), *fields[i]->shape);
    return;
  }
  for (const auto& [member, part] : *value.GetIf<Map>()) {
    const auto field = std::ranges::find(fields, member, &Property::name);
    if (field == fields.end()) Given{member, part}.Refuse("it is no member of " + type.name);
    // Starts anew with the member's own name, so that an error names the innermost member that has
    // one.
    CheckValue(member, part, *(*field)->shape);
  }
}

// The value is the one that is given, or lies in it.
void Check(const Given& given, const Value& value, const Shape& shape) {
  // Null fits an optional; anything else has to fit the shape within.
  if (shape.kind == Shape::Kind::Optional) {
    if (!value.IsNone()) Check(given, value, *shape.item);
    return;
  }
  if (const std::string wanted = Misfit(value, shape); !wanted.empty()) given.Refuse("it must be " + wanted);
  if (shape.kind == Shape::Kind::List) {
    for (const Value& item : *value.GetIf<List>()) Check(given, item, *shape.item);
  } else if (shape.kind == Shape::Kind::Map) {
    for (const auto& [key, item] : *value.GetIf<Map>()) CheckValue(key, item, *shape.item);
  } else if (shape.kind == Shape::Kind::Record) {
    CheckRecord(given, value, TypeRegistry::Instance().Get(*shape.type));
  } else if (shape.kind == Shape::Kind::Object && value.GetIf<Map>()) {
    const Type& type = TypeRegistry::Instance().Get(*shape.type);
    // An object written in place is what `FromDescription` would take, so it is checked as the
    // first parameter of the first such overload. A type without one can be given as a path or
    // null, but not described.
    const std::vector<const Overload*> makers = type.FindOverloads("FromDescription");
    if (makers.empty()) given.Refuse("it must name a " + type.name);
    Check(given, value, *makers.front()->parameters.front());
    // The shape can tell that this is a text, but not that a shader of that name exists.
    const Value* shader = type.cppType == &typeid(Material) ? value.GetIf<Map>()->Find("shader") : nullptr;
    if (shader && !Singleton<BuiltInShaders>().byName.Contains(shader->As<std::string>()))
      Given{"shader", *shader}.Refuse("it is not built in");
  }
}

// Whether one letter is missing, too much or another, or two have changed places.
bool IsSlip(std::string_view word, std::string_view known) {
  // Strips what both words share at the start and the end, and compares what is left. "Colider"
  // and "Collider" share "Col" and "ider", which leaves nothing against "l": one letter is
  // missing. "Camrea" and "Camera" leave "re" against "er": two changed places. Equal words leave
  // nothing on either side and are no slip. The bound `shorter - start` keeps the two shared parts
  // from overlapping.
  const size_t shorter = std::min(word.size(), known.size());
  size_t start = 0, end = 0;  // how much is the same there
  while (start < shorter && word[start] == known[start]) ++start;
  while (end < shorter - start && word[word.size() - 1 - end] == known[known.size() - 1 - end]) ++end;
  const std::string_view wrong = word.substr(start, word.size() - end - start);
  const std::string_view right = known.substr(start, known.size() - end - start);
  return std::max(wrong.size(), right.size()) == 1 ||
         (wrong.size() == 2 && right.size() == 2 && wrong[0] == right[1] && wrong[1] == right[0]);
}

// Null for a component of an upper room, which only the client knows.
const Type* FindComponent(const std::string& name) {
  const Type* found = TypeRegistry::Instance().Find(name);
  if (found && found->componentClass) return found;
  // A name one slip away from a known component is taken for a typing mistake, since passing it on
  // would leave its fields unchecked. Any other unknown name gives null.
  for (const auto& type : TypeRegistry::Instance().All()) {
    if (type->componentClass && IsSlip(name, type->name))
      Given{"type", name}.Refuse(fmt::format("is it {}?", type->name));
  }
  return nullptr;
}

void CheckComponent(const Map& component) {
  CheckMembers(component, ComponentMembers, "a component");
  // `CheckMembers` refuses what is unknown but doesn't miss what is absent, so this needs a test
  // of its own.
  if (!component.Contains("type")) throw Error("a component has no type");
  const Type* type = FindComponent(component.Find("type")->As<std::string>());
  const Value* fields = component.Find("fields");
  // Without a known type there is nothing to compare the fields with.
  if (!type || !fields) return;
  for (const auto& [member, value] : fields->As<Map>()) {
    const Property* field = type->FindProperty(member);
    if (!field || !field->isSaved) Given{member, value}.Refuse("it is no saved field of " + type->name);
    // A lightmap may be named by a text here although the field's own shape is another; that text
    // is passed without a check.
    const bool isLightmap = member == "lightmapIndex" && value.GetIf<std::string>();  // which has a name
    if (!isLightmap) CheckValue(member, value, *field->shape);
  }
}
}  // namespace

Map ReadObject(const std::string& json) {
  const JsonDocument document(json);
  const Value value = document.Root().ToValue();
  if (!value.GetIf<Map>()) throw Error("a description is a JSON object");
  CheckNames(document.Root(), value);
  return value.As<Map>();
}

// Replaces the whole set. It is stored after all descriptions have passed, so an error leaves the
// former set in place.
void UseShaders(const std::string& json) {
  const Map shaders = ReadObject(json);
  for (const auto& [name, description] : shaders)
    CheckValue(name, description, Conversion<ShaderDescription>::shape);
  Singleton<BuiltInShaders>().byName = shaders;
}

// Names that are absent pass; a caller that needs one has to test for it.
void CheckMembers(const Map& members, std::span<const Member> known, std::string_view owner) {
  for (const auto& [name, value] : members) {
    const auto member = std::ranges::find(known, name, &Member::name);
    if (member == known.end()) Given{name, value}.Refuse(fmt::format("it is no member of {}", owner));
    CheckValue(name, value, *member->shape);
  }
}

// The value is both what an error shows and what is looked at first. Deeper calls without a name
// of their own keep the first and move on with the second.
void CheckValue(std::string_view name, const Value& value, const Shape& shape) {
  Check({name, value}, value, shape);
}

void CheckObject(const Map& object) {
  // Settles the kinds of all members first, so that the lists and maps taken with `As` below are
  // what they are taken for.
  CheckMembers(object, ObjectMembers, "an object");
  if (object.Contains("shape")) CheckShape(object);
  if (const Value* placement = object.Find("placement"))
    CheckMembers(placement->As<Map>(), PlacementMembers, "a placement");
  if (const Value* components = object.Find("components")) {
    for (const Value& component : components->As<List>()) CheckComponent(component.As<Map>());
  }
  if (const Value* children = object.Find("children")) {
    // Children pass through the same checks, to any depth.
    for (const Value& child : children->As<List>()) CheckObject(child.As<Map>());
  }
}
}  // namespace builder
