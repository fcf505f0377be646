#include "loader/video/video_mgr.h"

#include <algorithm>
#include <filesystem>

#include "foundation/files/io_utils.h"
#include "foundation/log/driver_logger.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "foundation/time/delay_handler.h"
#include "loader/screens/progress_bar.h"
#include "loader/screens/skins.h"
#include "loader/video/video_copy.h"
#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/settings.h"
#include "platform/render/camera.h"
#include "platform/ui/ui_rect.h"

using namespace platform;
using foundation::DriverHost, loader::FindPart, loader::VideoPlayback;

namespace {
constexpr float FirstSkipSeconds = 6;
constexpr float WideScreenShift = 100;  // away from a notch at the right edge

struct VideoNames : foundation::Names<VideoNames> {
  const std::string VIDEO_TEMPLATE = Text(267);
  const std::string PHYSICAL_PATH = Text(268);
  const std::string VideoCamera = Text(163);
  const std::string VideoPlayer = Text(165);
  const std::string StartVideoShown = Text(160);
  const std::string StreamingAssets = Text(110031);
  // Under a picture's name the package keeps it uncompressed.
  const std::string PackedExtension = std::filesystem::path(Text(110016)).extension();
};

const VideoNames& Named() { return VideoNames::Instance(); }

void SetSize(const SceneObject& overlay, std::string_view bar, Vector2 size) {
  FindPart<UiRect>(overlay, bar)->SetSizeDelta(size);
}

// Leaves the middle of the screen, in 16:9, to the video.
void LetterBox(const SceneObject& overlay, Camera& camera) {
  if (!overlay.FindChild("Image_Top")) return;
  const auto width = static_cast<float>(Display::Instance().width);
  const auto height = static_cast<float>(Display::Instance().height);
  const float side = std::max((width - height * 16 / 9) / 2, 0.0f);
  const float top = std::max((height - width * 9 / 16) / 2, 0.0f);
  for (const char* bar : {"Image_Left", "Image_Right"}) SetSize(overlay, bar, {side, 0});
  for (const char* bar : {"Image_Top", "Image_Down"}) SetSize(overlay, bar, {0, top});
  camera.viewport = {side / width, top / height, 1 - 2 * side / width, 1 - 2 * top / height};
}

void ShiftOnWideScreens(Transform& skipButton) {
  if (Display::Instance().width >= 2 * Display::Instance().height)
    loader::MoveToX(skipButton, skipButton.GetLocalPosition().x - WideScreenShift);
}

// Android 10 plays only a copy that is there already.
bool MustExport() {
  const EnginePropUtils& device = EnginePropUtils::Instance();
  if (device.Platform == RuntimePlatform::IPhone) return true;
  return device.Platform == RuntimePlatform::Android &&
         device.OperatingSystem.find("Android OS 10") == std::string::npos;
}

std::string FindInEditor(const std::string& name) {
  const std::string folder = foundation::ReplaceAll(Folders::Instance().application, "\\", "/");
  const std::string shipped = fmt::format("{}/{}/{}", folder, Named().StreamingAssets, name);
  return Files::Exists(shipped) ? shipped : folder + ConstString::Instance().RUNTIME_RESOURCE_PATH + name;
}

std::string FindVideo() {
  const ConstString& names = ConstString::Instance();
  const std::string name = names.ResourcesPath + '/' + Named().PHYSICAL_PATH;
  if (EnginePropUtils::Instance().IsEditor) return FindInEditor(name);
  const std::string path = Folders::Instance().data + names.RutimeResource + '/' + name;
  RunLogged("the newer start-up video", [&] { loader::TakeNewerVideo(path); });
  return path;
}
}  // namespace

VideoMgr& VideoMgr::Instance() { return Singleton<VideoMgr>(); }

void VideoMgr::Init(Action<> callback) {
  try {
    SetUpScreen();
  } catch (const std::exception& error) {
    DriverLogger::Except(error);
    return callback();
  }
  DriverLogger::Info("OperatingSystem: {0}", EnginePropUtils::Instance().OperatingSystem);
  if (!MustExport()) return PlayPV(callback);

  const std::string& name = Named().PHYSICAL_PATH;
  const std::string source = IOUtils::GetStreamPath(ConstString::Instance().ResourcesPath + '/');
  const std::string& target = SystemConfig::Instance().ResourcesPath;
  DriverLogger::Info("[ExportFile]{0} : {1} : {2}", source, target, name);
  DriverHost::Start(ExportAndPlay(source + name + Named().PackedExtension, target + name, callback));
}

void VideoMgr::SetUpScreen() {
  if (playback) return;
  SceneObject& screen = *loader::MakeScreen(Named().VIDEO_TEMPLATE);
  screen.SetActive(false);
  playback = std::make_unique<VideoPlayback>(screen, Named().VideoPlayer);
  ShiftOnWideScreens(playback->skipButton->GetTransform());
  LetterBox(*playback->overlay, *FindPart<Camera>(screen, Named().VideoCamera));
  RunLogged("the first start-up video", [&] { DelaySkippingOnFirstShow(); });
}

void VideoMgr::DelaySkippingOnFirstShow() const {
  if (Settings::GetInt(Named().StartVideoShown, 0) != 0) return;
  const Ref<SceneObject> button = playback->skipButton;
  button->SetActive(false);
  const Ref<DelayHandler> delay = playback->screen->Add<DelayHandler>();
  delay->delay = FirstSkipSeconds;
  delay->action = Action<>::Of(button, [button] { button->SetActive(true); });
  Settings::SetInt(Named().StartVideoShown, 1);
}

Routine<> VideoMgr::ExportAndPlay(std::string url, std::string path, Action<> callback) {
  try {
    co_await loader::CopyVideo(url, path);
  } catch (const std::exception& error) {
    DriverLogger::Error("{0}", error.what());
  }
  PlayPV(callback);
}

void VideoMgr::PlayPV(Action<> callback) {
  const std::string path = FindVideo();
  if (!Files::Exists(path)) {
    DriverLogger::Warning("[PlayPV Error]{0}", path);
    return callback();
  }
  DriverLogger::Info("[PlayPV]{0}", path);
  Play(path, false, callback);
}

void VideoMgr::Play(std::string_view path, bool loop, Action<> endCallback) {
  SetUpScreen();
  const auto onEnded = [endCallback] {
    ProgressBar::Instance()->SetLoadingBarGoVisible(true);
    endCallback();
  };
  playback->Play(path, loop, Action<>::Unowned(onEnded));
  ProgressBar::Instance()->SetLoadingBarGoVisible(false);
}

void VideoMgr::Stop() {
  if (playback) playback->Stop();
}
