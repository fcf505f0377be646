#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "platform/data/ordered_map.h"
#include "ui/image/x_image_filling.h"
#include "ui/image/x_image_multiple_filling.h"
#include "ui/image/x_image_scale_filling.h"
#include "ui/widgets/lua_ui_component.h"

namespace ui {
// The base of the widgets that show a value as a bar; 1 is a full one. It jumps to a new value or runs there.
// A second bar, the trail, then follows after a pause, and a marker goes along with the end of the bar. A
// layout may do without these two, and without the text. `Kind` is a row that says how the widgets differ.
//
// What it gets while it is hidden shows with it. Without a bar it raises.
template <class Kind> class ProgressBar : public LuaUIComponent {
 public:
  static constexpr int kFrameOrder = 1;  // after the bar, whose end the marker shows

  // What is below 0 or no finite number counts as 0.
  void SetProgress(float value);
  // Jumps, whatever `ShowTweenAnimate` says. A run that is on ends, and its table hears of that.
  void DirectSetProgress(float value);
  void SetProgressText(std::string_view text) const;

  // Whether it runs to its values. If that is switched off while it runs, nobody hears of the end.
  void ShowTweenAnimate(bool on) { isAnimated = on; }
  // How long a run takes, however far it leads.
  void SetTweenTime(float seconds);
  void SetBarDelayTime(uint32_t milliseconds) { trailDelay = milliseconds; }
  // Whether the table hears of each full bar on the way to a value above 1. Only some kinds do that.
  void SetMutipleTween(bool on) { countsLaps = on; }
  // Whether 1 shows as an empty bar.
  void SetIsResetToZero(bool on);

 protected:
  void OnCreated() override;

  typename Kind::Bar& GetBar();
  // Calls it with the bar, and with the trail if there is one.
  template <class Call> void ForBoth(const Call& call) {
    call(GetBar());
    if (trail) call(*trail);
  }

 private:
  void OnFrame() override;

  void FindParts();
  void RunTo(float value);
  void SendTrailTo(float value);
  void PlaceMarker(float value);

  platform::Ref<typename Kind::Bar> bar;
  platform::Ref<typename Kind::Trail> trail;
  platform::Ref<platform::SceneObject> marker;
  float markerY = 0;

  bool isAnimated = false;
  bool countsLaps = false;
  bool isResetToZero = false;
  bool isRunning = false;  // its table has yet to hear of the end
  int32_t lapsToTell = 0;
  uint32_t trailDelay = Kind::TrailDelayMs;
  uint32_t trailTimer = TimerHeap::INVALID_ID;
};

// The rows. Their texts name the parts of the layout, and the methods of the table.

struct PlainBar : foundation::Names<PlainBar> {
  using Bar = XImageFilling;
  using Trail = XImageFilling;
  static constexpr uint32_t TrailDelayMs = 500;
  static constexpr bool HasLayers = false;   // then the trail is a part of the bar
  static constexpr bool TellsOfLaps = true;  // by the method `lapEnded`
  static constexpr bool MarksTheLap = true;  // else the marker leaves the bar with a value above 1

  const std::string bar = "Image_Bar", trail = "Image_BarDelay";
  const std::string marker = "Container_PointEnd", text = "Text_Attach";
  const std::string ended = "OnProgressTweenCompleted", lapEnded = "OnProgressNextTween";
};

struct LayeredBar : foundation::Names<LayeredBar> {
  using Bar = XImageMultipleFilling;
  using Trail = XImageMultipleDelayFilling;
  static constexpr uint32_t TrailDelayMs = 300;
  static constexpr bool HasLayers = true;
  static constexpr bool TellsOfLaps = false;
  static constexpr bool MarksTheLap = true;

  const std::string bar = Text(20177), trail = Text(20181);
  const std::string marker = Text(20178), text = Text(20179);
  const std::string ended = Text(20182);
  const platform::OrderedMap<int32_t, std::string> sprites = NameSprites(Text(20180));

 private:
  static platform::OrderedMap<int32_t, std::string> NameSprites(const std::string& beforeNumber);
};

struct ScaledBar : foundation::Names<ScaledBar> {
  using Bar = XImageScaleFilling;
  using Trail = XImageScaleFilling;
  static constexpr uint32_t TrailDelayMs = 500;
  static constexpr bool HasLayers = false;
  static constexpr bool TellsOfLaps = false;
  static constexpr bool MarksTheLap = false;

  const std::string bar = Text(20190), trail = Text(20191);
  const std::string marker = Text(20178), text = Text(20179);
  const std::string ended = Text(20182);
};
}  // namespace ui

class LuaUIProgressBar final : public ui::ProgressBar<ui::PlainBar> {
 public:
  // Without this a run to a lower value leads by way of a full bar.
  void SetCanFillReduce(bool on) { GetBar().SetCanFillReduce(on); }
};

// Has one layer for each whole unit of the value.
class LuaUIMultipleProgressBar final : public ui::ProgressBar<ui::LayeredBar> {};

// Changes the length of its images.
class LuaUIScaleProgressBar final : public ui::ProgressBar<ui::ScaledBar> {
 public:
  // Else the bar is upright.
  void SetHorizontal(bool on) {
    ForBoth([on](XImageScaleFilling& one) { one.SetHorizontal(on); });
  }
};
