/*
 * Checks that saved settings come back as one whole version or another, that a failed read changes
 * nothing, and that a file copy keeps its bytes. The settings tests share two fixed values and an
 * object to read into. That object starts equal to the second value, so a refused read can be told
 * from one that took the first.
 */
#include "foundation/system/local_settings.h"

#include "foundation/files/file_utils.h"
#include "foundation/system/disk_check.h"
#include "foundation/system/system_config.h"
#include "support/file_walk.h"

namespace foundation {
namespace {
using platform::File;

class LocalSettingsTest : public test::WorldTest {
 protected:
  const std::string path = DataFolder() / "new/settings";
  const LocalSettings first{"Ann", -7, "账号", ""}, second{"Bob", 2, "b", "temp"};
  LocalSettings read = second;
};

TEST_F(LocalSettingsTest, ComeBackWholeWhateverHappens) {
  const auto check = [&] {
    // Clearing the object first keeps the result of an earlier check from passing for this one.
    EXPECT_TRUE(SerializableTypeExtensions::Init(read = {}, path));
    EXPECT_THAT(read, testing::AnyOf(first, second));
  };
  test::FileWalk{.prepare = [&] { SerializableTypeExtensions::Save(first, path); },
                 .act = [&] { SerializableTypeExtensions::Save(second, path); },
                 .check = check}
      .Run(*this);
  EXPECT_EQ(read, second);
}

TEST_F(LocalSettingsTest, StayAsTheyAreWithoutASoundFile) {
  SystemConfig::Instance().IsRunInMemory = true;
  SerializableTypeExtensions::Save(first, path);
  EXPECT_TRUE(std::filesystem::is_empty(DataFolder()));
  EXPECT_FALSE(SerializableTypeExtensions::Init(read, path));

  SystemConfig::Instance().IsRunInMemory = false;
  SerializableTypeExtensions::Save(first, path);
  const std::string bytes = FileUtils::LoadByteFile(path).value();
  // Each proper prefix is tried, from the empty file to one byte short of the whole.
  for (size_t size = 0; size < bytes.size(); ++size) {
    FileUtils::SaveBytes(path, bytes.substr(0, size));
    EXPECT_THAT([&] { SerializableTypeExtensions::Init(read, path); },
                test::Raises("holds no local settings"));
  }
  EXPECT_EQ(read, second);
}

using DiskCheckTest = test::WorldTest;

TEST_F(DiskCheckTest, CopiesMoreThanItsBuffer) {
  const std::string from = DataFolder() / "from", to = DataFolder() / "to";
  // The file is 25,003 bytes long, and its distinct ending shows whether the last piece was copied
  // too.
  const std::string bytes = std::string(25'000, 'a').append("end");
  FileUtils::SaveBytes(from, bytes);
  File entry = File::OpenToRead(from).value(), output = File::OpenToWrite(to, File::Mode::Overwrite);
  DiskCheck().WriteFile(entry, output);
  EXPECT_EQ(FileUtils::LoadByteFile(to), bytes);
}
}  // namespace
}  // namespace foundation
