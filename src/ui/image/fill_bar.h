#pragma once

#include <optional>

#include "platform/ui/image.h"
#include "ui/image/fill_run.h"

namespace ui {
// The base of the bars that run to a new value in game time, and take equally long however far that is. A
// value above 1 takes several laps, and each whole number is a full bar.
class FillBar : public platform::Component {
 public:
  // The run begins at the value that was set before, not at what the bar shows.
  void SetValue(float value);
  // Ends a run. Only the next one shows anything, and it begins at this value.
  virtual void SetValueDirectly(float value);
  // Shows the value that it has, as after such a jump.
  virtual void ShowValue();
  float GetFillingAmount() const { return run.amount; }
  bool IsFilling() const { return run.isOn; }

  // How long a run takes. Without any time it is over in its first frame.
  void SetDamping(float seconds) { damping = seconds; }
  // Whether a run to a whole number leaves the bar empty, not full.
  void SetIsResetToZero(bool on) { isResetToZero = on; }

  // Whether the image fills from the right.
  bool IsRight() const { return image && image->GetFillOrigin() == 1; }

 protected:
  // How the bars differ at the end of a run.
  struct Ending {
    bool dropsLaps = false;     // so the next run begins at what shows
    bool oneStaysFull = false;  // whatever `SetIsResetToZero` says
  };

  FillBar() = default;
  explicit FillBar(Ending ending) : ending(ending) {}

  // Gives the bar the image that shows its value. Without one a bar does nothing. It begins at what that
  // shows, or at `start`; but if it got a value before, it shows that.
  void Begin(platform::Ref<platform::Image> ownImage, std::optional<float> start = {});
  // `fill` is what shows of the lap that `value` has come to.
  virtual void Show(float value, float fill);
  float GetValue() const { return run.goal; }

  platform::Ref<platform::Image> image;
  bool canFillReduce = true;  // else a bar only rises, and a run is over when it has passed a full one

 private:
  void OnFrame() override;
  float GetLastFill() const;

  const Ending ending;
  FillRun run;
  float distance = 0;  // of the run
  float damping = 0.5f;
  bool isResetToZero = false;
  bool hasValue = false;      // that somebody has set
  bool wrapsForward = false;  // the run leads to a lower value by way of a full bar
};
}  // namespace ui
