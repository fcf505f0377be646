#pragma once

#include <optional>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "platform/media/audio_source.h"
#include "resource/pool/held.h"

// A channel of the music. One clip plays on it, round and round, until the next one has come. The last wish
// wins: whatever an earlier one would still have brought is dropped.
class BgMusicInfo final : public platform::Object {
 public:
  using Row = config::RowPtr<GameData::music>;

  // `share` is that of its volume which is heard.
  BgMusicInfo(platform::AudioSource& source, float share);

  // Goes over to that music, or without a row to silence. If it plays already, it goes on. With `fadeOut`
  // what plays fades away first; without it, it plays on until the next clip is there, and a wish for
  // silence changes nothing.
  void Play(const Row& row, bool fadeOut, bool fadeIn);
  void Stop();

  // Sets the player's level, which counts at once, also while a fade runs.
  void SetLevel(float newLevel);
  void SetShare(float newShare);
  void Step(float seconds);

 private:
  struct Wish {
    Row row;
    bool fadesIn = false;
  };
  struct MusicTween {
    bool isOut;
    float changeSpeed;  // per second
    float secondsLeft;
  };

  bool IsPlaying() const { return source && source->IsPlaying(); }
  void SetLoudness(float newLoudness);
  void UpdateVolume() const;

  void Continue(bool fadesIn);
  void Load(const Wish& wish);
  void Begin(const Wish& wish, platform::Ref<platform::AudioClip> clip, Held newReference);
  void Fade(bool isOut);
  void Silence();

  const platform::Ref<platform::AudioSource> source;
  float share;
  float level = 1;     // the player's
  float loudness = 0;  // from 0 to 1, by which music fades

  Row playing;     // the row of the clip that was played last
  Held reference;  // on that clip
  std::optional<MusicTween> fade;
  Wish next;          // what comes when the fade is over
  int wishCount = 0;  // a clip that was loaded for an earlier wish is given back
};
