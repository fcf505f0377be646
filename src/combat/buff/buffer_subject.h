#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "combat/buff/buffer_data.h"
#include "combat/event/act_handler.h"

class EntityCreature;

// A buff that a creature has now. It ends by the real time; what happens to it in between goes by the game's.
//
// Any effect may end it. Then it waits for the next creature, or serves that already.
class BufferSubject {
 public:
  BufferSubject();

  // As new, for a buff of that kind.
  void Reset(std::shared_ptr<BufferData> newData);
  void SetOwner(EntityCreature& creature);

  // With a duration of `BufferManager`.
  void Start(float milliseconds);
  // Once a frame. False once it is over, and has to be removed.
  bool Update();
  void End();
  void Drop();  // without its end effects

  bool IsPlaying() const { return isPlaying; }
  bool IsOver() const;
  double remainTime() const;  // in seconds; 0 or less if it has no end

  // What one sees of it, on the creature's model.
  void PlayBuffFX();
  void StopBuffFX();
  void PlaySpecialFX();  // the creature was hit

  int32_t bufferID() const { return data->buffID; }
  const BufferData& bufferData() const { return *data; }
  bool isClientBuff = false;  // and not the server's
  bool canReplaceByServer = true;

 private:
  // False if one of them has ended it.
  bool HandleEffects(std::span<const BufferEffectData> effects);
  bool HandleUpdateEffect();
  void DoingEvents();
  bool DoingTimeEffects();
  void PlayFX(int32_t id);

  platform::Ref<EntityCreature> owner;
  std::shared_ptr<BufferData> data;
  uint32_t lives = 0;  // that are over

  bool isPlaying = false;
  float duration = 0;     // seconds; 0 or less is for ever
  double endTime = 0;     // real time
  double updateTime = 0;  // real time, after which its update effects run
  float pastTime = 0;     // game time since its start

  // What is left to do. Both lie in its data.
  std::vector<SkillEventData*> skillEvents;
  std::vector<const BufferTimeEffectData*> timeEffects;
  ACTHandler actHandler;
  std::vector<uint32_t> visualFXs;
};
