#include "tools/content_builder/file_set.h"

#include <string_view>

#include "foundation/text/text_utils.h"
#include "platform/files/files.h"

namespace builder {
void AddFile(const std::string& path, std::string bytes, FileSet& files) {
  // Also a hidden name is refused: the next run would not find the file.
  for (const std::string_view name : foundation::Split(path, '/')) {
    if (name.empty() || name.starts_with('.')) throw platform::Error("{} is no plain path", path);
  }
  if (!files.emplace(path, std::move(bytes)).second) throw platform::Error("{} is made twice", path);
}

FileSet ReadTree(const std::string& root, const std::string& folder) {
  using platform::Files;
  FileSet files;
  for (const std::string& name : Files::List(root + folder)) {
    const std::string path = folder + name;
    if (name.starts_with('.') || name.ends_with('~')) continue;
    if (Files::IsFolder(root + path)) {
      files.merge(ReadTree(root, path + "/"));
    } else {
      files[path] = Files::Read(root + path).value();
    }
  }
  return files;
}
}  // namespace builder
