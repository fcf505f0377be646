/*
 * Selects which properties of a type take part in packing and reading, and tells maps with integer
 * keys from the others.
 */
#include "foundation/table_text/members.h"

namespace foundation {
using platform::Property;
using platform::Type;

std::vector<const Property*> MembersOf(const Type& type, Inherited inherited) {
  std::vector<const Property*> members = type.AllProperties();
  // The type's own rows are the tail: of five rows with two own ones, the first three go.
  if (inherited == Inherited::No) members.erase(members.begin(), members.end() - type.properties.size());
  std::erase_if(members, [&](const Property* member) {
    const bool isCopied = member->isReadable && member->isWritable;
    return member->isClassWide || (type.kind == Type::Kind::Record && !isCopied);
  });
  return members;
}

bool HasIntegerKeys(const platform::Shape& map) {
  return map.key && map.key->type && *map.key->type == typeid(int32_t);
}
}  // namespace foundation
