#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/log/log_level.h"
#include "platform/types/type.h"

namespace engine {
// All code is linked in, and no file is ever run: a code library only names the classes that it offers, one
// a line, and these come from the type registry.
class CodeLibrary {
 public:
  // Raises for bytes that are anything else, such as those that a wrong key leaves.
  explicit CodeLibrary(std::string_view bytes);
  // A loose file, as it is. Raises if it is missing.
  static CodeLibrary FromFile(std::string_view path);
  // A library of the package, where all are zipped and enciphered. None, with a line in the log, if it is
  // missing or damaged.
  static std::optional<CodeLibrary> FromPackage(std::string_view name,
                                                LogLevel levelIfMissing = LogLevel::INFO);

  bool Offers(std::string_view className) const;
  // As `FindLinkedClass`, but raises for a class that this library does not offer.
  const platform::Type* GetClass(std::string_view className) const;

 private:
  std::vector<std::string> classNames;
};

// Null, with an error line, if the program has no class of that name.
const platform::Type* FindLinkedClass(std::string_view className);
}  // namespace engine
