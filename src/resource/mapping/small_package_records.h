#pragma once

#include <cstdint>
#include <string>

// The rows of a small package's two lists, which are XML.

// A pack that is downloaded during the game.
struct AddtiveResourceData {
  int32_t id = 0;
  std::string PackageName;    // may name a folder, too
  std::string Md5;            // of its zip file, in small letters
  bool IsNecessary = false;   // the player can't reach its level without it
  int32_t Level = 0;          // from which the player needs it
  int64_t FileSize = 0;       // of the zip file, in bytes
  bool IsDownloaded = false;  // known only at run time
};

// Which asset stands in for another while its pack is missing.
struct ResourceMappingData {
  int32_t id = 0;
  std::string SourcePath;
  std::string PackageName;
  std::string TargetPath;  // may be empty
};
