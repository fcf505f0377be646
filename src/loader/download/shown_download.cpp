#include "loader/download/shown_download.h"

#include "platform/core/not_built.h"

namespace loader {
using platform::NotBuilt, platform::Routine;

Routine<std::string> FetchFile(std::string, std::string) { throw NotBuilt("FetchFile"); }
Routine<std::string> ResumeFile(BreakPointDownload&, std::string, std::string) {
  throw NotBuilt("ResumeFile");
}
}  // namespace loader
