#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "net/codec/v_object.h"
#include "platform/data/ordered_map.h"

// One remote method.
struct EntityDefMethod {
  uint16_t FuncID = 0;
  std::string FuncName;
  std::vector<const VObject*> ArgsType;
};

// One attribute.
struct EntityDefProperties {
  std::string Name;
  const VObject* VType = nullptr;  // null when the definition names no type
  bool CacheTag = false;           // the registry pools entities by its value
};

// What servers and client agree on about one type of entity. It is shared: whoever holds one keeps it, and
// all that were loaded with it, also when they are loaded anew.
struct EntityDef {
  // The methods of one kind that the client may call or hear. Their ids are their places in the definition.
  struct Methods {
    // False for a name or an id that was taken. A name that comes twice finds the first method.
    bool Add(EntityDefMethod method);
    const EntityDefMethod* Find(uint16_t id) const;
    const EntityDefMethod* Find(std::string_view name) const;

    platform::OrderedMap<uint16_t, std::shared_ptr<const EntityDefMethod>> ByID;
    platform::OrderedMap<std::string, std::shared_ptr<const EntityDefMethod>> ByName;
  };

  // These find a method by id or by name. Null if neither the type nor one of its ancestors has it.
  const EntityDefMethod* TryGetClientMethod(const auto& key) const { return Find(&EntityDef::Client, key); }
  const EntityDefMethod* TryGetBaseMethod(const auto& key) const { return Find(&EntityDef::Base, key); }
  const EntityDefMethod* TryGetCellMethod(const auto& key) const { return Find(&EntityDef::Cell, key); }

  const EntityDef* Parent() const { return Ancestors.empty() ? nullptr : Ancestors.front(); }

  uint16_t ID = 0;  // the type's place in the list, from 1
  std::string Name;
  std::string ParentName;
  std::vector<const EntityDef*> Ancestors;  // the nearest first, each once, and not itself
  bool BHasCellClient = true;
  // The type's own attributes, without those of its ancestors, by their places in the definition and in its
  // order.
  platform::OrderedMap<uint16_t, std::shared_ptr<EntityDefProperties>> Properties;
  Methods Client;
  Methods Base;
  Methods Cell;

 private:
  template <class Key> const EntityDefMethod* Find(Methods EntityDef::*kind, const Key& key) const {
    if (const EntityDefMethod* method = (this->*kind).Find(key)) return method;
    for (const EntityDef* ancestor : Ancestors) {
      if (const EntityDefMethod* method = (ancestor->*kind).Find(key)) return method;
    }
    return nullptr;
  }
};
