/*
 * Tells where a clip stands from the real clock, with nothing run per frame. `position` held at
 * the moment `notedAt`, and `Reach` adds the time since then, times the pitch. So a change of
 * pitch or looping must settle the place through `NotePosition` first, or the new value would also
 * count for the time already past.
 */
#include "platform/media/audio_source.h"

#include <cmath>

#include "platform/core/clock.h"

namespace platform {
void AudioSource::Play() {
  Stop();
  if (!clip || !IsRunning()) return;
  current = clip;
  position = 0;
  notedAt = Clock::RealTime();
  ++startCount;
}

void AudioSource::Stop() {
  current = nullptr;
  video = nullptr;
}

bool AudioSource::IsPlaying() const { return IsRunning() && (IsClipOn() || (video && video->IsPlaying())); }

double AudioSource::GetPosition() const { return IsRunning() && IsClipOn() ? Reach() : 0; }

void AudioSource::SetPitch(float value) {
  NotePosition();
  pitch = value;
}

void AudioSource::SetLoops(bool on) {
  NotePosition();
  loops = on;
}

void AudioSource::OnEnabled() {
  // Read before `current` is cleared. A clip exchanged while the source was away does not come
  // back.
  const bool comesBack = loops && current && current == clip;
  current = nullptr;
  if (playsOnActivation || comesBack) Play();
}

void AudioSource::OnDisabled() {
  if (!loops) current = nullptr;
}

void AudioSource::PlayTrack(const VideoPlayer& player) {
  Stop();
  video = player;
}

bool AudioSource::IsClipOn() const {
  if (!current || loops) return bool(current);
  const double reached = Reach();
  return reached >= 0 && reached < current->length;
}

double AudioSource::Reach() const {
  const double reached = position + (Clock::RealTime() - notedAt) * pitch;
  // Floor wraps backward play too: -0.5 in a clip of 2 seconds gives -0.5 + 2 = 1.5.
  return loops ? reached - current->length * std::floor(reached / current->length) : reached;
}

// To be called before the clip goes on in another way. A sound that is over stays so.
void AudioSource::NotePosition() {
  if (!IsClipOn()) current = nullptr;
  if (!current) return;
  position = Reach();
  notedAt = Clock::RealTime();
}
}  // namespace platform
