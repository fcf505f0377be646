/*
 * Times a video by the real clock, once its length has been read from a file on the pool.
 * `Prepare` must come first: its job hands the result in through the request, `OnRead` stores the
 * length, and only then does `Play` accept. While the player is enabled, `Advance` runs at the
 * animation step and finds the end.
 */
#include "platform/media/video_player.h"

#include <cmath>

#include "platform/core/clock.h"
#include "platform/core/pool.h"
#include "platform/core/request.h"
#include "platform/data/json.h"
#include "platform/files/files.h"
#include "platform/media/audio_source.h"
#include "platform/net/url.h"
#include "platform/scene/frame.h"

namespace platform {
namespace {
double ReadLength(const std::string& url) {
  const std::optional<std::string> file = Files::Read(ToLocalPath(url).value_or(url));
  if (!file) throw Error("there is no such file");
  const Value description = ParseJson(*file);
  const Map* fields = description.GetIf<Map>();
  const Value* length = fields ? fields->Find("length") : nullptr;
  const std::optional<double> seconds = length ? length->To<double>() : std::nullopt;
  if (!seconds || !(*seconds > 0)) throw Error("it is no video");
  return *seconds;
}
}  // namespace

void VideoPlayer::Prepare() {
  if (preparation) preparation->Cancel();
  preparation = Request::Open();
  Stop();
  length = 0;
  const auto onRead = Action<double>::Of<&VideoPlayer::OnRead>(this);
  const auto onFailed = Action<std::string_view>::Of<&VideoPlayer::OnFailed>(this);
  // The job has its own copy of `url`, so a change of the member meanwhile does not reach it.
  Pool::Run([=, url = url, request = preparation] {
    try {
      request->HandIn([onRead, seconds = ReadLength(url)] { onRead(seconds); });
    } catch (const std::exception& failure) {
      request->HandIn(
          [onFailed, text = fmt::format("cannot play {}: {}", url, failure.what())] { onFailed(text); });
    }
  });
}

void VideoPlayer::OnRead(double seconds) {
  length = seconds;
  prepared.Raise();
}

void VideoPlayer::Play() {
  if (length == 0 || !IsRunning()) throw Error("{} is not ready to play", Describe());
  isPlaying = true;
  startedAt = Clock::RealTime();
  if (audioSource) audioSource->PlayTrack(*this);
}

void VideoPlayer::OnEnabled() { Frame::At(FrameStep::Animation).Add<&VideoPlayer::Advance>(this); }

void VideoPlayer::OnDisabled() {
  Frame::At(FrameStep::Animation).Remove<&VideoPlayer::Advance>(this);
  Stop();
}

void VideoPlayer::Advance() {
  const double played = Clock::RealTime() - startedAt;
  if (!isPlaying || played < length) return;
  isPlaying = loops;
  // Keeps what ran over: 25 seconds into a looping video of 10 it goes on at 5, with one
  // `loopPoint` for both ends passed.
  startedAt = Clock::RealTime() - std::fmod(played, length);
  // Raised last, so that a listener which calls `Play` or `Stop` has the final word.
  loopPoint.Raise();
}
}  // namespace platform
