#pragma once

#include "platform/scene/component.h"

// Steps the parts of the action system that no character owns: first the time scale, then the effects.
class ACTDriver final : public platform::Component {
 private:
  void OnCreated() override;
  void OnFrame() override;
};
