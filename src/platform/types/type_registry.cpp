#include "platform/types/type_registry.h"

#include "platform/core/singleton.h"

namespace platform {
TypeRegistry& TypeRegistry::Instance() { return Singleton<TypeRegistry>(); }

const Type* TypeRegistry::Find(std::string_view name) const {
  const auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

const Type* TypeRegistry::Find(const std::type_info& type) const {
  const auto found = byClass.find(type);
  return found == byClass.end() ? nullptr : found->second;
}

const Type& TypeRegistry::Get(std::string_view name) const {
  if (const Type* type = Find(name)) return *type;
  throw Error("unknown type \"{}\"", name);
}

const Type& TypeRegistry::Of(const Object& object) const {
  if (const Type* exact = Find(typeid(object))) return *exact;
  const Type*& nearest = nearestBases[typeid(object)];
  if (nearest) return *nearest;
  for (const auto& type : types) {
    if (type->isOfClass && type->isOfClass(object)) nearest = type.get();  // a base comes before its heirs
  }
  return nearest ? *nearest : Get(typeid(object));
}

Type& TypeRegistry::Insert(std::string_view name, const std::type_info& cppType, Type::Kind kind) {
  if (Find(name) || Find(cppType)) throw Error("{} is registered twice", name);
  Type& type = *types.emplace_back(std::make_shared<Type>());
  type.name = type.scriptName = name;
  type.kind = kind;
  type.cppType = &cppType;
  byName[type.name] = byClass[cppType] = &type;
  nearestBases.clear();
  return type;
}

Type& TypeRegistry::Edit(const std::type_info& type) const {
  const auto found = byClass.find(type);
  if (found == byClass.end()) throw Error("{} is not registered", ClassName(type));
  return *found->second;
}
}  // namespace platform
