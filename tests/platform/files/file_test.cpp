#include "platform/files/file.h"

#include <thread>

#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_probe.h"
#include "support/world_test.h"

namespace platform {
namespace {
using namespace std::string_literals;

struct OpenFiles : test::WorldTest {
  const std::string path = test::DataPath("file");
};
using OpenFileThreads = OpenFiles;

TEST_F(OpenFiles, TheModeSaysWhatBecomesOfTheOldBytes) {
  const std::pair<File::Mode, std::string> cases[] = {
      {File::Mode::Update, "ab345"}, {File::Mode::Overwrite, "ab"}, {File::Mode::Append, "12345ab"}};
  for (const auto& [mode, expected] : cases) {
    Files::Delete(path);
    File::OpenToWrite(path, mode).Write("12345");
    File file = File::OpenToWrite(path, mode);
    file.Write("a");
    file.Write("b");
    EXPECT_EQ(Files::Read(path), expected);
  }
}

TEST_F(OpenFiles, AReaderSeesAtOnceWhatAWriterDoes) {
  File writer = File::OpenToWrite(path, File::Mode::Update);
  File reader = File::OpenToRead(path).value();
  writer.Write("abcdef");
  writer.WriteAt(8, "XYZ");
  writer.Write("g");
  writer.Truncate(10);
  EXPECT_EQ(reader.Size(), 10u);

  std::string buffer(6, '-');
  EXPECT_EQ(reader.Read(buffer), 6u);
  EXPECT_EQ(reader.ReadAt(1, buffer), 6u);
  EXPECT_EQ(buffer, "bcdefg");
  EXPECT_EQ(reader.Read(buffer), 4u);
  EXPECT_EQ(buffer, "g\0XYfg"s);
  EXPECT_EQ(reader.ReadAt(11, buffer), 0u);
}

TEST_F(OpenFiles, WritesThatCannotGoWhereTheyShouldRaise) {
  test::FileProbe probe;
  File file = File::OpenToWrite(path, File::Mode::Append);
  file.Write("kept");
  EXPECT_THROW(file.WriteAt(0, "x"), FileError);
  file = File::OpenToRead(path).value();
  EXPECT_THROW(file.Write("x"), FileError);

  probe.Arm(test::FileFault::Stop);
  file = File::OpenToWrite(path, File::Mode::Update);
  EXPECT_THROW(file.WriteAt(0, "x"), FileError);
  EXPECT_THROW(file.Truncate(0), FileError);
  EXPECT_EQ(Files::Read(path), "kept");
}

TEST_F(OpenFileThreads, ShareOneFileByPositions) {
  constexpr size_t PageSize = 512, Writers = 4, Pages = 200;
  File file = File::OpenToWrite(path, File::Mode::Update);
  std::vector<std::jthread> writers;
  for (size_t first = 0; first < Writers; ++first) {
    writers.emplace_back([&, first] {
      for (size_t page = first; page < Pages; page += Writers) {
        const std::string written(PageSize, static_cast<char>(page));
        std::string read(PageSize, '-');
        file.WriteAt(page * PageSize, written);
        file.ReadAt(page * PageSize, read);
        EXPECT_EQ(read, written);
      }
    });
  }
  writers.clear();
  EXPECT_EQ(file.Size(), Pages * PageSize);
}
}  // namespace
}  // namespace platform
