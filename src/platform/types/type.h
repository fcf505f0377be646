#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "platform/core/object.h"
#include "platform/data/value.h"
#include "platform/types/shape.h"

struct lua_State;

namespace platform {
struct ComponentClass;

// Whether an object is of a class, or of one derived from it.
using ClassTest = bool (*)(const Object&);
template <class T> bool IsOfClass(const Object& object) {
  if constexpr (std::derived_from<Object, T>) {
    return true;
  } else if constexpr (std::is_final_v<T>) {
    return typeid(object) == typeid(T);  // much cheaper than a cast
  } else {
    return dynamic_cast<const T*>(&object) != nullptr;
  }
}

// The object or record whose property is meant. Class-wide properties need none.
class Instance {
 public:
  Instance() = default;
  template <class T> Instance(T* instance) {
    using Plain = std::remove_const_t<T>;
    if constexpr (std::derived_from<T, Object>) {
      object = const_cast<Plain*>(instance);
    } else {
      record = const_cast<Plain*>(instance);
      recordType = &typeid(T);
    }
  }
  // For many properties of one object, which are all of its own type: spares each the look at its class.
  static Instance OfOwnType(const Object& object) {
    Instance instance(&object);
    instance.isOfOwnType = true;
    return instance;
  }

  // Raises if it is of another class.
  template <class T> T& As() const {
    if constexpr (std::derived_from<T, Object>) {
      if (isOfOwnType) return Known<T>();
      if (T* match = dynamic_cast<T*>(object)) return *match;
    } else {
      if (record && *recordType == typeid(T)) return *static_cast<T*>(record);
    }
    throw Error("a property of {} was used on something else", ClassName(typeid(T)));
  }
  // For callers that have checked the class.
  template <class T> T& Known() const {
    if constexpr (std::derived_from<T, Object>) {
      return static_cast<T&>(*object);
    } else {
      return *static_cast<T*>(record);
    }
  }

 private:
  Object* object = nullptr;
  void* record = nullptr;
  const std::type_info* recordType = nullptr;
  bool isOfOwnType = false;
};

// A field, or a getter and a setter. Records travel as maps, by the names of their properties.
class Property {
 public:
  virtual ~Property() = default;

  // `Get` raises for a property that can't be read, and `Set` for one that can't be written or a value that
  // does not fit.
  Value Get(Instance instance) const;
  void Set(Instance instance, const Value& value) const;
  // False in place of raising.
  virtual bool TrySet(Instance instance, const Value& value) const = 0;

  // `Push` and `Read` do the same for scripts, straight to and from their stack. `Read` gives false if the
  // value there does not fit.
  virtual void Push(lua_State* lua, Instance instance) const = 0;
  virtual bool Read(lua_State* lua, int index, Instance instance) const = 0;

  std::string name;
  const Shape* shape = nullptr;
  bool isReadable = false;
  bool isWritable = false;
  bool isSaved = false;  // descriptions set it, and copies take it along
  bool isClassWide = false;
  bool tellsOfEnd = false;  // scripts may read it of a destroyed object, too, and then it is true

 private:
  virtual Value GetValue(Instance instance) const = 0;
};

// One C++ function under the name of a method. Unless it is class-wide, its first parameter is the object.
class Overload {
 public:
  static constexpr int NoFit = -1;

  virtual ~Overload() = default;

  bool Takes(size_t count) const { return count >= required && (hasTail || count <= parameters.size()); }
  // "(SceneObject, int32, [bool])"
  std::string Signature() const;
  // "Add expects (Door, int32) or (Door, text), got (Door, table)"
  static std::string DescribeMisfit(std::span<const Overload* const> overloads,
                                    std::span<const std::string> given);

  // Both calls do nothing if the arguments are of other types. `CallFromScript` gives the number of results,
  // or `NoFit`.
  virtual int CallFromScript(lua_State* lua, int count) const = 0;
  virtual std::optional<Value> CallByMessage(std::span<const Value> arguments) const = 0;

  std::string name;
  std::span<const Shape* const> parameters;
  const Shape* result = nullptr;
  size_t required = 0;  // the others have defaults
  bool hasTail = false;
  bool isHandler = false;  // messages may call it
};

// What scripts, descriptions, copies and messages know of a class, a record or an enumeration.
struct Type {
  enum class Kind { Class, Record, Enum };

  // A property's name may stand only once in a class; methods of one name are overloads.
  void Add(std::string_view member, std::unique_ptr<Property> property);
  void Add(std::string_view member, std::unique_ptr<Overload> overload);

  bool DerivesFrom(const Type& other) const { return this == &other || (base && base->DerivesFrom(other)); }

  // The next three include what the type inherits. Null if there is no such property.
  const Property* FindProperty(std::string_view property) const;
  // The properties of the bases come first.
  std::vector<const Property*> AllProperties() const;
  // The type's own overloads come first.
  std::vector<const Overload*> FindOverloads(std::string_view method) const;
  template <class Visit> void ForEachOverload(std::string_view method, const Visit& visit) const {
    for (const Type* type = this; type; type = type->base) {
      for (const auto& overload : type->methods) {
        if (overload->name == method) visit(*overload);
      }
    }
  }

  std::string name;
  std::string scriptName;
  Kind kind = Kind::Class;
  const std::type_info* cppType = nullptr;
  const Type* base = nullptr;
  bool needsAllFields = false;  // of a record

  ClassTest isOfClass = nullptr;
  // At most one of these is set, for a class that can be made without arguments.
  const ComponentClass* componentClass = nullptr;
  std::unique_ptr<Object> (*make)() = nullptr;

  // The type's own properties, in the order of declaration.
  std::vector<std::unique_ptr<Property>> properties;
  std::vector<std::unique_ptr<Overload>> methods;
  Map constants;  // of an enumeration, its members
};
}  // namespace platform
