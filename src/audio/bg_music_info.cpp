#include "audio/bg_music_info.h"

#include <algorithm>
#include <utility>

#include "audio/audio_state.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr float FadeSeconds = 3;
}

// Music that is asked for while its slot is off begins when that comes back.
BgMusicInfo::BgMusicInfo(AudioSource& source, float share) : source(source), share(share) {
  source.SetLoops(true);
  source.playsOnActivation = true;
}

void BgMusicInfo::Play(const Row& row, bool fadeOut, bool fadeIn) {
  if (!row && !fadeOut) return;
  ++wishCount;
  next = {};
  const bool isSame = row && playing && row->__id == playing->__id;
  if (isSame && IsPlaying()) return Continue(fadeIn);
  if (IsPlaying() && fadeOut) {
    next = {row, fadeIn};
    if (!fade || !fade->isOut) Fade(true);
    return;
  }
  if (!IsPlaying()) Silence();  // what waits for the slot
  if (row) Load({row, fadeIn});
}

void BgMusicInfo::Stop() {
  ++wishCount;
  Silence();
}

void BgMusicInfo::Continue(bool fadesIn) {
  if (fade && !fade->isOut) return;
  if (fade && fadesIn) return Fade(false);
  fade.reset();
  SetVolume(GetSettingVolume());
}

void BgMusicInfo::Load(const Wish& wish) {
  ObjectPool& pool = ObjectPool::Instance();
  const std::string path = pool.GetResMapping(wish.row->__path);
  const auto take = [this, wish, path, number = wishCount](Ref<AudioClip> clip) {
    Held arrived(path, ObjectPool::Instance());
    if (clip && source && number == wishCount) Begin(wish, clip, std::move(arrived));
  };
  pool.GetAudioClip(path, AssetAnswer<AudioClip>::Of(Ref<const Object>(this), take));
}

void BgMusicInfo::Begin(const Wish& wish, Ref<AudioClip> clip, Held newReference) {
  playing = wish.row;
  source->clip = clip;
  reference = std::move(newReference);
  fade.reset();
  SetVolume(wish.fadesIn ? 0 : GetSettingVolume());
  if (wish.fadesIn) Fade(false);
  source->Play();
}

// ---- Volume ----

// Within what can be heard, or fades would stand still and voices would drown where scripts set a high level.
float BgMusicInfo::GetVolumeAt(float level) const {
  return std::clamp(level * playing->__volume, 0.0f, 1.0f);
}

float BgMusicInfo::GetSettingVolume() const { return GetVolumeAt(AudioState::Instance().bgMusicVolume); }

void BgMusicInfo::SetVolume(float newVolume) {
  volume = newVolume;
  if (source) source->SetVolume(volume * share);
}

void BgMusicInfo::SetLevel(float level) {
  if (!playing) return;
  if (!fade) return SetVolume(GetVolumeAt(level));
  if (!fade->isOut) Fade(false);
}

void BgMusicInfo::SetShare(float newShare) {
  share = newShare;
  SetVolume(volume);
}

void BgMusicInfo::Fade(bool isOut) {
  const float end = isOut ? 0 : GetSettingVolume();
  fade = {isOut, end, (end - volume) / FadeSeconds, FadeSeconds};
}

void BgMusicInfo::Step(float seconds) {
  if (!fade) return;
  fade->secondsLeft -= seconds;
  if (fade->secondsLeft >= 0) return SetVolume(volume + seconds * fade->changeSpeed);
  SetVolume(fade->end);
  if (!std::exchange(fade, {})->isOut) return;
  Silence();
  if (next.row) Load(std::exchange(next, {}));
}

// Without a clip nothing comes back with the slot. The reference stays, since the same music often returns.
void BgMusicInfo::Silence() {
  fade.reset();
  if (!source) return;
  source->Stop();
  source->clip = nullptr;
}
