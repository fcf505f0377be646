#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/files/file.h"

namespace platform {
// The new bytes of a file, written in pieces to a draft beside it. Until `Commit` the file is untouched, and
// without one the draft is deleted. A draft that a stop left behind goes with the next replacement of the
// same file. Of several replacements at once the last to commit wins.
class Replacement {
 public:
  explicit Replacement(std::string_view path);
  ~Replacement();
  Replacement(const Replacement&) = delete;
  Replacement& operator=(const Replacement&) = delete;

  void Write(std::string_view piece);
  // Puts the new file in place of the old one. No write may follow.
  void Commit();

 private:
  static File ClaimDraft(std::string_view path);

  std::string path;
  std::optional<File> draft;  // none once committed
};
}  // namespace platform
