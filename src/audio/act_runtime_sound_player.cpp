#include "audio/act_runtime_sound_player.h"

#include "audio/game_object_sound_manager.h"
#include "proto/actdata/asset_path.h"

void ACTRuntimeSoundPlayer::Play(platform::AudioSource& source, std::string_view path, float volume,
                                 bool loop) {
  GameObjectSoundManager::Instance().Play(source, source.GetOwner(), proto::DropResourcesPrefix(path), volume,
                                          loop);
}
