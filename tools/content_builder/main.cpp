// content_builder SOURCES TARGET: turns the content's text into what the client reads.

#include <fmt/core.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "platform/core/error.h"
#include "platform/files/files.h"
#include "tools/content_builder/steps.h"

namespace builder {
namespace {
using platform::Files;

// The builder's own part of the target. It touches nothing else there.
constexpr const char* BuiltFolders[] = {"resources/", "files/", "libraries/", "StreamingAssets/", "server/"};

// Only what has changed is written.
void Update(const std::string& root, const FileSet& built) {
  FileSet old;
  for (const char* folder : BuiltFolders) old.merge(ReadTree(root, folder));
  for (const auto& [path, bytes] : old) {
    if (!built.contains(path)) Files::Delete(root + path);
  }
  Files::MakeFolders(root);
  for (const auto& [path, bytes] : built) {
    if (const auto known = old.find(path); known != old.end() && known->second == bytes) continue;
    Files::MakeFolders(root + path.substr(0, path.rfind('/')));
    Files::Replace(root + path, bytes);
  }
}

void Run(const std::string& sourceFolder, const std::string& targetFolder) {
  if (!Files::IsFolder(sourceFolder)) throw platform::Error("there is no folder {}", sourceFolder);
  if (Files::Exists(targetFolder) && std::filesystem::equivalent(sourceFolder, targetFolder)) {
    throw platform::Error("building into the sources would delete some of them");
  }
  Update(targetFolder + "/", Build(ReadSources(sourceFolder + "/")));
}
}  // namespace
}  // namespace builder

int main(int count, char** arguments) try {
  if (count != 3) throw platform::Error("Usage: content_builder SOURCES TARGET");
  builder::Run(arguments[1], arguments[2]);
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return EXIT_FAILURE;
}
