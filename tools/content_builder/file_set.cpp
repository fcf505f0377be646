#include "tools/content_builder/file_set.h"

#include <string_view>

#include "foundation/text/text_utils.h"

namespace builder {
void AddFile(const std::string& path, std::string bytes, FileSet& files) {
  // Also a hidden name is refused: the next run would not find the file.
  for (const std::string_view name : foundation::Split(path, '/')) {
    if (name.empty() || name.starts_with('.')) throw platform::Error("{} is no plain path", path);
  }
  if (!files.emplace(path, std::move(bytes)).second) throw platform::Error("{} is made twice", path);
}
}  // namespace builder
