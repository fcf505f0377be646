/*
 * Gives package tests a fixture that writes, opens and updates the client's package through the
 * single VornFileSystem instance. Install puts a ready file in place, and Update runs a whole
 * update around Save, from opening to closing.
 */
#pragma once

#include <string>
#include <string_view>

#include "loader/package/vorn_file_system.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/packages.h"

namespace test {
// The client's package, in the data folder.
class PackageTest : public GameTest {
 protected:
  static VornFileSystem& Package() { return VornFileSystem::Instance(); }
  static std::string Path() { return DataPath(VornFileSystem::FILE_NAME()); }
  static std::string BackUpPath() { return DataPath(VornFileSystem::BACK_UP()); }

  // Leaves it open.
  static void Install(const Entries& entries) {
    platform::Files::Write(Path(), PackageOf(entries));
    // An open package may still have the index of the file just overwritten, so it is closed
    // before Init reads the new one.
    Package().Close();
    Package().Init(Path());
  }

  // In pieces whose ends fall anywhere in the key.
  static void Save(std::string_view name, std::string_view bytes, int64_t declaredSize) {
    constexpr size_t PieceSize = 701;
    IndexInfo record = Package().BeginSaveFile(name, declaredSize);
    for (size_t done = 0; done < bytes.size(); done += PieceSize)
      Package().WriteFile(record, bytes.substr(done, PieceSize));
    Package().EndSaveFile(record);
  }

  static void Update(const Entries& entries) {
    Package().Open();
    // The index is backed up before the first save changes data, and the backup goes only once the
    // new index is written, so a stop in between leaves the old index to return to.
    Package().GetAndBackUpIndexInfo();
    for (const auto& [name, bytes] : entries) Save(name, bytes, std::ssize(bytes));
    Package().SaveIndexInfo();
    Package().CleanBackUpIndex();
    Package().Close();
  }

  static std::string Letters(size_t count, char first = 'a') {
    std::string letters;
    // Repeats every 13 letters, which does not divide 512, so neighbouring pages differ.
    for (size_t place = 0; place < count; ++place) letters += static_cast<char>(first + place % 13);
    return letters;
  }
};
}  // namespace test
