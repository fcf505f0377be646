#include "loader/screens/progress_bar.h"

#include <algorithm>
#include <cmath>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "foundation/time/timer_heap.h"
#include "foundation/upload/log_uploader.h"
#include "loader/hooks.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/skins.h"
#include "platform/controls/button.h"
#include "platform/math/scalar.h"
#include "platform/render/sprite.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/ui_rect.h"
#include "ui/controls/sort_order_base.h"

using namespace platform;

namespace {
constexpr int32_t StepMs = 20;
constexpr uint32_t FullBarMs = 50;
constexpr float ResetLockSeconds = 5;
constexpr float BackgroundSeconds = 10;  // the least time between two choices
// Taken off before rounding up: as a `float`, 0.3 lies a little above 30 %.
constexpr float PercentSlack = 0.001f;

constexpr int32_t SortingOrder = 29;
constexpr Vector2 FloatTipSize{997, 50};
constexpr Vector3 FloatTipPosition{-18, -40, 0};
constexpr std::string_view ResetButtonPath = "Canvas/BtnReboot";

struct BarNames : foundation::Names<BarNames> {
  const loader::BarPaths Paths{.background = "Image_bg",
                               .group = Text(283),
                               .tip = Text(288),
                               .floatTip = Text(287),
                               .percentage = Text(283) + "/Label",
                               .mask = Text(284),
                               .effect = Text(285)};
  const std::string PercentWithSize = Text(295);
  const std::string Percent = Text(296);
  const std::string reboot_game = Text(289);
  const std::string reboot_game_underline = Text(277);
  const std::string reboot_game_ask = Text(292);
  const std::string ResetBegins = Text(293);
  const std::string ResetEnded = Text(294);
};

// The picture keeps its aspect.
void Cover(Vector2 canvas, UiRect& picture) {
  const auto [width, height] = picture.GetRect().Size();
  if (width <= 0 || height <= 0) return;
  const bool fitsHeight = canvas.x / width < canvas.y / height;
  picture.SetSize(fitsHeight ? Vector2{width * canvas.y / height, canvas.y}
                             : Vector2{canvas.x, height * canvas.x / width});
}
}  // namespace

ProgressBar::ProgressBar(Ref<SceneObject> screen, float fxInitX, float maskMaxWidth)
    : prefab(screen), fxInitX(fxInitX), maskMaxWidth(maskMaxWidth) {
  prefab->Persist();
  Build();
}

void ProgressBar::Build() {
  parts = loader::BarParts::SetUp(*prefab, BarNames::Instance().Paths);
  LoadingBarGo = loader::FindPart<UiRect>(*prefab, "Canvas/Pivot")->GetOwner();
  FitToCanvas();
  parts.floatTip->GetUiRect().SetSizeDelta(FloatTipSize);
  parts.floatTip->GetTransform().SetLocalPosition(FloatTipPosition);
  shownPercent.reset();  // whatever the new parts show
  RefreshMaskAndEffect(CurrentLoadValue);

  SceneObject& canvas = *prefab->FindChild("Canvas");
  const Ref<SortOrderBase> order = canvas.Get<SortOrderBase>();
  (order ? order : canvas.Add<SortOrderBase>())->order = SortingOrder;

  backgrounds.Use(parts.background);
  backgrounds.Prepare(level, openServerDay);
  SetUpResetButton();
  if (EnginePropUtils::Instance().Platform == RuntimePlatform::IPhone) {
    HideLoadingBar = SystemConfig::IsOnInCfg("HideLoadingBar");
    LoadingBarGo->SetActive(!HideLoadingBar);
  }
}

void ProgressBar::FitToCanvas() {
  parts.PlaceGroup();
  if (parts.canvas && parts.background) Cover(parts.canvas->GetSize(), parts.background->GetUiRect());
}

void ProgressBar::SetUpResetButton() {
  Button& button = *loader::FindPart<Button>(*prefab, ResetButtonPath);
  button.clicked.Remove<&ProgressBar::RebootGame>(this);  // the skin may be the one that it had
  button.clicked.Add<&ProgressBar::RebootGame>(this);
  if (!SystemConfig::IsOnInCfg("IsRunInMemory")) return;

  const BarNames& names = BarNames::Instance();
  SceneObject& object = button.GetOwner();
  object.SetActive(true);
  loader::FindPart<Label>(object, "Text")->SetText(DefaultLanguage::GetString(names.reboot_game));
  loader::FindPart<Label>(object, "Text_UnderLine")
      ->SetText(DefaultLanguage::GetString(names.reboot_game_underline));
}

void ProgressBar::ShowLoading(bool isFirstShow) {
  CurrentLoadValue = 0;
  if (!isFirstShow) UpdateTip("");
  IsShowing = true;
  resetAnswersAfter = EnginePropUtils::Now() + ResetLockSeconds;
  if (prefab) prefab->SetActive(true);
  FitToCanvas();  // the resolution may have changed
}

void ProgressBar::ShowChange() {
  backgrounds.ShowOldest();
  ShowLoading(false);
}

void ProgressBar::ShowChangeByLevelAndOpenServerDay(int32_t newLevel, int32_t newOpenServerDay) {
  level = newLevel;
  openServerDay = newOpenServerDay;
  ShowChange();
}

void ProgressBar::UpdateProgress(float progress, bool isStrongRefresh) {
  if (!isStrongRefresh) return EaseTowards(progress);
  StopTimer();
  RefreshMaskAndEffect(progress);
}

void ProgressBar::UpdateProgress(int32_t cur, int32_t total) {
  EaseTowards(total == 0 ? 0 : static_cast<float>(cur) / static_cast<float>(total));
}

// The easing never arrives, and goes on until it is stopped.
void ProgressBar::EaseTowards(float end) {
  StartTimer(StepMs, 0, Action<>::Of(this, [this, end] {
               RefreshMaskAndEffect(CurrentLoadValue + (end - CurrentLoadValue) * SeedRate);
               EaseTowards(end);
             }));
}

void ProgressBar::Reset() {
  StopTimer();
  fileSize = 0;
  RefreshMaskAndEffect(0);
}

void ProgressBar::RefreshMaskAndEffect(float progress) {
  progress = Clamp01(progress);
  CurrentLoadValue = progress;
  const int32_t percent = ToInt(std::ceil(progress * 100 - PercentSlack));
  if (std::exchange(shownPercent, percent) == percent) return;

  const BarNames& names = BarNames::Instance();
  const std::string& format = fileSize > 0 ? names.PercentWithSize : names.Percent;
  loader::Write(parts.percentage, foundation::Format(format, percent, progress * fileSize, fileSize));
  parts.Fill(progress, maskMaxWidth, fxInitX);
}

void ProgressBar::StartTimer(uint32_t start, int32_t interval, Action<> action) {
  StopTimer();
  timer = TimerHeap::AddTimer(start, interval, std::move(action));
}

void ProgressBar::StopTimer() { TimerHeap::DelTimer(std::exchange(timer, TimerHeap::INVALID_ID)); }

void ProgressBar::UpdateTip(std::string_view tip) { loader::Write(parts.tip, tip); }

void ProgressBar::UpdateFloatText(std::string_view text) {
  if (IsShowing && IsShowFloatText) loader::Write(parts.floatTip, text);
}

void ProgressBar::SetFloatTipVisibility(bool visible) {
  if (parts.tip) parts.tip->GetOwner().SetActive(visible);
}

void ProgressBar::SetLoadingBarGoVisible(bool flag) {
  if (LoadingBarGo) LoadingBarGo->SetActive(flag && !HideLoadingBar);
}

void ProgressBar::UpdateFont(Ref<Font> font) {
  for (const Ref<Label> label : {parts.tip, parts.floatTip}) {
    if (label) label->SetFont(font);
  }
}

void ProgressBar::AddGameObject(Ref<SceneObject> go) {
  if (parts.group) go->SetParent(parts.group->GetOwner(), Keep::Local);
}

void ProgressBar::UpdateBg(Ref<Texture> texture) {
  if (texture && parts.background) backgrounds.Show(Sprite::OfWhole(texture));
}

void ProgressBar::RebootGame() {
  // An open question would be replaced, and whoever waits for its answer would wait for ever.
  if (!IsShowing || EnginePropUtils::Now() <= resetAnswersAfter || ConfirmBox::Instance()->IsShown()) return;
  ConfirmBox::Instance()->Show(DefaultLanguage::GetString(BarNames::Instance().reboot_game_ask),
                               Action<bool>::Of<&OnResetAnswered>(), DefaultLanguage::GetString("confirm"),
                               DefaultLanguage::GetString("cancel"), true);
}

void ProgressBar::OnResetAnswered(bool isConfirmed) {
  if (!isConfirmed) return;
  LogUploader::GetInstance().UploadBug(BarNames::Instance().ResetBegins);
  loader::ClearClientAllFile();
  LogUploader::GetInstance().UploadBug(BarNames::Instance().ResetEnded);
}

void ProgressBar::Close(Action<> hideLoadingFinished) {
  const auto finish = Action<>::Of(this, [this, hideLoadingFinished] {
    Hide();
    hideLoadingFinished();
  });
  const float times = HideDelay / StepMs;
  const float seed = 1 / std::max(1.0f, times) * (1 - CurrentLoadValue);
  StartTimer(0, StepMs, Action<>::Of(this, [this, finish, times, seed, counter = 0]() mutable {
               RefreshMaskAndEffect(CurrentLoadValue + seed);
               if (static_cast<float>(++counter) > times) StartTimer(FullBarMs, 0, finish);
             }));
}

void ProgressBar::Hide() {
  Reset();
  if (prefab) prefab->SetActive(false);
  IsShowing = false;
  resetAnswersAfter = 0;
  if (EnginePropUtils::Now() - backgroundChosenAt <= BackgroundSeconds) return;
  backgroundChosenAt = EnginePropUtils::Now();
  backgrounds.Prepare(level, openServerDay);
}

void ProgressBar::UpdateSkin(Ref<SceneObject> skin) {
  if (!skin) return LoggerHelper::Error("[ProgressBar]皮肤为空，无法更换！");
  if (skin != prefab) Dispose();
  prefab = skin;
  Build();
}

// The parts go with the object.
void ProgressBar::Dispose() { Destroy(std::exchange(prefab, nullptr)); }
