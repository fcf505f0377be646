#pragma once

#include <cstdint>
#include <optional>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "platform/media/audio_source.h"
#include "resource/pool/held.h"

// Plays one sound after another on a source of its own.
class SoundBase final : public platform::Object {
 public:
  using Row = config::RowPtr<GameData::sound>;

  SoundBase(uint32_t id, platform::AudioSource& source) : id(id), source(source) {}

  // Whether it neither plays nor loads. It then no longer holds its last clip.
  bool CanUse();
  // Whether a sound of that priority may replace what plays.
  bool JudgePriority(int32_t target) const;

  // What plays goes on until the clip is there.
  void Play(const Row& row, bool loop);
  // Ends a voice, too: the music returns.
  void Stop();
  // Ends what plays and what loads.
  void Reset();

  void TempCloseVolume();
  void ResetTempVolume();

  const uint32_t id;  // of this place, not of a sound

 private:
  void Begin(const GameData::sound& row, platform::Ref<platform::AudioClip> clip, bool loop);

  const platform::Ref<platform::AudioSource> source;
  Held reference;  // on the clip
  int32_t priority = 0;
  uint32_t voice = 0;                // number of the last one that was played here
  std::optional<float> mutedVolume;  // set while a mute holds what plays
  bool isLoading = false;
  double endsAt = 0;   // real time; it is quicker to compare than to ask the source
  int resetCount = 0;  // what was asked for before a reset is given back
};
