// tour [CHAPTER | all] [options]: what ./run starts.

#include <fmt/core.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

#include "demo/chapters.h"
#include "platform/files/files.h"
#include "platform/files/temporary_folder.h"

namespace demo {
namespace {
using platform::Error;

constexpr std::string_view FirstChapter = "game";  // for whoever names none

// Gives the whole table for "all", and otherwise a span of one that points into the table, so no
// chapter is copied. An unknown name throws, and as Run looks it up before it plays anything, no
// client has started by then.
std::span<const Chapter> Find(std::string_view name) {
  if (name == "all") return Chapters;
  const Chapter* chapter = std::ranges::find(Chapters, name, &Chapter::name);
  if (chapter == std::end(Chapters)) throw Error("there is no chapter \"{}\"; see --list", name);
  return {chapter, 1};
}

// Takes "--pictures DIR" out of the arguments, makes the folder and gives its full path; empty without it.
std::string TakePictureFolder(std::vector<std::string_view>& arguments) {
  const auto option = std::ranges::find(arguments, "--pictures");
  if (option == arguments.end()) return "";
  if (option + 1 == arguments.end()) throw Error("--pictures needs a folder");
  // The folder is read before the erase, which shifts what follows: {"all", "--pictures", "out"}
  // leaves {"all"} for the option parser in Run.
  const std::string folder = std::filesystem::absolute(option[1]);
  arguments.erase(option, option + 2);
  platform::Files::MakeFolders(folder);
  return folder;
}

void Play(const Chapter& chapter, engine::ClientOptions options, const std::string& pictureFolder) {
  // Declared before the tour and outside the condition, so that a new folder outlives the tour.
  // `options` is a copy, so if no data folder is named, each chapter gets a fresh one.
  std::optional<platform::TemporaryFolder> newFolder;
  if (options.dataFolder.empty()) options.dataFolder = newFolder.emplace().Path();

  fmt::print("\n{}: {}\n\n", chapter.name, chapter.title);
  // The folder "/tmp/p" and the chapter "game" give "/tmp/p/game-", which begins the path of each
  // picture. An empty prefix means no pictures.
  Tour tour(options, pictureFolder.empty() ? "" : fmt::format("{}/{}-", pictureFolder, chapter.name));
  try {
    try {
      // The tour throws CutShort at the frame limit. It is caught in here, so that the client is
      // still shut down below and a problem in its log still fails the chapter.
      chapter.play(tour);
    } catch (const Tour::CutShort&) {
      tour.Tell("The client ends here, before the chapter does.");
    }
    tour.ShutDown();
  } catch (const std::exception& error) {
    throw Error("the chapter {} failed: {}", chapter.name, error.what());
  }
}

// For somebody who has just seen the first chapter, and may know no other.
void TellHowToGoOn(const std::string& pictureFolder) {
  fmt::print("\n");
  if (!pictureFolder.empty()) fmt::print("The pictures are {}/{}-*.png\n", pictureFolder, FirstChapter);
  fmt::print("./run --list names the other chapters.\n./run all plays them all.\n");
}

void Run(std::vector<std::string_view> arguments) {
  if (std::ranges::count(arguments, "--list")) {
    for (const Chapter& chapter : Chapters) fmt::print("{:<12}{}\n", chapter.name, chapter.title);
    return;
  }
  const std::string pictureFolder = TakePictureFolder(arguments);
  engine::ClientOptions options;
  options.fast = true;
  const std::vector<std::string_view> names = options.Parse(arguments, 1);
  const std::span<const Chapter> chapters = Find(names.empty() ? FirstChapter : names.front());

  engine::Client::EndOnSignals();
  // A reader that leaves early must not keep the data folder from being deleted.
  std::signal(SIGPIPE, SIG_IGN);
  // An error in one chapter leaves the loop, and the later ones do not play.
  for (const Chapter& chapter : chapters) Play(chapter, options, pictureFolder);
  if (names.empty()) TellHowToGoOn(pictureFolder);
}
}  // namespace
}  // namespace demo

int main(int count, char** arguments) try {
  demo::Run({arguments + 1, arguments + count});
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  // Standard output is buffered, so it is flushed first to keep the error behind what the chapter
  // told.
  std::fflush(stdout);
  fmt::print(stderr, "tour: {}\n", error.what());
  return EXIT_FAILURE;
}
