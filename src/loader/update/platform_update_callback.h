#pragma once

#include <span>
#include <string_view>

#include "platform/scene/component.h"

// Hears the host's own updater, which sends its answers to the driver object. Each is logged.
class PlatformUpdateCallback final : public platform::Component {
 public:
  struct Answer {
    std::string_view message;
    std::string_view logLine;  // the answer's text follows it
    void (*react)() = nullptr;

    void Take(std::string_view text) const;
  };
  static const std::span<const Answer> Answers;
};
