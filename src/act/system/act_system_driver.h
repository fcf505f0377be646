#pragma once

#include <cstdint>
#include <memory>

#include "act/actor/act_system_actor_manager.h"
#include "act/actor/i_act_sound_player.h"
#include "act/system/act_event_listener.h"
#include "act/system/act_logger.h"
#include "act/system/act_object_pool.h"
#include "act/system/act_system_data.h"

class ACTDoSkill;

// The heart of the action system, on an object that outlives the scenes. It holds the records, the pool of
// effects' objects, the registry of characters, the sound player and the logger.
class ACTSystemDriver final : public platform::Component {
 public:
  // Null before the system starts.
  static platform::Ref<ACTSystemDriver> GetInstance();
  static ACTSystemActorManager& actorManager() { return GetInstance()->actors; }

  // `func` runs in every frame until it is unregistered.
  void RegisterUpdate(const ACTEventListener::VoidDelegate::Listener& func);
  void UnregisterUpdate(const ACTEventListener::VoidDelegate::Listener& func);

  // Plays a skill on a character, for previews. Null if the skill has no record.
  static std::shared_ptr<ACTDoSkill> PlayAction(ACTActor& actor, int32_t actionID);

  float soundVolume = 1;     // from 0, which mutes all
  int CurVisualQuality = 2;  // of effects: 0 is low, 2 high
  ACTSystemData SystemData;
  std::unique_ptr<ACTObjectPool> ObjectPool;
  std::unique_ptr<IACTSoundPlayer> SoundPlayer;  // sound player and logger are never null
  std::unique_ptr<IACTLogger> Logger = std::make_unique<ACTSimpleLogger>();
  platform::Ref<platform::Transform> CameraTransform;  // set by the main camera

 private:
  void OnCreated() override;
  void OnFirstFrame() override { SystemData.ReInit(); }

  ACTSystemActorManager actors;
};
