#include "loader/video/video_playback.h"

#include <utility>

#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "loader/screens/skins.h"
#include "platform/media/audio_source.h"
#include "ui/controls/button_wrapper.h"

namespace loader {
using namespace platform;

namespace {
constexpr uint32_t LastFrameMs = 100;

struct PlaybackNames : foundation::Names<PlaybackNames> {
  const std::string Container_VideoUI = Text(161);
  const std::string Button_Skip = Text(162);
  const std::string SkipButtonPath = Container_VideoUI + '/' + Button_Skip;
};
}  // namespace

VideoPlayback::VideoPlayback(SceneObject& screen, std::string_view player)
    : screen(screen),
      overlay(screen.FindChild(PlaybackNames::Instance().Container_VideoUI)),
      skipButton(FindPart<ButtonWrapper>(screen, PlaybackNames::Instance().SkipButtonPath)->GetOwner()),
      player(FindPart<VideoPlayer>(screen, player)) {
  skipButton->Get<ButtonWrapper>()->clicked.Add<&VideoPlayback::Stop>(this);

  this->player->waitsForFirstFrame = true;
  this->player->audioSource = FindPart<AudioSource>(screen, player);
  this->player->prepared.Add<&VideoPlayback::OnReady>(this);
  this->player->error.Add<&VideoPlayback::OnError>(this);
  this->player->loopPoint.Add<&VideoPlayback::OnLoopPointReached>(this);
}

void VideoPlayback::Play(std::string_view url, bool loops, Action<> newEnded) {
  Stop();
  // What has just ended may have begun another video, which ends here.
  const Action<> replaced = std::exchange(ended, std::move(newEnded));
  isPlaying = true;
  screen->SetActive(true);
  player->loops = loops;
  player->url = url;
  player->Prepare();
  replaced();
}

void VideoPlayback::OnReady() {
  if (isPlaying) player->Play();
}

void VideoPlayback::OnError(std::string_view message) {
  EngineLog::Error(fmt::format("[VideoPlayer OnError] {}", message));
}

void VideoPlayback::OnLoopPointReached() {
  if (!player->loops)
    endTimer = TimerHeap::AddTimer(LastFrameMs, 0, Action<>::Of<&VideoPlayback::Stop>(this));
}

void VideoPlayback::Stop() {
  TimerHeap::DelTimer(std::exchange(endTimer, 0));
  if (!std::exchange(isPlaying, false)) return;
  screen->SetActive(false);  // which stops the player, too
  std::exchange(ended, nullptr)();
}
}  // namespace loader
