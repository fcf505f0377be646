#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the player chose last.
struct LocalSettings {
  void Copy(const LocalSettings& other) { *this = other; }
  bool operator==(const LocalSettings&) const = default;

  std::string SelectedCharacter;
  int32_t SelectedServerID = 0;
  std::string UserAccount;
  std::string SelectedServerTemp;
};

class SerializableTypeExtensions {
 public:
  // False if there is no file. Raises for one that holds anything else; `settings` then stays as it is.
  static bool Init(LocalSettings& settings, std::string_view absolutePath);
  // Nothing is written while the client runs in memory.
  static void Save(const LocalSettings& settings, std::string_view absolutePath);
};
