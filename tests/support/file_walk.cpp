#include "support/file_walk.h"

#include <filesystem>
#include <optional>

namespace test {
namespace {
void Empty(const std::filesystem::path& folder) {
  std::filesystem::remove_all(folder);
  std::filesystem::create_directory(folder);
}

// Lets one operation go wrong. False if there was none of that number.
bool RunOnce(const FileWalk& walk, WorldTest& world, FileFault fault, size_t number) {
  world.Restart([&] { Empty(world.DataFolder()); });
  walk.prepare();

  std::optional<FileProbe> probe(walk.exemptFolder.empty() ? world.LogFolder() : walk.exemptFolder);
  probe->Arm(fault, number);
  try {
    walk.act();
  } catch (...) {
    if (!probe->Victim()) throw;
  }

  std::optional<std::string> victim;
  world.Restart([&] {
    victim = probe->Victim();
    probe.reset();
    if (victim) world.TakeLog();
  });

  SCOPED_TRACE(
      victim ? fmt::format("{} at file operation {}: {}", testing::PrintToString(fault), number, *victim)
             : "undisturbed");
  EXPECT_NO_THROW(walk.check());
  EXPECT_THAT(world.TakeLog(), testing::IsEmpty());
  return victim.has_value();
}
}  // namespace

void FileWalk::Run(WorldTest& world) const {
  EXPECT_THAT(world.TakeLog(), testing::IsEmpty());  // else the first run would drop these lines with its own
  for (const FileFault fault : faults) {
    size_t number = 1;
    while (RunOnce(*this, world, fault, number)) ++number;
    ASSERT_GT(number, 1u) << "the walk met no file operation";
  }
}
}  // namespace test
