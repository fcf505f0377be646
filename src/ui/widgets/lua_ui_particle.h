#pragma once

#include <optional>
#include <vector>

#include "lua/driver/lua_behaviour.h"
#include "platform/math/vector.h"
#include "ui/widgets/particle_size.h"

// Plays the effect on its object, and all below, in a panel: once for its life time or in a loop. Its table
// hears when a timed play ends. The effect lies in the middle of its parent until it gets a position,
// whatever the layout says.
class LuaUIParticle final : public LuaBehaviour {
 public:
  // Starts anew, but without `reset` a running play goes on. It switches the object off and on, so the table
  // hears "OnDisable" and "OnEnable". Inside "OnEnable" it does not: there all has just begun.
  void Play(bool isLoop = false, bool reset = true);
  // Ends the play, and hides the effect. The table does not hear of an end.
  void Stop();
  // In seconds of real time, for later plays.
  void SetLifeTime(float seconds) { lifeTime = seconds; }
  // Whether the particles go by the game's time scale, as they do at first. Without it they move while the
  // game stands.
  void SetTimeScaleEnable(bool on) { timeScaleEnable = on; }

  // Whether the interface is sorted anew whenever the effect shows, and not only at the first time.
  void IsSortWhenEnable(bool on) { isSortWhenEnable = on; }

  // In its parent.
  platform::Vector3 GetPosition() const;
  void SetPosition(platform::Vector3 position);
  // Of the particles; 1 at first.
  float GetScale() const { return scale; }
  void SetScale(float factor);
  // Whether the effect's object is switched on. A play goes on while it is not.
  bool IsVisible() const;
  void SetVisible(bool on);

 private:
  struct ParticleSystem {
    platform::Ref<platform::ParticleRenderer> particles;
    ui::ParticleSize size;
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDestroyed() override;

  void Resize();
  void MakeUpForTimeScale();

  // All on its object and below, active or not. It is filled when the effect first shows; position and scale
  // may have been set before that.
  std::vector<ParticleSystem> particleSystemList;
  platform::Vector3 position;
  bool isPlaying = false;
  std::optional<double> endTime;  // of a timed play, in real time
  float lifeTime = 0;
  float scale = 1;
  bool timeScaleEnable = true;
  bool isSortWhenEnable = true;
  bool isFirst = true;      // it has not been enabled yet
  bool isStarting = false;  // while its table hears "OnEnable"
};
