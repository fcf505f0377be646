#pragma once

#include <string_view>

#include "platform/scene/component.h"

// Hears the host's voice recorder, which sends its messages to the object of this component, and posts each
// as one of the `ChatEvents`. The messages are listed where the class is registered.
class VoiceDriver final : public platform::Component {
 public:
  // A text that is no integer changes nothing.
  void VoiceVolume(std::string_view text);
  // The name of the recording, the mark before its duration, that, and a closing character. A duration that
  // can't be read is 0.
  void EndTalk(std::string_view text);
};
