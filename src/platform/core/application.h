#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/request.h"

namespace platform {
// What the client asks of the program around it. Main thread only.
class Application {
 public:
  struct Record {
    bool quit = false;
    std::vector<std::string> openedUrls;
    std::vector<std::string> openedFiles;
    int assetUnloads = 0;
    int garbageCollections = 0;
  };

  // The main loop ends after this frame.
  static void Quit();
  static void OpenUrl(std::string url);
  static void OpenFile(std::string path);

  // Both are done in the next frame. They free nothing, since every object and asset has an explicit end.
  static std::shared_ptr<Request> UnloadUnusedAssets();
  static std::shared_ptr<Request> CollectGarbage();

  static const Record& Asked();
};
}  // namespace platform
