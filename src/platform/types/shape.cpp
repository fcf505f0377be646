#include "platform/types/shape.h"

#include <cstdint>
#include <utility>

#include "platform/types/type_registry.h"

namespace platform {
namespace {
std::string NameOf(const std::type_info& type) {
  constexpr std::pair<const std::type_info*, const char*> Integers[] = {
      {&typeid(int8_t), "int8"},     {&typeid(uint8_t), "uint8"},   {&typeid(int16_t), "int16"},
      {&typeid(uint16_t), "uint16"}, {&typeid(int32_t), "int32"},   {&typeid(uint32_t), "uint32"},
      {&typeid(int64_t), "int64"},   {&typeid(uint64_t), "uint64"},
  };
  for (const auto& [integer, name] : Integers) {
    if (*integer == type) return name;
  }
  const Type* registered = TypeRegistry::Instance().Find(type);
  return registered ? registered->scriptName : ClassName(type);
}
}  // namespace

std::string Shape::Name() const {
  switch (kind) {
    case Kind::Any: return "any value";
    case Kind::Bool: return "bool";
    case Kind::Text: return "text";
    case Kind::Bytes: return "bytes";
    case Kind::List: return "list of " + item->Name();
    case Kind::Map: return fmt::format("map of {} to {}", key->Name(), item->Name());
    case Kind::Optional: return item->Name() + " or nil";
    case Kind::ScriptFunction: return "function";
    case Kind::ScriptTable: return "table";
    default: return NameOf(*type);
  }
}
}  // namespace platform
