#include "platform/core/debug_lines.h"

#include <vector>

#include "platform/core/clock.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
class Drawing {
 public:
  std::vector<DebugLine>& Showing() {
    if (frame == Clock::FrameCount()) return lines;
    frame = Clock::FrameCount();
    std::erase_if(lines,
                  [](const DebugLine& line) { return Clock::GameTime() - line.drawnAt >= line.seconds; });
    return lines;
  }

 private:
  std::vector<DebugLine> lines;
  int64_t frame = 0;
};
}  // namespace

void DrawDebugLine(Vector3 from, Vector3 to, Color color, float seconds) {
  Singleton<Drawing>().Showing().push_back({from, to, color, seconds, Clock::GameTime()});
}

std::span<const DebugLine> DebugLines() { return Singleton<Drawing>().Showing(); }
}  // namespace platform
