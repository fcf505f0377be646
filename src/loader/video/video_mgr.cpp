#include "loader/video/video_mgr.h"

#include <utility>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

using namespace platform;

VideoMgr& VideoMgr::Instance() { return Singleton<VideoMgr>(); }

void VideoMgr::Init(Action<> callback) {
  endCallback = std::move(callback);
  NotBuilt::Log("VideoMgr.Init");
  Stop();
}

void VideoMgr::Stop() { std::exchange(endCallback, nullptr)(); }
