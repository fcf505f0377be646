#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/crypto/md5_utils.h"
#include "net/definitions/entity_def.h"

// The entity definitions: a list of types, and one file for each type that the client knows. Loaded before
// the first message is handled, on any thread; from then on the main thread reads them.
class DefParser {
 public:
  static DefParser& Instance();

  // A type whose file is no XML is logged and left out. Every other failure is logged, raises a
  // `DefineParseException` and changes nothing; nor does a list without types.
  void InitEntityData();

  // Null if there is none.
  std::shared_ptr<EntityDef> GetEntityByName(std::string_view name) const;
  std::shared_ptr<EntityDef> GetEntityByID(uint32_t id) const;
  const auto& EntitysByName() const { return entitysByName; }

  // The digest of all files but the list, by which the servers see that theirs are the same. None before the
  // first load.
  const std::optional<MD5Utils::Digest>& DefContentMD5() const { return defContentMD5; }

  // Whether a property with these flags is the client's.
  static bool CheckFlags(std::string_view flags);

 private:
  platform::OrderedMap<std::string, std::shared_ptr<EntityDef>> entitysByName;
  platform::OrderedMap<uint32_t, std::shared_ptr<EntityDef>> entitysByID;
  std::optional<MD5Utils::Digest> defContentMD5;
};
