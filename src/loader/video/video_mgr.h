#pragma once

#include "platform/core/delegate.h"

// The start-up video. Playing is not built yet: `Init` says so, and the video is over at once.
class VideoMgr {
 public:
  static VideoMgr& Instance();

  // `callback` runs once, when the video is over.
  void Init(platform::Action<> callback);
  // Ends a video that plays.
  void Stop();

 private:
  platform::Action<> endCallback;
};
