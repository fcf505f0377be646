#pragma once

#include "platform/ui/image.h"
#include "ui/container/x_container.h"

namespace ui {
// The base of the two arrows that tell a player whether there is more before or after what he sees.
class ArrowPair : public XContainer {
 public:
  void HideArrow() const { Show(false, false); }

 protected:
  // Finds both images. Without one of them a line tells so, and this does nothing.
  void OnCreated() override;

  // An arrow that is hidden keeps its colour. The next one takes that of the previous one.
  void Show(bool previous, bool next) const;

 private:
  platform::Ref<platform::Image> nextImage;
  platform::Ref<platform::Image> prevImage;
};
}  // namespace ui
