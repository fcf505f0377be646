#include "audio/game_object_sound_manager.h"

#include <utility>
#include <vector>

#include "audio/audio_manager.h"
#include "audio/sound_hander.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
void PlayClip(const Ref<AudioSource>& source, Ref<AudioClip> clip, float volume, bool loop) {
  if (!source) return;
  source->clip = clip;
  source->SetVolume(volume);
  source->SetLoops(loop);
  source->Play();
}
}  // namespace

void GameObjectSoundManager::Play(AudioSource& source, SceneObject& object, std::string_view name,
                                  float volume, bool loop) {
  PlayPooled(object, name, [source = Ref(source), volume, loop](Ref<AudioClip> clip) {
    PlayClip(source, clip, AudioManager::Instance().isTempLoseVolume ? 0 : volume, loop);
  });
}

void GameObjectSoundManager::Play(SceneObject& object, std::string_view name, float volume, bool loop) {
  PlayPooled(object, name,
             [source = object.GetOrAdd<SoundHander>()->m_source, volume, loop](Ref<AudioClip> clip) {
               PlayClip(source, clip, volume, loop);
             });
}

template <class Function>
void GameObjectSoundManager::PlayPooled(SceneObject& object, std::string_view name, Function play) {
  const std::string path = ObjectPool::Instance().GetResMapping(name);
  const auto known = pool.find(path);
  if (known != pool.end()) return play(known->second.clip);

  const auto take = [this, path, owner = Ref(object), play](const std::vector<Ref<AudioClip>>& clips) {
    Held reference(path, ObjectPool::Instance());
    if (!owner) {
      pool.erase(path);
      return;
    }
    pool[path] = {clips[0], std::move(reference)};
    if (clips[0]) play(clips[0]);
  };
  ObjectPool::Instance().GetAudioClips({path}, AssetAnswers<AudioClip>::Of(this, take));
  pool[path];
}

void GameObjectSoundManager::ClearPool() {
  std::erase_if(Instance().pool, [](const auto& entry) { return !entry.second.reference.GetPath().empty(); });
}
