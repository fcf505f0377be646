#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/atlas/x_icon.h"
#include "ui/atlas/x_icon_anim_proxy.h"

// An icon that goes through several sprites of one atlas, over and over.
class XIconAnim final : public XIcon {
 public:
  // No names change nothing. A list that is shown already goes on.
  void SetSprites(const std::vector<std::string>& names, platform::Color color, bool raycastTarget);

  // Pauses it or lets it go on, until the next sprites come.
  void SetIsAnimation(bool on) const;
  // The same for good.
  void SetPlayAnimation(bool on);
  // How many frames each sprite stays.
  void SetSpeed(int32_t frames);

 private:
  void Animate(const std::vector<std::string>& names, const ui::FrameArea& frames) override;

  bool playAnimation = true;
  int32_t speed = 1;
  platform::Ref<XIconAnimProxy> proxy;
};

// An icon that goes through several sprites of one atlas once, in a given time.
class XIconAnimOnce final : public XIcon {
 public:
  void SetIgnoreTimeScale(bool on) { ignoreTimeScale = on; }  // from the next sprites on
  // Starts with the first one, and switches the object on. No names change nothing.
  void SetSprites(const std::vector<std::string>& names, float seconds);

 private:
  void Animate(const std::vector<std::string>& names, const ui::FrameArea& frames) override;

  bool ignoreTimeScale = false;
  float second = 0;  // of the whole
};
