#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/system/system_config.h"
#include "platform/core/delegate.h"

namespace loader {
// Cfg files that lead from one to the next. Logs through `DriverLogger` alone.
class CfgChain {
 public:
  static constexpr int MaxFiles = 32;

  // An entry whose value is the URL of the next file.
  struct Redirect {
    enum class Gathered { Stays, IsDropped };

    std::string key;
    Gathered gathered;
    std::string_view logText = {};  // a literal; the URL follows it
  };

  // `isWhole`: the last file was reached, and there is an entry. The table holds what was gathered even so.
  using Answer = platform::Action<bool /*isWhole*/, foundation::CfgTable>;

  // Follows the files from `url` on, gathers their entries in a new table, in which the first value of a key
  // wins, and answers once. Each file leads on by the first of `redirects` that it has, and that was not yet
  // followed from it.
  static void Walk(std::string_view url, std::vector<Redirect> redirects, Answer answer);

  // The entries of one file, of which the last of a key wins. What is no XML is logged, and has none.
  static foundation::CfgTable LoadCfgInfoList(std::string_view text, std::string_view source);
  // The key that redirects clients of this program version, "V1.3.0", by a built-in version record.
  static std::optional<std::string> FindVersionKey(std::string_view recordName);
};
}  // namespace loader
