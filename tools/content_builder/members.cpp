#include "tools/content_builder/members.h"

#include <algorithm>
#include <set>

#include "platform/data/json.h"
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

// The parser keeps the last of two equal names, unseen.
void CheckNames(const JsonView& json, const Value& value) {
  if (const List* items = value.GetIf<List>()) {
    auto item = items->begin();
    for (const JsonView view : json.Items()) CheckNames(view, *item++);
  }
  const Map* members = value.GetIf<Map>();
  if (!members) return;
  std::set<std::string_view> names;
  for (const JsonView view : json.Members()) {
    if (!names.insert(view.Name()).second) throw Error("\"{}\" is there twice", view.Name());
    CheckNames(view, *members->Find(view.Name()));
  }
}

bool Fits(const Value& value, const Shape& shape) {
  switch (shape.kind) {
    case Shape::Kind::Bool: return value.GetIf<bool>();
    case Shape::Kind::Integer:
    case Shape::Kind::Real: return value.To<double>().has_value();
    case Shape::Kind::Text: return value.GetIf<std::string>();
    case Shape::Kind::Enum: {
      const auto* name = value.GetIf<std::string>();
      return name ? TypeRegistry::Instance().Get(*shape.type).constants.Contains(*name)
                  : value.To<int>().has_value();
    }
    case Shape::Kind::List: return value.GetIf<List>();
    case Shape::Kind::Map: return value.GetIf<Map>();
    case Shape::Kind::Record: return value.GetIf<Map>() || value.GetIf<List>();
    // A path, or a record that describes an asset.
    case Shape::Kind::Object: return value.IsNone() || value.GetIf<std::string>() || value.GetIf<Map>();
    default: return true;
  }
}

void CheckRecord(std::string_view name, const Value& value, const Type& type) {
  std::vector<const Property*> fields = type.AllProperties();
  std::erase_if(fields, [](const Property* field) { return field->isClassWide || !field->isWritable; });
  if (const List* items = value.GetIf<List>()) {
    if (items->size() != fields.size()) throw Error("\"{}\" takes {} values", name, fields.size());
    for (size_t i = 0; i < fields.size(); ++i) CheckValue(name, items->at(i), *fields[i]->shape);
    return;
  }
  for (const auto& [member, part] : *value.GetIf<Map>()) {
    const auto field = std::ranges::find(fields, member, &Property::name);
    if (field == fields.end()) throw Error("\"{}\" is no member of {}", member, type.name);
    CheckValue(member, part, *(*field)->shape);
  }
}

void CheckComponent(const Map& component) {
  CheckMembers(component, ComponentMembers, "a component");
  const Value *name = component.Find("type"), *fields = component.Find("fields");
  if (!name) throw Error("a component has no \"type\"");
  const Type* type = TypeRegistry::Instance().Find(name->As<std::string>());
  if (!type || !fields) return;
  for (const auto& [member, value] : fields->As<Map>()) {
    const Property* field = type->FindProperty(member);
    if (!field || !field->isSaved) throw Error("\"{}\" is no saved field of {}", member, type->name);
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

void CheckMembers(const Map& members, std::span<const Member> known, std::string_view owner) {
  for (const auto& [name, value] : members) {
    const auto member = std::ranges::find(known, name, &Member::name);
    if (member == known.end()) throw Error("\"{}\" is no member of {}", name, owner);
    CheckValue(name, value, *member->shape);
  }
}

void CheckValue(std::string_view name, const Value& value, const Shape& shape) {
  if (shape.kind == Shape::Kind::Optional) {
    if (!value.IsNone()) CheckValue(name, value, *shape.item);
    return;
  }
  if (!Fits(value, shape)) throw Error("\"{}\" must be {}, not {}", name, shape.Name(), value.Describe());
  if (shape.kind == Shape::Kind::List) {
    for (const Value& item : *value.GetIf<List>()) CheckValue(name, item, *shape.item);
  } else if (shape.kind == Shape::Kind::Map) {
    for (const auto& [key, item] : *value.GetIf<Map>()) CheckValue(key, item, *shape.item);
  } else if (shape.kind == Shape::Kind::Record) {
    CheckRecord(name, value, TypeRegistry::Instance().Get(*shape.type));
  } else if (shape.kind == Shape::Kind::Object && value.GetIf<Map>()) {
    const Type& type = TypeRegistry::Instance().Get(*shape.type);
    const std::vector<const Overload*> makers = type.FindOverloads("FromDescription");
    if (makers.empty()) throw Error("\"{}\" must name a {}", name, type.name);
    CheckValue(name, value, *makers.front()->parameters.front());
  }
}

void CheckObject(const Map& object) {
  CheckMembers(object, ObjectMembers, "an object");
  if (object.Contains("shape")) CheckShape(object);
  if (const Value* placement = object.Find("placement"))
    CheckMembers(placement->As<Map>(), PlacementMembers, "a placement");
  if (const Value* components = object.Find("components")) {
    for (const Value& component : components->As<List>()) CheckComponent(component.As<Map>());
  }
  if (const Value* children = object.Find("children")) {
    for (const Value& child : children->As<List>()) CheckObject(child.As<Map>());
  }
}
}  // namespace builder
