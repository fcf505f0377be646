#pragma once

#include "platform/ui/image.h"
#include "ui/image/fill_run.h"

namespace ui {
// The base of the bars that run to a new value in game time, and take equally long however far that is. A
// value above 1 takes several laps, and each whole number is a full bar.
//
// At first a bar has the value that its image shows. Without an image it does nothing. A run waits while the
// bar is hidden.
class FillBar : public platform::Component {
 public:
  // The run begins at the value that was set before, not at what the bar shows.
  void SetValue(float value);
  // Ends a run. Only the next one shows anything, and it begins at this value.
  virtual void SetValueDirectly(float value);
  // Shows the value that it has, as after such a jump.
  virtual void ShowValue();
  // The value that it has, or runs to.
  float GetValue();
  // What it has come to on its run.
  float GetFillingAmount();
  bool IsFilling() const { return run.isOn; }

  // How long a run takes. Without any time it is over in its first frame.
  void SetDamping(float seconds) { damping = seconds; }
  // Whether a run to a whole number leaves the bar empty, not full.
  void SetIsResetToZero(bool on) { isResetToZero = on; }

  // Whether the image fills from the right.
  bool IsRight();

 protected:
  // How the bars differ.
  struct Rules {
    bool beginsEmpty = false;   // whatever its image shows
    bool dropsLaps = false;     // at the end of a run, so the next one begins at what shows
    bool oneStaysFull = false;  // after a run to 1, whatever `SetIsResetToZero` says
  };

  FillBar() = default;
  explicit FillBar(Rules rules) : rules(rules) {}

  // Gives the image that shows the value, or says that it is missing. Comes once, maybe before `OnCreated`.
  virtual platform::Ref<platform::Image> FindImage() = 0;
  // `fill` is what shows of the lap that `value` has come to.
  virtual void Show(float value, float fill);

  platform::Ref<platform::Image> image;
  bool canFillReduce = true;  // else a bar only rises, and a run is over when it has passed a full one

 private:
  void OnCreated() override { Begin(); }
  void OnFrame() override;
  void Begin();
  float GetLastFill() const;

  const Rules rules;
  FillRun run;
  float distance = 0;  // of the run
  float damping = 0.5f;
  bool isResetToZero = false;
  bool hasBegun = false;
  bool wrapsForward = false;  // the run leads to a lower value by way of a full bar
};
}  // namespace ui
