#include "audio/bg_music_info.h"

#include <algorithm>
#include <utility>

#include "audio/audio_state.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr float FadeSeconds = 3;

constexpr float LoudnessAfter(bool isFadeOut) { return isFadeOut ? 0 : 1; }
}  // namespace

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
  level = AudioState::Instance().bgMusicVolume;
  if (fade && fadesIn) return Fade(false);
  fade.reset();
  SetLoudness(1);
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
  level = AudioState::Instance().bgMusicVolume;
  SetLoudness(wish.fadesIn ? 0 : 1);
  if (wish.fadesIn) Fade(false);
  source->Play();
}

// ---- Volume ----

void BgMusicInfo::SetLevel(float newLevel) {
  level = newLevel;
  UpdateVolume();
}

void BgMusicInfo::SetShare(float newShare) {
  share = newShare;
  UpdateVolume();
}

void BgMusicInfo::SetLoudness(float newLoudness) {
  loudness = newLoudness;
  UpdateVolume();
}

// Within what can be heard, or voices would drown where scripts set a high level.
void BgMusicInfo::UpdateVolume() const {
  if (source && playing)
    source->SetVolume(std::clamp(level * playing->__volume, 0.0f, 1.0f) * loudness * share);
}

void BgMusicInfo::Fade(bool isOut) {
  fade = {isOut, (LoudnessAfter(isOut) - loudness) / FadeSeconds, FadeSeconds};
}

void BgMusicInfo::Step(float seconds) {
  if (!fade) return;
  fade->secondsLeft -= seconds;
  if (fade->secondsLeft >= 0) return SetLoudness(loudness + seconds * fade->changeSpeed);
  SetLoudness(LoudnessAfter(fade->isOut));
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
