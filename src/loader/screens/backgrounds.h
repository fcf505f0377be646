#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "loader/screens/progress_bar_info.h"
#include "platform/core/singleton.h"
#include "platform/types/live_list.h"

namespace platform {
class Image;
class Sprite;
class Texture;
}  // namespace platform

namespace loader {
// The pictures of the loading screen. They are loaded ahead, so that no show waits for one, and two are kept.
class Backgrounds final : public platform::Object {
 public:
  // Set from the first download of newer pictures until they are recorded; after a failure, to the end of the
  // run. While it is, no picture is prepared.
  static bool& ProgressBarDownloading() { return platform::Singleton<Shared>().isDownloading; }

  // The flag belongs to the screen that shows the pictures.
  explicit Backgrounds(const bool& isScreenShowing) : isScreenShowing(isScreenShowing) {}

  // Begins anew on this image, which may be null: its picture becomes the oldest, and of both sets only the
  // default picture is left.
  void Use(platform::Ref<platform::Image> newImage);
  // Loads the next picture that fits. It enters the cache once the screen is hidden.
  void Prepare(int32_t level, int32_t openServerDay);
  // Loads the fixed set's next picture for a new player, and shows it in place of the oldest.
  void LoadDefault();

  // With nothing to show, both leave the picture that is there.
  void ShowOldest();
  void Show(platform::Ref<platform::Sprite> sprite);

  ProgressBarInfo fixedSet{true};
  ProgressBarInfo additionalSet{false};
  platform::LiveList<platform::Ref<platform::Sprite>> cache;  // oldest first

 private:
  struct Shared {
    bool isDownloading = false;
  };

  void AdoptShown();
  void Store(platform::Ref<platform::Texture> texture);
  void ReplaceOldest(std::string_view path, platform::Ref<platform::Texture> texture);
  void MakeRoom();
  void DropOldest();
  size_t CountCached();

  const bool& isScreenShowing;
  platform::Ref<platform::Image> image;
  std::string lastPath;
  bool isLoading = false;
};
}  // namespace loader
