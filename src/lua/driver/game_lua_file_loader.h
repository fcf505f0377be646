#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/core/object.h"

// Finds and reads the scripts. It remembers to the end both what it has found and what was missing.
class GameLuaFileLoader final : public platform::Object {
 public:
  GameLuaFileLoader();

  // The path ends in ".lua".
  bool Exists(std::string_view path) { return !FindFile(path).empty(); }
  // Raises if the script cannot be read. A file of that bare name in the override folder wins.
  std::string ReadAllBytes(std::string_view path);

  // Whether scripts are read as resources of the game, or else as the loose files of whoever works on them.
  static bool UseFileSystem();

 private:
  // The path of a script; empty if it is missing.
  const std::string& FindFile(std::string_view path);
  // The path in the first search folder that has the script.
  std::string Search(std::string_view path) const;
  std::string FindFileAtExtend(std::string_view path) const;

  const bool useFileSystem = UseFileSystem();
  std::string overrideFolder;  // empty if there is none
  std::unordered_map<std::string, std::string> filePaths;
};
