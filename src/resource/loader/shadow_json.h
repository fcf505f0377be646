#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/core/routine.h"
#include "platform/core/singleton.h"
#include "platform/data/value.h"

// The parsed descriptions, by their keys. They stay to the end.
class ShadowJson {
 public:
  static ShadowJson& Instance() { return platform::Singleton<ShadowJson>(); }

  // Beside the frames. Both raise for what is no JSON object.
  platform::Routine<> ReadJsonDataAsyn(std::string key, std::string text);
  // At once, unless it has been read.
  const platform::Map& Read(std::string_view key, std::string_view text);

  const platform::Map* Find(std::string_view key) const;

 private:
  std::map<std::string, platform::Map, std::less<>> read;
};
