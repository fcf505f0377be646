/*
 * Stores each remote method once, shared by an id table and a name table, and looks it up in
 * either.
 */
#include "net/definitions/entity_def.h"

#include <utility>

namespace {
template <class Key> const EntityDefMethod* FindIn(const auto& methods, const Key& key) {
  const auto* method = methods.Find(key);
  return method ? method->get() : nullptr;
}
}  // namespace

bool EntityDef::Methods::Add(EntityDefMethod method) {
  const auto shared = std::make_shared<const EntityDefMethod>(std::move(method));
  const bool isNewId = ByID.Add(shared->FuncID, shared);
  // ByName.Add stands first, since && would skip it after a taken id.
  return ByName.Add(shared->FuncName, shared) && isNewId;
}

const EntityDefMethod* EntityDef::Methods::Find(uint16_t id) const { return FindIn(ByID, id); }
const EntityDefMethod* EntityDef::Methods::Find(std::string_view name) const { return FindIn(ByName, name); }
