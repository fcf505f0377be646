#pragma once

#include "platform/scene/component.h"

namespace platform {
// Where sound is heard. Of all listeners that run, the one enabled last is the live one.
class AudioListener final : public Component {
 public:
  // Null if none runs.
  static Ref<AudioListener> GetLive();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
}  // namespace platform
