#include <string>

#include "act/system/act_system_driver.h"
#include "audio/audio_manager.h"
#include "audio/sound_manager.h"
#include "config/lookups/media_lookups.h"
#include "engine/start/bare_driver.h"
#include "platform/scene/frame.h"
#include "resource/pool/object_pool.h"
#include "support/comparison.h"
#include "support/sample_assets.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int32_t Click = 1;
constexpr int32_t Crackle = 3;

struct SoundWorld {
  SoundWorld() {
    constexpr int PlayingCount = 50;
    engine::BareDriver::Create();
    test::StartSampleAssets();
    root->Add<ACTSystemDriver>();
    AudioManager::Instance().SetRootGameObject(*root);
    for (int i = 0; i < PlayingCount; ++i) SoundManager::GetInstance().PlaySound(Crackle, true);
    while (CountPlaying() < PlayingCount) Frame::Step(0);
  }

  int CountPlaying() const {
    int count = 0;
    for (const Ref<AudioSource>& source : root->GetAllInChildren<AudioSource>()) count += source->IsPlaying();
    return count;
  }

  const bench::World world;
  const Ref<SceneObject> root = SceneObject::Create("root");
};

void PlayById(benchmark::State& state) {
  const SoundWorld sounds;
  SoundManager& manager = SoundManager::GetInstance();
  for (auto _ : state) {
    const uint32_t place = manager.PlaySound(Click, false);
    Frame::Step(0);
    manager.StopSound(place);
  }
}

void PlayClip(benchmark::State& state) {
  const SoundWorld sounds;
  ObjectPool& pool = ObjectPool::Instance();
  const std::string path = sound_helper::Path(Click);
  const Ref<AudioSource> source = sounds.root->Add<AudioSource>();
  const auto play = [source](Ref<AudioClip> clip) {
    source->clip = clip;
    source->Play();
  };
  for (auto _ : state) {
    pool.GetAudioClip(path, AssetAnswer<AudioClip>::Unowned(play));
    Frame::Step(0);
    source->Stop();
    pool.Release(path);
  }
}

const bench::Row SoundStart({.name = "sound_start",
                             .measured = PlayById,
                             .atMost = 2,
                             .baseline = PlayClip,
                             .baselineText = "a question for the clip, played on a source at hand"});
}  // namespace
