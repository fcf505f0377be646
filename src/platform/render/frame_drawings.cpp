#include "platform/render/frame_drawings.h"

#include <utility>
#include <vector>

#include "platform/core/clock.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
struct DrawnNow {
  std::vector<FrameDrawing> drawings;
  int64_t frame = 0;  // to which they belong
};
}  // namespace

void FrameDrawings::Add(FrameDrawing drawing) {
  auto& [drawings, frame] = Singleton<DrawnNow>();
  if (std::exchange(frame, Clock::FrameCount()) != Clock::FrameCount()) drawings.clear();
  drawings.push_back(std::move(drawing));
}

std::span<const FrameDrawing> FrameDrawings::List() {
  const auto& [drawings, frame] = Singleton<DrawnNow>();
  return frame == Clock::FrameCount() ? std::span(drawings) : std::span<const FrameDrawing>();
}
}  // namespace platform
