#pragma once

#include <string>
#include <string_view>

#include "platform/core/routine.h"

namespace loader {
// Whether a downloaded file is the one that the server means, by its MD5. White space around `md5` and letter
// case don't count, and the empty text fits no file. A wrong file is deleted, with an error line: `complaint`
// with `name`, the digest that was wanted and the one that was found.
platform::Routine<bool> HasDigest(std::string path, std::string md5, std::string_view complaint,
                                  std::string name);
}  // namespace loader
