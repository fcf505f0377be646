#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <variant>
#include <vector>

#include "combat/buff/buffer_data.h"
#include "combat/data/due_list.h"
#include "combat/event/act_handler.h"

class EntityCreature;

// A buff that a creature has now. Real time tells when it ends, and game time what happens in between. Any of
// its effects may end it.
class BufferSubject {
 public:
  BufferSubject();

  // Makes it a new buff of that kind.
  void Reset(std::shared_ptr<BufferData> newData);
  void SetOwner(EntityCreature& creature);

  // The duration is that of `BufferManager::AddBuffer`.
  void Start(float milliseconds);
  // Moves its clock on by a frame of game time. True if something is due, or the buff is over and has to be
  // removed.
  bool Advance(double realTime, float seconds);
  void Update();  // does what is due
  void End();
  void Stop();  // without its end effects

  bool IsPlaying() const { return isPlaying; }
  bool IsOver(double realTime) const;
  float remainTime() const;  // in seconds; 0 or less if it has no end

  // What one sees of the buff, on the creature's model. What plays already goes on.
  void PlayBuffFX();
  void StopBuffFX();
  void PlaySpecialFX();  // the creature was hit

  int32_t bufferID() const { return data->buffID; }
  const BufferData& bufferData() const { return *data; }
  bool isClientBuff = false;  // and not the server's
  bool canReplaceByServer = true;

 private:
  using Effects = std::span<const BufferEffectData>;

  void HandleStartEffect();
  void HandleUpdateEffect();
  void Happen(const SkillEventData& event);
  void Happen(const BufferEffectData* effect) const { HandleEffects({effect, 1}); }

  void HandleEffects(Effects effects) const;
  void Execute(Effects effects) const;
  template <class Call> void Run(const Call& call) const;
  uint32_t PlayFX(int32_t id) const;

  platform::Ref<EntityCreature> owner;
  std::shared_ptr<BufferData> data;

  bool isPlaying = false;
  float duration = 0;     // seconds; 0 or less is for ever
  double endTime = 0;     // real time
  double updateTime = 0;  // real time, after which its update effects run
  float pastTime = 0;     // game time since its start

  // What is still to happen. The effects lie in `data`.
  DueList<std::variant<SkillEventData, const BufferEffectData*>, std::less<>> pending;
  Effects startEffects;
  ACTHandler actHandler;
  std::vector<uint32_t> ownFXs;  // one for each that its row names; 0 before it has played on this model
  std::vector<uint32_t> hitFXs;
};
