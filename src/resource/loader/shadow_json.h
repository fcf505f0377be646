#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/core/routine.h"
#include "platform/core/singleton.h"
#include "platform/data/value.h"

// Keeps the parsed descriptions, by their keys, to the end.
class ShadowJson {
 public:
  static ShadowJson& Instance() { return platform::Singleton<ShadowJson>(); }

  // Parses beside the frames. This and `Read` raise for what is no JSON object.
  platform::Routine<> ReadJsonDataAsyn(std::string key, std::string text);
  // Parses at once, unless that has been done.
  const platform::Map& Read(std::string_view key, std::string_view text);

  const platform::Map* Find(std::string_view key) const;

 private:
  std::map<std::string, platform::Map, std::less<>> read;
};
