#pragma once

#include <string>

#include "platform/core/routine.h"

// A player reads no file inside the installed package, so a video is copied out of it once.
namespace loader {
// From the package's URL, unless `path` exists. The copy appears whole. Raises if it cannot be made.
platform::Routine<> CopyVideo(std::string url, std::string path);
// A newer copy, which lies beside the video under the name of a bundle, takes its place.
void TakeNewerVideo(const std::string& path);
}  // namespace loader
