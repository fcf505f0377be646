#pragma once

#include "platform/core/not_built.h"
#include "platform/scene/component.h"

// Turns the messages that the voice SDK sends to its object into `ChatEvents`.
class VoiceDriver final : public platform::Component {
 private:
  void OnCreated() override { platform::NotBuilt::Log("VoiceDriver"); }
};
