#include "ui/widgets/lua_ui_progress_bar.h"

#include <cmath>
#include <utility>

#include "platform/math/scalar.h"
#include "platform/ui/ui_rect.h"
#include "ui/controls/pieces/guard.h"
#include "ui/controls/text_mesh_wrapper.h"

using namespace platform;

namespace ui {
OrderedMap<int32_t, std::string> LayeredBar::NameSprites(const std::string& beforeNumber) {
  constexpr int32_t MaxCount = 5;
  OrderedMap<int32_t, std::string> names;
  for (int32_t i = 0; i < MaxCount; ++i) names.Add(i, fmt::format("{}{}", beforeNumber, i + 1));
  return names;
}

template <class Kind> void ProgressBar<Kind>::OnCreated() {
  Guard(*this, [this] { GetBar(); });
  LuaUIComponent::OnCreated();
}

template <class Kind> typename Kind::Bar& ProgressBar<Kind>::GetBar() {
  if (!bar) FindParts();
  return *bar;
}

template <class Kind> void ProgressBar<Kind>::FindParts() {
  const Kind& names = Kind::Instance();
  const Ref<SceneObject> barObject = GetOwner().RequireChild(names.bar);
  bar = barObject->GetOrAdd<typename Kind::Bar>();
  if constexpr (Kind::HasLayers) bar->SetSpriteNameDict(names.sprites);

  if (const Ref<SceneObject> trailObject = GetOwner().FindChild(names.trail)) {
    const Ref<SceneObject> place = Kind::HasLayers ? barObject : trailObject;
    trail = place->GetOrAdd<typename Kind::Trail>();
  }

  marker = GetOwner().FindChild(names.marker);
  if (!marker) return;
  const UiRect& area = UiRect::Of(*barObject);
  markerY = area.GetAnchoredPosition().y + (area.GetRect().height - UiRect::Of(*marker).GetRect().height) / 2;
}

template <class Kind> void ProgressBar<Kind>::SetProgress(float value) {
  if (!isAnimated) return DirectSetProgress(value);
  const float goal = FillRun::ToGoal(value);
  if (Kind::TellsOfLaps && countsLaps && goal > 1)
    lapsToTell = ToInt(std::ceil(goal)) - 1 + (GetBar().GetFillingAmount() == 1);
  RunTo(goal);
}

template <class Kind> void ProgressBar<Kind>::RunTo(float value) {
  GetBar().SetValue(value);
  if (trail) {
    TimerHeap::DelTimer(trailTimer);
    trailTimer =
        TimerHeap::AddTimer(trailDelay, 0, Action<float>::Of<&ProgressBar::SendTrailTo>(this), value);
  }
  isRunning = true;
  PlaceMarker(bar->GetFillingAmount());
  if (marker) marker->SetActive(true);
}

template <class Kind> void ProgressBar<Kind>::SendTrailTo(float value) {
  trailTimer = TimerHeap::INVALID_ID;
  if (trail) trail->SetValue(value);
}

template <class Kind> void ProgressBar<Kind>::DirectSetProgress(float value) {
  const float goal = FillRun::ToGoal(value), shown = isResetToZero && goal == 1 ? 0 : goal;
  TimerHeap::DelTimer(std::exchange(trailTimer, TimerHeap::INVALID_ID));
  ForBoth([shown](FillBar& one) {
    one.SetValueDirectly(shown);
    one.ShowValue();
  });
  PlaceMarker(shown);
}

template <class Kind> void ProgressBar<Kind>::PlaceMarker(float value) {
  if (!marker) return;
  if (Kind::MarksTheLap && value > 1) value = std::fmod(value, 1.0f);
  if (Kind::MarksTheLap && bar->IsRight()) value = 1 - value;
  const UiRect& area = UiRect::Of(bar->GetOwner());
  UiRect& rect = UiRect::Of(*marker);
  const float end = area.GetAnchoredPosition().x + value * area.GetRect().width;
  rect.SetAnchoredPosition({end - rect.GetRect().width / 2, markerY});
}

// The flags change before the table hears of anything, since it may start another run, or fail.
template <class Kind> void ProgressBar<Kind>::OnFrame() {
  if (!isAnimated || !isRunning) return;
  if (bar) PlaceMarker(bar->GetFillingAmount());
  if (bar && bar->IsFilling()) return;
  if constexpr (Kind::TellsOfLaps) {
    if (countsLaps && lapsToTell > 0) {
      --lapsToTell;
      return CallFunction(Kind::Instance().lapEnded);
    }
  }
  isRunning = false;
  if (marker) marker->SetActive(false);
  CallFunction(Kind::Instance().ended);
}

template <class Kind> void ProgressBar<Kind>::SetProgressText(std::string_view text) const {
  const Ref<SceneObject> object = GetOwner().FindChild(Kind::Instance().text);
  if (const Ref<TextMeshWrapper> label = object ? object->Get<TextMeshWrapper>() : nullptr)
    label->SetText(text);
}

template <class Kind> void ProgressBar<Kind>::SetTweenTime(float seconds) {
  ForBoth([seconds](FillBar& one) { one.SetDamping(seconds); });
}

template <class Kind> void ProgressBar<Kind>::SetIsResetToZero(bool on) {
  isResetToZero = on;
  ForBoth([on](FillBar& one) { one.SetIsResetToZero(on); });
}

template class ProgressBar<PlainBar>;
template class ProgressBar<LayeredBar>;
template class ProgressBar<ScaledBar>;
}  // namespace ui
