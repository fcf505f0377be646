#pragma once

#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/types/type.h"

namespace platform {
template <class T> class Rows;

// All types that are known by name. Each room's `RegisterTypes` fills it at start-up, bases first; from then
// on any thread may read it. Whoever registers includes script/binding.h, which shows how.
class TypeRegistry {
 public:
  static TypeRegistry& Instance();

  // A class derived from `Object` names its nearest registered base. A record or a facade names none.
  template <class T, class Base = void> Rows<T> Add(std::string_view name);
  // More rows for a class that another file has added.
  template <class T> Rows<T> Extend();
  // For tests: the name stands for this class from now on, whatever it stood for.
  template <class T, class Base = void> Rows<T> Replace(std::string_view name);
  template <class E>
  void AddEnum(std::string_view name, std::initializer_list<std::pair<std::string_view, E>> members);
  // `LiveList<T>`.
  template <class T> void AddLiveList(std::string_view name);

  // `Find` gives null for what is not registered, `Get` raises.
  const Type* Find(std::string_view name) const;
  const Type* Find(const std::type_info& type) const;
  const Type& Get(std::string_view name) const;
  const Type& Get(const std::type_info& type) const { return Edit(type); }
  // The object's class, or its nearest base that is registered. Main thread only.
  const Type& Of(const Object& object) const;

  // In the order of registration. A Lua state shares them, since it may outlive the registry.
  const std::vector<std::shared_ptr<Type>>& All() const { return types; }

 private:
  Type& Insert(std::string_view name, const std::type_info& type, Type::Kind kind);
  Type& Edit(const std::type_info& type) const;

  std::vector<std::shared_ptr<Type>> types;
  std::map<std::string, Type*, std::less<>> byName;
  std::unordered_map<std::type_index, Type*> byClass;
  mutable std::unordered_map<std::type_index, const Type*> nearestBases;
};
}  // namespace platform
