#pragma once

#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

namespace engine {
// Texts by id, kept in memory and in one file: a JSON object, rewritten whole at each change. While the
// client runs in memory the file is neither read nor written. Failures are logged, and what is in memory goes
// on.
class CacheFile {
 public:
  explicit CacheFile(std::string path);

  // Null if there is none.
  const std::string* Find(std::string_view id) const { return entries.Find(id); }
  void Set(std::string_view id, std::string entry);

 private:
  using Entries = platform::OrderedMap<std::string, std::string>;

  void Load();
  void Save() const;

  std::string path;
  Entries entries;
  bool isFileKept = false;  // the file couldn't be read, so nothing overwrites it
};
}  // namespace engine
