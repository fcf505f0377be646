// tour [CHAPTER] [options]: what ./run starts.

#include <fmt/core.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <span>
#include <vector>

#include "demo/chapters.h"
#include "platform/files/temporary_folder.h"

namespace demo {
namespace {
using platform::Error;

std::span<const Chapter> Find(std::string_view name) {
  const Chapter* chapter = std::ranges::find(Chapters, name, &Chapter::name);
  if (chapter == std::end(Chapters)) throw Error("there is no chapter \"{}\"; see --list", name);
  return {chapter, 1};
}

void Play(const Chapter& chapter, engine::ClientOptions options) {
  std::optional<platform::TemporaryFolder> newFolder;
  if (options.dataFolder.empty()) options.dataFolder = newFolder.emplace().Path();

  fmt::print("\n{}: {}\n\n", chapter.name, chapter.title);
  Tour tour(options);
  try {
    try {
      chapter.play(tour);
    } catch (const Tour::CutShort&) {
      tour.Tell("The client ends here, before the chapter does.");
    }
    tour.ShutDown();
    tour.TellWhatIsNotBuilt();
  } catch (const std::exception& error) {
    throw Error("the chapter {} failed: {}", chapter.name, error.what());
  }
}

void Run(std::span<const std::string_view> arguments) {
  if (std::ranges::count(arguments, "--list")) {
    for (const Chapter& chapter : Chapters) fmt::print("{:<12}{}\n", chapter.name, chapter.title);
    return;
  }
  engine::ClientOptions options;
  options.fast = true;
  const std::vector<std::string_view> names = options.Parse(arguments, 1);
  const std::span<const Chapter> chapters = names.empty() ? Chapters : Find(names.front());

  engine::Client::EndOnSignals();
  // A reader that leaves early must not keep the data folder from being deleted.
  std::signal(SIGPIPE, SIG_IGN);
  for (const Chapter& chapter : chapters) Play(chapter, options);
}
}  // namespace
}  // namespace demo

int main(int count, char** arguments) try {
  demo::Run(std::vector<std::string_view>(arguments + 1, arguments + count));
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  std::fflush(stdout);
  fmt::print(stderr, "tour: {}\n", error.what());
  return EXIT_FAILURE;
}
