#pragma once

#include <memory>
#include <vector>

#include "platform/core/object.h"
#include "proto/actdata/visual_fx_events.h"

class ACTActor;

// Plays the effects that skills have set for the moment at which the character lands, or takes off.
class ACTFXController final : public platform::Object {
 public:
  using Effect = std::shared_ptr<const ACTEventTriggerVisualFX>;

  explicit ACTFXController(ACTActor& actor);

  // Replaces the last effect for the same moment. An effect plays once or, with `IsLoop`, each time until it
  // is removed.
  void SetTriggerVisualFX(const Effect& triggerVisualFX);
  void RemoveTriggerVisualFX(const Effect& triggerVisualFX);
  void Reset() { onGround = onAir = {}; }
  // Once a frame.
  void Update();

 private:
  struct Trigger {
    Effect effect;
    std::vector<double> dueTimes;  // when delayed effects are to play, in real time
  };

  void OnGround() { Pull(onGround); }
  void OnAir() { Pull(onAir); }

  Trigger* FindTrigger(ACTTriggerFXType type);
  void Pull(Trigger& trigger);
  void Play(Trigger& trigger);

  const platform::Ref<ACTActor> actor;
  Trigger onGround, onAir;
};
