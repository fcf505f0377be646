#include "audio/game_object_sound_manager.h"

#include <vector>

#include "audio/audio_manager.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
void PlayClip(AudioSource& source, Ref<AudioClip> clip, float volume, bool loop) {
  source.clip = clip;
  source.SetVolume(AudioManager::Instance().isTempLoseVolume ? 0 : volume);
  source.SetLoops(loop);
  source.Play();
}
}  // namespace

void GameObjectSoundManager::Play(AudioSource& source, SceneObject& object, std::string_view name,
                                  float volume, bool loop) {
  const auto& getMapping = ObjectPool::Instance().GetResMapping;
  const std::string path = getMapping ? getMapping(name) : std::string(name);
  const auto known = pool.find(path);
  if (known == pool.end()) return Load({source, object, path, volume, loop});
  PlayClip(source, known->second.clip, volume, loop);
}

void GameObjectSoundManager::Load(const Wish& wish) {
  const auto take = [this, wish](const std::vector<Ref<AudioClip>>& clips) { OnLoaded(wish, clips[0]); };
  ObjectPool::Instance().GetAudioClips({wish.path}, AssetAnswers<AudioClip>::Of(this, take));
  pool[wish.path];
}

void GameObjectSoundManager::OnLoaded(const Wish& wish, Ref<AudioClip> clip) {
  Held reference(wish.path, ObjectPool::Instance());
  if (!wish.object) {
    pool.erase(wish.path);
    return;
  }
  pool[wish.path] = {clip, std::move(reference)};
  if (clip && wish.source) PlayClip(*wish.source, clip, wish.volume, wish.loop);
}

void GameObjectSoundManager::ClearPool() {
  std::erase_if(Instance().pool, [](const auto& entry) { return !entry.second.reference.GetPath().empty(); });
}
