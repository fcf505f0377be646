#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/object.h"

namespace loader {
// The tips that float over the loading screen: in the order of their file, each for its own time, and after
// the last from the beginning.
class FloatingTips final : public platform::Object {
 public:
  static FloatingTips& Instance();

  // The rotation begins when the file arrives. If it runs already, it goes on with the new tips. An empty URL
  // and a failed download change nothing; neither does a damaged file, which is logged.
  void LoadLoadingFloatTip(std::string_view url);
  // Ends the rotation for good. The last tip stays where it is.
  void Stop() { isStop = true; }

 private:
  struct Tip {
    uint32_t ms;
    std::string text;
  };

  static std::vector<Tip> Parse(std::string_view xml);
  void Take(std::string_view xml);
  void ShowNextLoadingFloatTip();

  std::vector<Tip> tips;
  size_t next = 0;
  bool isRotating = false;
  bool isStop = false;
};
}  // namespace loader
