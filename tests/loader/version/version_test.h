#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "support/boot_test.h"
#include "support/entries.h"

namespace test {
// The text of a version file. Its loading pictures are always of version 1.
std::string Record(std::string_view program, std::string_view resource, std::string_view loader = "1");

// An Android client in release mode, with its screens and a `VersionManager`. Its program ships
// `ShippedEntries` and the record 2, 5, 1.
class VersionTest : public BootTest {
 public:
  const Entries ShippedEntries = {{"main.lua", "new"}, {"added.lua", "added"}};
  const Entries OldEntries = {{"main.lua", "old"}, {"gone.lua", "gone"}};

  // A new world, in which the check has not run yet.
  void Start(Platform platform = Platform::Android);
  // Makes the world that stands such a one.
  void SetUpLoader();
  // `continuations` counts from now on how often the client goes on.
  void BeginCheck(bool isOpen = true);
  // Whether it does so within a few seconds.
  bool Check(bool isOpen = true);

  // As an earlier run would have left them: `OldEntries`, and files beside them.
  void LeaveRecord(std::string_view record) const;
  void LeavePackage() const;
  void LeaveCutShortUpdate() const;
  void LeaveLooseFiles() const;

  // Past the file gate.
  static void Put(const std::string& path, std::string_view bytes);
  static std::string RuntimePath(std::string_view name);
  static const std::string& PackagePath();
  static std::optional<std::string> StoredRecord();
  std::string ZipPath() const { return ContentPath("StreamingAssets/first_pkg.zip"); }
  void ShipZip() const;

  int continuations = 0;

 protected:
  VersionTest();
};
}  // namespace test
