#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/scene/component.h"

class ProgressBar;

namespace platform {
class WebRequest;
}  // namespace platform

// Shows the progress of downloads and unpacking on the loading screen, and hears the back key. Main thread
// only.
class DownloadProgress final : public platform::Component {
 public:
  // The component that was created last. Null until start-up has added it.
  static platform::Ref<DownloadProgress> instance();

  // Shows a request, and reads its progress by itself.
  void Show(std::string_view url, float progress, std::shared_ptr<platform::WebRequest> www);
  // The next two show one of several files, and then what `UpdateProgress` tells. Sizes are in bytes.
  void ShowDownload(std::string_view fileName, float progress, int32_t current, int32_t total,
                    int64_t fileSize, int64_t totalSize);
  void ShowDecompress(std::string_view fileName, float progress, int32_t current, int32_t total);
  void Close();

  void UpdateProgress(float fraction) { progress = fraction; }
  void UpdateProgress(int32_t current, int32_t total);
  void UpdateProgress(int32_t percentage);

  void ClearWww();
  // A null bar changes nothing.
  void SetProgressBar(platform::Ref<ProgressBar> bar);
  void SetDefaultProgressBar();

 private:
  void OnCreated() override;
  void OnFrame() override;
  void Begin(std::string_view tip, float newProgress, float megabytes,
             std::shared_ptr<platform::WebRequest> request = {});
  void Draw();

  std::shared_ptr<platform::WebRequest> www;
  platform::Ref<ProgressBar> progressBar;
  float progress = 0;
  bool isFinished = true;
};
