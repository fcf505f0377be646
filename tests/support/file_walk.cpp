#include "support/file_walk.h"

#include <filesystem>
#include <optional>
#include <utility>

#include "platform/core/singleton.h"

namespace test {
namespace {
std::string_view NameOf(FileFault fault) {
  constexpr std::string_view Names[] = {"full disk", "locked file", "stop"};
  return Names[static_cast<int>(fault)];
}

// Runs `whileDown` when the last destructor of the old world has ended and the new one has not begun.
void RestartAround(WorldTest& world, std::function<void()> whileDown) {
  struct Last {
    ~Last() {
      platform::DestroySingletons();  // those that are older than this one
      call();
    }
    std::function<void()> call;
  };
  platform::Singleton<Last>().call = std::move(whileDown);
  world.Restart();
}

void Empty(const std::filesystem::path& folder) {
  std::filesystem::remove_all(folder);
  std::filesystem::create_directory(folder);
}

// False if there was no operation of that number.
bool RunOnce(const FileWalk& walk, WorldTest& world, FileFault fault, size_t number) {
  RestartAround(world, [&] { Empty(world.DataFolder()); });
  walk.prepare();

  std::optional<FileProbe> probe(walk.exemptFolder);
  probe->Arm(fault, number);
  try {
    walk.act();
  } catch (...) {
    if (!probe->Victim()) throw;
  }

  std::optional<std::string> victim;
  RestartAround(world, [&] {
    victim = probe->Victim();
    probe.reset();
    if (victim) world.TakeLog();
  });

  SCOPED_TRACE(victim ? fmt::format("{} at file operation {}: {}", NameOf(fault), number, *victim)
                      : "undisturbed");
  EXPECT_NO_THROW(walk.check());
  EXPECT_THAT(world.TakeLog(), testing::IsEmpty());
  return victim.has_value();
}
}  // namespace

void FileWalk::Run(WorldTest& world) const {
  EXPECT_THAT(world.TakeLog(), testing::IsEmpty());  // or the first run would drop these lines with its own
  for (const FileFault fault : faults) {
    size_t number = 1;
    while (RunOnce(*this, world, fault, number)) ++number;
    ASSERT_GT(number, 1u) << "the walk met no file operation";
  }
}
}  // namespace test
