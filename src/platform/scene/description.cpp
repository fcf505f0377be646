/*
 * Turns a JSON description into a template tree in two passes. The first walks the objects depth
 * first, sets their own members, adds their components and notes the fields of each. The second
 * sets those fields, replacing paths with objects or components and records with newly made
 * assets. Errors have two outcomes: those raised inside LeaveOutOnError are logged and cost one
 * item, while others reach MakeTemplate, which destroys the tree and raises again with the source
 * in front.
 */
#include "platform/scene/description.h"

#include <vector>

#include "platform/data/json.h"
#include "platform/types/conversion.h"
#include "platform/types/type_registry.h"

namespace platform {
namespace {
// The result refers into `value`, so it lives no longer than that. For the message, a default T is
// described in order to name the expected kind.
template <class T> const T& Expect(const Value& value, std::string_view what) {
  if (const T* match = value.GetIf<T>()) return *match;
  throw Error("{} must be {}, not {}", what, Value(T()).Describe(), value.Describe());
}

// Unlike Expect, this goes through the conversion rules of T and returns a new value, so the JSON
// need not hold a T itself.
template <class T> T Convert(const Value& value, std::string_view what) {
  if (const std::optional<T> converted = FromValue<T>(value)) return *converted;
  throw Error("{} must be {}, not {}", what, Conversion<T>::shape.Name(), value.Describe());
}

class Reader {
 public:
  Reader(SceneObject& root, std::string_view source) : root(root), source(source) {}

  void Read(const Value& description) {
    ReadObject(root, description);
    for (const auto& [component, fields] : components) {  // only now, since a field may name any part
      // Each field has its own guard, so one that fails leaves the other fields of the same
      // component to be set.
      for (const auto& [name, value] : *fields) LeaveOutOnError([&] { ReadField(*component, name, value); });
    }
  }

 private:
  // Errors of conversion in here are not caught on the way, so a wrong "layer" ends the whole
  // reading, whereas an unknown member is only logged.
  void ReadObject(SceneObject& object, const Value& description) {
    const Map& members = Expect<Map>(description, "an object");
    for (const auto& [member, value] : members) {
      if (member == "name") {
        object.SetName(Convert<std::string>(value, member));
      } else if (member == "tag") {
        object.tag = Convert<std::string>(value, member);
      } else if (member == "layer") {
        object.SetLayer(Convert<int>(value, member));
      } else if (member == "active") {
        object.SetActive(Convert<bool>(value, member));
      } else if (member == "static") {
        object.isStatic = Convert<bool>(value, member);
      } else if (member == "placement") {
        ReadPlacement(object.GetTransform(), Expect<Map>(value, member));
      } else if (member == "components") {
        for (const Value& item : Expect<List>(value, member))
          ReadComponent(object, Expect<Map>(item, "a component"));
      } else if (member != "children") {
        LeaveOutMember(member);
      }
    }

    // Last wherever they stand, since the order of creation is that of the frame's calls.
    const Value* children = members.Find("children");
    if (!children) return;
    // Each child is read with its whole subtree before the next is created. With children A and B,
    // where A holds A1, the order is A, A1, B. The name is empty until the child's own "name" is
    // read.
    for (const Value& child : Expect<List>(*children, "children"))
      ReadObject(*SceneObject::Create("", object), child);
  }

  void ReadPlacement(Transform& transform, const Map& placement) const {
    for (const auto& [member, value] : placement) {
      if (member == "position") {
        transform.SetLocalPosition(Convert<Vector3>(value, member));
      } else if (member == "angles") {
        transform.SetLocalEulerAngles(Convert<Vector3>(value, member));
      } else if (member == "scale") {
        transform.SetLocalScale(Convert<Vector3>(value, member));
      } else {
        LeaveOutMember(member);
      }
    }
  }

  void ReadComponent(SceneObject& object, const Map& description) {
    for (const auto& [member, value] : description) {
      if (member != "type" && member != "fields") LeaveOutMember(member);
    }
    const Value* type = description.Find("type");
    // A missing type goes through the same conversion as a default Value, so that the error
    // carries the same wording. This stands outside the guard below and is not merely logged.
    const std::string typeName = Convert<std::string>(type ? *type : Value(), "the type of a component");
    Ref<Component> component;
    // If Add raises, the error is logged, `component` stays null and the fields are dropped with
    // it. The reading then goes on with the next component.
    LeaveOutOnError([&] { component = object.Add(typeName); });
    const Value* fields = description.Find("fields");
    if (component && fields) components.push_back({component, &Expect<Map>(*fields, "fields")});
  }

  // Runs in the second pass, when the tree is complete. The declared shape of the property decides
  // how strings and records in the value are read, so it has to be known before the paths are
  // resolved.
  void ReadField(Component& component, std::string_view name, const Value& value) const {
    const Type& type = TypeRegistry::Instance().Of(component);
    const Property* field = type.FindProperty(name);
    if (!field || !field->isSaved) throw Error("{} has no saved field \"{}\"", type.name, name);
    field->Set(&component, ResolvePaths(value, *field->shape));
  }

  // Puts the objects in place of their paths and records, wherever the shape asks for one.
  Value ResolvePaths(const Value& value, const Shape& shape) const {
    // An optional adds no level to the JSON, so the same value is matched against the shape inside
    // it.
    if (shape.kind == Shape::Kind::Optional) return ResolvePaths(value, *shape.item);
    // A string counts as a path only where an object is wanted; in a field of another shape it
    // stays text. Thus "Post/Hinge" is followed for a reference but kept as it is for a string
    // field.
    if (const auto* path = value.GetIf<std::string>(); path && shape.kind == Shape::Kind::Object) {
      return Follow(*path, *shape.type);
    }
    if (value.GetIf<Map>() && shape.kind == Shape::Kind::Object) return MakeAsset(value, *shape.type);
    const auto resolve = [&](const Value& part, const Shape* partShape) {
      // Without a shape for the part, it is copied unchanged and nothing inside it is looked up.
      return partShape ? ResolvePaths(part, *partShape) : part;
    };
    if (const List* list = value.GetIf<List>()) {
      List resolved;
      for (const Value& item : *list) resolved.push_back(resolve(item, shape.item));
      return resolved;
    }
    if (const Map* map = value.GetIf<Map>()) {
      Map resolved;
      for (const auto& [key, item] : *map) resolved.Add(key, resolve(item, ShapeOfEntry(shape, key)));
      return resolved;
    }
    return value;
  }

  // The entries of a record each have the shape of the property they name, and an unknown key
  // gives null. In other maps all entries share the item shape.
  static const Shape* ShapeOfEntry(const Shape& shape, std::string_view key) {
    if (shape.kind != Shape::Kind::Record) return shape.item;
    const Property* field = TypeRegistry::Instance().Get(*shape.type).FindProperty(key);
    return field ? field->shape : nullptr;
  }

  // The object at the path, or its first component of the class.
  Value Follow(std::string_view path, const std::type_info& wanted) const {
    const Ref<SceneObject> object = path.empty() ? root : root.FindChild(path);
    const Type& type = TypeRegistry::Instance().Get(wanted);
    // The object itself is tried before its components, so a field that wants a SceneObject gets
    // the object, and one that wants a component class gets the first match on it.
    if (object && type.isOfClass(*object)) return object;
    if (const Ref<Component> component = object ? object->Get(type.name) : nullptr) return component;
    throw Error("there is no {} at \"{}\"", type.name, path);
  }

  Value MakeAsset(const Value& record, const std::type_info& wanted) const {
    const Type& type = TypeRegistry::Instance().Get(wanted);
    // The overloads are tried in turn, and one that returns no value passes the record on to the
    // next. The first asset made wins.
    for (const Overload* maker : type.FindOverloads("FromDescription")) {
      std::optional<Value> asset = maker->CallByMessage({&record, 1});
      if (!asset) continue;
      // The root keeps a reference to the asset, which ties it to the template and not only to the
      // field that names it.
      root.madeAssets.Add(asset->As<Ref<Asset>>());
      return *std::move(asset);
    }
    throw Error("this record describes no {}", type.name);
  }

  // Only Error is caught. Any other exception passes through and ends the reading.
  template <class Step> void LeaveOutOnError(Step step) const {
    try {
      step();
    } catch (const Error& error) {
      EngineLog::Error(fmt::format("{}: {}; left out", source, error.what()));
    }
  }

  void LeaveOutMember(std::string_view member) const {
    LeaveOutOnError([&] { throw Error("unknown member \"{}\"", member); });
  }

  // `fields` points into the parsed JSON and owns nothing, so the description must outlive the
  // second pass.
  struct Described {
    Ref<Component> component;
    const Map* fields;
  };

  SceneObject& root;
  const std::string_view source;
  std::vector<Described> components;
};
}  // namespace

Ref<SceneObject> MakeTemplate(std::string_view json, std::string_view source) {
  const Ref<SceneObject> root = SceneObject::CreateTemplate("");
  try {
    // The parsed JSON is a temporary that lives to the end of this statement, which covers both
    // passes of Read and the pointers it keeps.
    Reader(*root, source).Read(ParseJson(json));
  } catch (const std::exception& error) {
    // The half-built tree is destroyed at once, before the error leaves.
    DestroyNow(root);
    throw Error("{}: {}", source, error.what());
  }
  return root;
}
}  // namespace platform
