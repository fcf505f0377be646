#pragma once

#include <string>

#include "platform/core/delegate.h"
#include "platform/core/routine.h"

class BreakPointDownload;

// Downloads of the updates. The loading screen shows their progress, which never runs back and ends before
// the result. That is the text of the failure, and empty once the file is in.
namespace loader {
// Fetches the whole file, which appears under its name only once it is whole. `FileDownloadMgr` does the
// work, and its `CancelDownload` ends it at once.
platform::Routine<std::string> FetchFile(std::string url, std::string path);
// The same for who shows the progress himself: `progress` hears of it in each frame. The failure is his to
// log.
platform::Routine<std::string> FetchFile(std::string url, std::string path, platform::Action<float> progress);
// Fetches what the file lacks. `download` must outlive the routine, and is disposed by whoever stops it.
platform::Routine<std::string> ResumeFile(BreakPointDownload& download, std::string url, std::string path);

// The address to fetch a file from: with a query that no cache knows, if the cfg wants updates from their
// source.
std::string ToUpdateUrl(std::string url);
// Ends the progress on the loading screen.
void CloseProgress();
}  // namespace loader
