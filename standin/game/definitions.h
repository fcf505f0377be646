#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "standin/game/wire_type.h"

namespace standin {
struct Method {
  uint16_t id = 0;
  std::string name;
  std::vector<const WireType*> arguments;
};

struct Attribute {
  uint16_t id = 0;
  std::string name;
  const WireType* type = nullptr;
};

// The calls in one direction that a type has itself or inherits.
class Methods {
 public:
  explicit Methods(std::vector<Method> own);
  // A call that is there hides one with the same id or name.
  void Inherit(const Methods& ancestor);

  const Method* Find(uint16_t id) const;
  // Null also for one whose id now stands for another.
  const Method* Find(std::string_view name) const;

 private:
  void Add(const std::vector<Method>& methods);

  std::vector<Method> own;
  std::map<uint16_t, Method> byId;
  std::map<std::string, uint16_t, std::less<>> byName;
};

// What a client knows of a type of entities.
struct EntityType {
  const Attribute& GetAttribute(std::string_view attribute) const;

  uint16_t id;
  std::string name;
  std::string parent;
  std::vector<Attribute> attributes;
  Methods client;
  Methods base;
  Methods cell;
};

// The entity definitions, as a server reads them that shares the files with its clients.
class Definitions {
 public:
  explicit Definitions(const std::string& folder);

  // Raises for a name that clients don't know.
  const EntityType& Get(std::string_view type) const;
  // Whether any type has a call of that name for the server.
  bool HasServerCall(std::string_view name) const;
  // The digest of the files that clients read, in 32 lower-case hexadecimal digits.
  const std::string& Digest() const { return digest; }

 private:
  const EntityType* Find(std::string_view type) const;

  std::vector<EntityType> types;
  std::string digest;
};
}  // namespace standin
