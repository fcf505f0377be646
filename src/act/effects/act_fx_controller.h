#pragma once

#include <memory>
#include <vector>

#include "platform/core/object.h"
#include "proto/actdata/visual_fx_events.h"

class ACTActor;

// Plays the effects that a skill has set for when its character lands, or leaves the ground.
class ACTFXController final : public platform::Object {
 public:
  using Effect = std::shared_ptr<const ACTEventTriggerVisualFX>;

  explicit ACTFXController(ACTActor& actor);

  // It takes the place of an earlier one. It plays once, or if it loops each time until it is removed.
  void SetTriggerVisualFX(const Effect& triggerVisualFX);
  void RemoveTriggerVisualFX(const Effect& triggerVisualFX);
  void Reset() { onGround = onAir = {}; }
  // Once a frame.
  void Update();

 private:
  struct Trigger {
    Effect effect;
    std::vector<float> dueTimes;  // real time: the effects that wait out their delay
  };

  void OnGround() { Pull(onGround); }
  void OnAir() { Pull(onAir); }

  Trigger* FindTrigger(ACTTriggerFXType type);
  void Pull(Trigger& trigger);
  void Play(Trigger& trigger);

  const platform::Ref<ACTActor> actor;
  Trigger onGround, onAir;
};
