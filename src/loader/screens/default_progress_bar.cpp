/*
 * Runs the first progress screen: it builds the screen from a template, moves the bar, rotates the
 * float tips and fetches a background picture. The constructor and `UpdateSkin` both go through
 * `Build`, which finds the parts and measures the full bar, and `UpdateProgress` scales those
 * measures. The picture arrives later through a callback, so the screen can be used before it is
 * there.
 */
#include "loader/screens/default_progress_bar.h"

#include "foundation/http/http_wrappr.h"
#include "foundation/log/driver_logger.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "loader/screens/skins.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/math/scalar.h"
#include "platform/render/sprite.h"
#include "platform/text/label.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"

using namespace platform;

namespace {
constexpr int32_t TipFontSize = 25;
constexpr uint32_t FloatTipMs = 2000;

struct BootBarNames : foundation::Names<BootBarNames> {
  const std::string Template = Text(591);
  const loader::BarPaths Paths{.background = Text(596),
                               .group = Text(592),
                               .tip = Text(593),
                               .floatTip = Text(595),
                               .percentage = Text(594),
                               .mask = Text(597),
                               .effect = Text(598)};
  const std::string DownloadFolder = Text(599);
  const std::string Picture = Text(110027);
};
}  // namespace

DefaultProgressBar::DefaultProgressBar() {
  Build(loader::MakeScreen(BootBarNames::Instance().Template));
  LoadNewestBg();
}

void DefaultProgressBar::Build(Ref<SceneObject> skin) {
  parts = loader::BarParts::SetUp(*skin, BootBarNames::Instance().Paths);
  // The bar that it has already moved no longer shows its measures.
  if (std::exchange(prefab, skin) != skin) {
    // Must come before the `UpdateProgress(0)` below, which shrinks the mask to nothing. A bar
    // measured after that would have a full width of 0 and never grow.
    maskMaxWidth = parts.mask->GetRect().width;
    fxInitX = parts.effect->GetTransform().GetLocalPosition().x;
  }
  if (EnginePropUtils::Instance().Platform == RuntimePlatform::IPhone)
    parts.group->GetOwner().SetActive(false);
  loader::StyleTip(*parts.tip, TipFontSize);
  UpdateProgress(0);
}

void DefaultProgressBar::LoadNewestBg() {
  const BootBarNames& names = BootBarNames::Instance();
  std::string path = Folders::Instance().data + names.DownloadFolder + names.Picture;
  // A downloaded picture wins over the one that came with the package.
  if (Files::Exists(path)) {
    DriverLogger::Info("[LoadNewestBg] Load newest bg url:{0} [Start]", path);
  } else {
    path = Folders::Instance().PackageLocation() + names.Picture;
    DriverLogger::Info("[LoadNewestBg] Load default bg:{0}", path);
  }
  HttpWrappr::Instance()->LoadWwwImage(path, false,
                                       HttpWrappr::ImageAction::Of<&DefaultProgressBar::OnBgLoaded>(this));
}

void DefaultProgressBar::OnBgLoaded(std::string_view url, Ref<Texture> texture) {
  DriverLogger::Info("[LoadNewestBg] url:{0} [OK] bg Image:{1},imageBg:{2}", url, bool(texture),
                     bool(parts.background));
  // Without a texture the background keeps the picture of the template or skin.
  if (texture && parts.background) parts.background->SetSprite(Sprite::OfWhole(texture));
}

void DefaultProgressBar::Show() {
  // Reset before the object becomes active, so that the last run's progress and tip are not seen.
  UpdateProgress(0);
  UpdateTip("");
  if (prefab) prefab->SetActive(true);
}

// Values outside 0 to 1 are cut to that range, so 1.3 fills the bar exactly. With a full width of
// 600, a progress of 0.25 gives 25 percent, a mask 150 wide and the effect 150 to the right of its
// start.
void DefaultProgressBar::UpdateProgress(float progress) {
  progress = Clamp01(progress);
  loader::Write(parts.percentage, foundation::Format("{0:#}%", progress * 100));
  parts.Fill(progress, maskMaxWidth, fxInitX);
}

void DefaultProgressBar::UpdateTip(std::string_view tip) { loader::Write(parts.tip, tip); }

void DefaultProgressBar::UpdateFloatTip(std::vector<std::string> list) {
  floatTips = std::move(list);
  // The new list starts at its first tip, but the time of the last change stays, so that tip may
  // wait up to two seconds.
  nextFloatTip = 0;
  rotatesFloatTips = true;
}

void DefaultProgressBar::OnUpdate() {
  // While the screen is hidden the rotation rests, and later goes on with the tip that was due.
  if (!rotatesFloatTips || floatTips.empty() || !prefab || !prefab->IsActive()) return;
  const uint32_t now = RunningClock::TicksMs();
  // The very first tip has no earlier time to wait for and appears at once. After one shown at
  // 5000 the next comes at the first update from 7000 on.
  if (floatTipShownAt && now - *floatTipShownAt < FloatTipMs) return;

  floatTipShownAt = now;
  loader::Write(parts.floatTip, floatTips[nextFloatTip]);
  // Wraps around: with three tips the order is 0, 1, 2, 0. The list is not empty here, so the
  // remainder is defined.
  nextFloatTip = (nextFloatTip + 1) % floatTips.size();
}

void DefaultProgressBar::Close() {
  UpdateProgress(0);
  if (prefab) prefab->SetActive(false);
}

void DefaultProgressBar::UpdateSkin(Ref<SceneObject> skin) {
  if (!skin) return DriverLogger::Error("[DefaultProgressBar]皮肤为空，无法更换！");
  // Lets go of the old parts before the new ones are looked up. The old object is neither hidden
  // nor destroyed. If the same object is passed again, `Build` keeps the measures it has.
  Dispose();
  Build(skin);
}

// With these parts empty, `Fill` and `Write` pass over them, so late calls for progress or a tip
// do no harm. `prefab` stays set, and `Close` can still hide the object.
void DefaultProgressBar::Dispose() {
  rotatesFloatTips = false;
  parts.group = parts.mask = parts.effect = nullptr;
  parts.tip = parts.percentage = nullptr;
}
