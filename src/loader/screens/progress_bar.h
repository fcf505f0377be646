#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "foundation/system/installed.h"
#include "loader/screens/backgrounds.h"
#include "loader/screens/bar_parts.h"
#include "platform/core/delegate.h"

namespace platform {
class Font;
}  // namespace platform

// The one loading screen, of the loader and of every change of scene. Disposed, it draws nothing but goes on
// working, so that whoever waits for `Close` still hears of it.
class ProgressBar final : public foundation::Installed<ProgressBar> {
 public:
  // The object keeps its visibility, and outlives the scene from now on. `HttpWrappr` must be installed.
  ProgressBar(platform::Ref<platform::SceneObject> screen, float fxInitX, float maskMaxWidth);

  // Only a first show keeps the tip.
  void Show(bool isFirstShow) { ShowLoading(isFirstShow); }
  void ShowLoading(bool isFirstShow);
  // Shows the screen with the oldest background of the cache.
  void ShowChange();
  // Level and day choose the backgrounds from now on.
  void ShowChangeByLevelAndOpenServerDay(int32_t newLevel, int32_t newOpenServerDay);

  // Eases from what is shown towards `progress`, from 0 to 1. A strong refresh shows it at once.
  void UpdateProgress(float progress, bool isStrongRefresh);
  void UpdateProgress(int32_t cur, int32_t total);
  // In megabytes, shown beside the percentage from its next change on; 0 for none.
  void UpdateFileSize(float size) { fileSize = size; }
  // Stops, forgets the file size and shows 0.
  void Reset();

  void UpdateTip(std::string_view tip);
  // Does nothing unless `IsShowing` and `IsShowFloatText`.
  void UpdateFloatText(std::string_view text);
  void ShowFloatText(bool isShow) { IsShowFloatText = isShow; }
  // Despite the name, this shows or hides the tip.
  void SetFloatTipVisibility(bool visible);
  // While `HideLoadingBar` is on, this can only hide the bar.
  void SetLoadingBarGoVisible(bool flag);
  // Sets the font of both tips.
  void UpdateFont(platform::Ref<platform::Font> font);
  // Hangs the object below the group of bar and labels, with the local placement that it has.
  void AddGameObject(platform::Ref<platform::SceneObject> go);

  void UpdateBg(platform::Ref<platform::Sprite> sprite) { backgrounds.Show(sprite); }
  void UpdateBg(platform::Ref<platform::Texture> texture);
  void LoadDefaultImage() { backgrounds.LoadDefault(); }
  void SetFixProgressIds(ProgressBarInfo::Ids ids) { backgrounds.fixedSet.SetProgressIds(std::move(ids)); }
  void SetOutterProgressIds(ProgressBarInfo::Ids ids) {
    backgrounds.additionalSet.SetProgressIds(std::move(ids));
  }
  platform::Ref<platform::LiveList<platform::Ref<platform::Sprite>>> BgCache() { return backgrounds.cache; }

  // The reset button: asks whether to delete the client's files. It answers from five seconds after a show,
  // unless the box is in use.
  void RebootGame();

  // Runs from what is shown up to 100 % in `HideDelay` and hides. Until then a progress call, `Reset` or
  // another `Close` cancels it, and `hideLoadingFinished` with it.
  void Close(platform::Action<> hideLoadingFinished = {});

  // Destroys the old object. A missing skin is logged, and changes nothing.
  void UpdateSkin(platform::Ref<platform::SceneObject> skin);
  // Destroys its object.
  void Dispose();

  platform::Ref<platform::SceneObject> prefab;
  platform::Ref<platform::SceneObject> LoadingBarGo;
  bool IsShowing = false;
  bool IsShowFloatText = true;
  bool HideLoadingBar = false;
  float HideDelay = 700;       // milliseconds
  float SeedRate = 0.1f;       // the share of the way left that one step of the easing goes
  float CurrentLoadValue = 0;  // what is shown, from 0 to 1; after a show 0
  int32_t step = 1;            // for the scripts' own use

 private:
  void Build();
  void FitToCanvas();
  void SetUpResetButton();
  static void OnResetAnswered(bool isConfirmed);

  void EaseTowards(float end);
  void StartTimer(uint32_t start, int32_t interval, platform::Action<> action);
  void StopTimer();
  void RefreshMaskAndEffect(float progress);
  void Hide();

  const float fxInitX;
  const float maskMaxWidth;
  loader::BarParts parts;
  loader::Backgrounds backgrounds{IsShowing};

  uint32_t timer = 0;  // of the easing or of the hiding, which so exclude each other
  std::optional<int32_t> shownPercent;
  float fileSize = 0;

  int32_t level = 0;
  int32_t openServerDay = 0;
  double backgroundChosenAt = 0;  // both in seconds of real time
  double resetAnswersAfter = 0;
};
