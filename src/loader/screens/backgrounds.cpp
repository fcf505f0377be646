/*
 * Loads pictures for the loading screen ahead of time and keeps up to two. `Prepare` asks the
 * additional set for a path, then the fixed one, and `Store` later puts the texture at the end of
 * the cache. `Use` and `LoadDefault` put theirs at the front, where `ShowOldest` looks. A picture
 * that leaves the cache to make room is destroyed with its texture.
 */
#include "loader/screens/backgrounds.h"

#include <algorithm>

#include "foundation/http/http_wrappr.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "platform/render/sprite.h"
#include "platform/ui/image.h"

namespace loader {
using namespace platform;

namespace {
constexpr size_t CacheCount = 2;
constexpr uint32_t StoreRetryMs = 1000;
// The plain colour with which a template starts.
constexpr std::string_view PlaceholderName = "Confirm_mask";

struct DefaultPicture : foundation::Names<DefaultPicture> {
  static constexpr int32_t Id = 0;
  const std::string Ranges = Text(297);
};
}  // namespace

void Backgrounds::Use(Ref<Image> newImage) {
  image = newImage;
  AdoptShown();
  fixedSet.SetProgressIds({{DefaultPicture::Id, DefaultPicture::Instance().Ranges}});
  additionalSet.SetProgressIds({});
}

// Takes over the picture that is on the image already. One that is in the cache is passed over, as
// a second entry would outlive the picture when the first is dropped.
void Backgrounds::AdoptShown() {
  const Ref<Sprite> shown = image ? image->GetSprite() : nullptr;
  if (!shown || shown->name == PlaceholderName || std::ranges::count(cache.items, shown) > 0) return;
  MakeRoom();
  cache.items.insert(cache.items.begin(), shown);
}

void Backgrounds::Prepare(int32_t level, int32_t openServerDay) {
  if (isLoading || ProgressBarDownloading()) return;
  std::string path = additionalSet.GetNextBg(level, openServerDay);
  if (path.empty()) path = fixedSet.GetNextBg(level, openServerDay);
  if (path.empty() || path == lastPath) return;

  // Noted before the outcome is known, so a path that fails is not tried again until another has
  // come between.
  lastPath = path;
  isLoading = true;
  const auto store = [this](std::string_view, Ref<Texture> texture) { Store(texture); };
  HttpWrappr::Instance()->LoadWwwImage(path, false, HttpWrappr::ImageAction::Of(this, store));
}

void Backgrounds::Store(Ref<Texture> texture) {
  // Making room now could destroy the picture in view. `isLoading` stays set while this waits, so
  // `Prepare` starts no second download.
  if (isScreenShowing) {
    TimerHeap::AddTimer(StoreRetryMs, 0, Action<Ref<Texture>>::Of<&Backgrounds::Store>(this), texture);
    return;
  }
  // Cleared before the texture is checked, or one failed download would block all later ones.
  isLoading = false;
  if (!texture) return;
  MakeRoom();
  cache.items.push_back(Sprite::OfWhole(texture));
  // The picture that went may be the one that a plain `Show` would have brought back.
  if (image && !image->GetSprite()) ShowOldest();
}

void Backgrounds::LoadDefault() {
  fixedSet.RefreshIds();
  const std::string path = fixedSet.GetNextBg(0, 0);
  if (path.empty()) return;
  const auto replace = [this, path](std::string_view, Ref<Texture> texture) { ReplaceOldest(path, texture); };
  HttpWrappr::Instance()->LoadWwwImage(path, false, HttpWrappr::ImageAction::Of(this, replace));
}

void Backgrounds::ReplaceOldest(std::string_view path, Ref<Texture> texture) {
  if (!texture) return;
  if (CountCached() == 0) AdoptShown();  // the boot screen's picture may have come after the hand-over
  // Without a picture to replace, the texture would have no owner, so it is destroyed at once.
  if (CountCached() == 0) return DestroyNow(texture);
  // The newer picture keeps its place: from A, B the cache becomes N, B, and N is shown.
  DropOldest();
  cache.items.insert(cache.items.begin(), Sprite::OfWhole(texture));
  ShowOldest();
  LoggerHelper::Info("OnLoadDefaultBg: {0}", path);
}

void Backgrounds::ShowOldest() {
  if (CountCached() > 0) Show(cache.items.front());
}

void Backgrounds::Show(Ref<Sprite> sprite) {
  if (sprite && image) image->SetSprite(sprite);
}

// With A, B in the cache A goes, and the caller's picture makes it two again.
void Backgrounds::MakeRoom() {
  while (CountCached() >= CacheCount) DropOldest();
}

// The cache must not be empty, and its first sprite must still exist. Both callers ensure this
// through `CountCached`. The texture goes first, since it is reached through the sprite.
void Backgrounds::DropOldest() {
  const Ref<Sprite> oldest = cache.items.front();
  cache.items.erase(cache.items.begin());
  DestroyNow(oldest->texture);
  DestroyNow(oldest);
}

// Scripts reach the cache too, and may have destroyed what lies in it. That is forgotten here.
size_t Backgrounds::CountCached() {
  std::erase_if(cache.items, [](Ref<Sprite> sprite) { return !sprite || !sprite->texture; });
  return cache.items.size();
}
}  // namespace loader
