#include "audio/video_manager.h"

#include <utility>
#include <vector>

#include "config/lookups/media_lookups.h"
#include "foundation/files/io_utils.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/running_platform.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "loader/video/video_copy.h"
#include "resource/pool/object_pool.h"

using namespace platform;
using foundation::DriverHost;

namespace {
struct VideoNames : foundation::Names<VideoNames> {
  const std::string VIDEO_PREFAB = Text(159);
  const std::string VideoCamera = Text(163);  // the child with the player
  const std::string FILE_HEAD = Text(10000);
};

// A copy waits under the name of a bundle until its video is played. So one that was played is copied again.
Routine<> CopyVideos(Action<> callback) {
  const std::string source = IOUtils::GetStreamPath(ConstString::Instance().ResourcesPath + '/');
  std::vector<std::string> paths;
  RunLogged("the table of videos", [&] { paths = video_helper::GetAllPath(); });
  for (const std::string& path : paths) {
    const std::string name = video_helper::TransformPathToPhysicalPath(path);
    try {
      co_await loader::CopyVideo(source + name + ConstString::Instance().U_SUFFIX,
                                 SystemConfig::Instance().ResourcesPath + name);
    } catch (const std::exception& error) {
      EngineLog::Error(error.what());
    }
  }
  callback();
}
}  // namespace

void VideoManager::Init(Action<> callback) {
  const auto take = [this, callback](Ref<SceneObject> screen) {
    RunLogged("the video screen", [&] { SetUpScreen(screen); });
    if (!foundation::IsOnPhone()) return callback();
    DriverHost::Start(CopyVideos(callback));
  };
  ObjectPool::Instance().GetGameObject(VideoNames::Instance().VIDEO_PREFAB,
                                       ObjectPool::GameObjectAction::Of(this, take));
}

void VideoManager::SetUpScreen(Ref<SceneObject> screen) {
  if (!screen) return;                   // the log tells why
  if (playback) return Destroy(screen);  // that of an earlier `Init` serves
  screen->SetActive(false);
  playback = std::make_unique<loader::VideoPlayback>(*screen, VideoNames::Instance().VideoCamera);
  screen->Persist();
}

void VideoManager::Play(int32_t id, bool loop, Action<> endCallback) {
  Play(video_helper::GetPath(id), loop, std::move(endCallback));
}

void VideoManager::Play(std::string_view path, bool loop, Action<> endCallback) {
  if (!playback) throw Error("there is no screen for the video \"{}\"", path);
  const std::string file = SystemConfig::Instance().ResourcesPath + video_helper::FlattenPath(path);
  RunLogged("the newer copy of a video", [&] { loader::TakeNewerVideo(file); });
  playback->Play(VideoNames::Instance().FILE_HEAD + file, loop, std::move(endCallback));
}

void VideoManager::Stop() {
  if (playback) playback->Stop();
}
