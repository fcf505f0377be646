#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "act/effects/act_visual_fx_laser.h"
#include "act/effects/act_visual_fx_locator.h"
#include "proto/actdata/visual_fx_events.h"

// Plays all visual effects, steps them and ends them. Effects of high priority always play. Those of low
// priority play only while few effects live; the player's quality tells how many.
//
// Each `Play...` gives the number of the effect, or 0 if nothing plays. An effect begins in the call, unless
// it has a delay. `settingQuality` is added to the player's quality. Times are in seconds. If `duration` is
// not above 0, that of the record counts.
class ACTVisualFXManager {
 public:
  using Vector3 = platform::Vector3;
  using Priority = VisualFXPriority;
  template <class T> using Ref = platform::Ref<T>;

  // In each frame the delay goes on for so many effects of low priority. The other delayed ones wait longer.
  static constexpr int ACTIVE_LIMIT_PER_FRAME = 2;
  // So many effects may live when one of low priority is to play, from low to high quality.
  static constexpr int qualityVisualFXLimits[] = {10, 20, 30};

  static ACTVisualFXManager& GetInstance() { return platform::Singleton<ACTVisualFXManager>(); }

  // Play the effect of a record on a character, or at a place of the world.
  uint32_t PlayACTVisualFX(int32_t visualFXID, Ref<ACTActor> caster, float duration = -1,
                           int settingQuality = 0, Priority priority = Priority::H);
  uint32_t PlayACTVisualFX(int32_t visualFXID, Vector3 position, float duration = -1, int settingQuality = 0,
                           Priority priority = Priority::H);
  // Plays a template without a record. If `duration` is below 0, the effect plays until it is stopped.
  uint32_t PlayACTVisualFX(std::string_view perfabName, Vector3 position, Vector3 localEulerAngles,
                           float duration = -1, Priority priority = Priority::H, int32_t sortOrder = -1);
  // Plays an effect on one of the bones that the character's record names as feet (`FootTransList`).
  uint32_t PlayFootVisualFX(int32_t visualFXID, Ref<ACTActor> caster, int footIndex, float duration = -1,
                            int settingQuality = 0, Priority priority = Priority::H);

  // Plays the effect of a skill on each of its slots, and gives the last number. `locationActor` is who has
  // struck.
  uint32_t PlayACTEventVisualFX(const ACTEventVisualFX& data, Ref<ACTActor> actor, Vector3 location,
                                int settingQuality = 0, Priority priority = Priority::H,
                                Ref<ACTActor> locationActor = nullptr);
  uint32_t PlayACTEventVisualFXSingle(const ACTEventVisualFX& data, Ref<ACTActor> actor, Vector3 location,
                                      std::string_view slot, int settingQuality = 0,
                                      Priority priority = Priority::H, Ref<ACTActor> locationActor = nullptr);

  // Play an effect that flies after a character. `action` runs when it gets there, and never if the target
  // goes before. If a skill has several tracers, `action` and the number belong to the first.
  uint32_t PlayACTTracer(int32_t visualFXID, float speed, Ref<ACTActor> caster, Vector3 offset,
                         Ref<ACTActor> target, const platform::Action<>& action, int settingQuality = 0,
                         Priority priority = Priority::H);
  uint32_t PlayACTTracer(int32_t visualFXID, float speed, Vector3 srcPosition, Ref<ACTActor> target,
                         Vector3 targetOffset, const platform::Action<>& action, int settingQuality = 0,
                         Priority priority = Priority::H);
  uint32_t PlayACTTracer(const ACTEventTracerVisualFX& data, Ref<ACTActor> caster, Ref<ACTActor> target,
                         const platform::Action<>& action, int settingQuality = 0,
                         Priority priority = Priority::H);

  // Play an effect that flies to a place of the world. `action` runs when it gets there. `ACTVisualFxBullet`
  // tells of the numbers of the flight.
  struct Flight {
    float speed = 0;
    float acceleration = 0;  // m/s², downward: the higher, the higher the arc
    ACTCalcTargetLocation calcTargetLocation = ACTCalcTargetLocation::Auto;
    float flyDelay = 0;
    bool faceToTarget = false;
  };
  void PlayACTBullet(int32_t visualFXID, const Flight& flight, Ref<ACTActor> caster, Vector3 offset,
                     Vector3 targetLocation, const platform::Action<Vector3>& action, int settingQuality = 0,
                     Priority priority = Priority::H, std::optional<Vector3> randomOffset = {});
  void PlayACTBullet(int32_t visualFXID, const Flight& flight, Vector3 startPosition, Vector3 targetPosition,
                     const platform::Action<Vector3>& action, int settingQuality = 0,
                     Priority priority = Priority::H);
  void PlayACTBullet(const ACTEventBulletVisualFX& data, Ref<ACTActor> caster, Vector3 targetLocation,
                     const platform::Action<Vector3>& action, int settingQuality = 0,
                     Priority priority = Priority::H);

  // Play a beam between two characters, with an effect at each end. `action` never runs.
  uint32_t PlayACTLaser(const ACTLaser& actLaser, const ACTEventLaserVisualFX& laserData,
                        Ref<ACTActor> caster, Ref<ACTActor> target, const platform::Action<>& action,
                        int settingQuality = 0, Priority priority = Priority::H);
  uint32_t PlayACTLaser(const ACTEventLaserVisualFX& data, Ref<ACTActor> caster, Ref<ACTActor> target,
                        const platform::Action<>& action, int settingQuality = 0,
                        Priority priority = Priority::H);

  // Lets an effect fade or, if it has no time for that, end at once.
  void StopVisualFX(uint32_t guid);
  // False also for an effect that fades.
  bool IsPlaying(uint32_t guid) const;
  // Ends all effects that play. Delayed ones still come.
  void ReleaseACTVisualFx();
  // Ends all effects that are on a character's model or fly to it, also delayed ones.
  void ReleaseACTVisualFx(const platform::SceneObject& model);
  // Once a frame.
  void OnUpdate();

  // Chooses the template for the quality, from a record or from the effect of a skill.
  template <class Data> static std::string_view TakePerfabName(const Data& data, int settingQuality = 0) {
    return std::array<std::string_view, 3>{data.Perfabs_L_Name, data.Perfabs_M_Name,
                                           data.Perfabs_H_Name}[GetQuality(settingQuality)];
  }

  // Whether an effect of that priority may play now.
  bool GrantAuthorization(Priority priority) const;
  size_t CountLive() const { return effects.size() - gaps; }

 private:
  // What is to be played, and where.
  struct Request {
    Request& LikeProjectile();
    Request& Vary();

    std::shared_ptr<const ACTDataVisualFX> data = nullptr;  // null without a record
    std::string_view perfabName = {};
    Priority priority = Priority::H;
    float appearDelay = 0;
    float duration = 0;
    float disappearDelay = 0;
    int32_t sortOrder = -1;
    Vector3 scale = Vector3::One;
    ACTVisualFxLocatorData place = {};
  };

  static int GetQuality(int settingQuality);
  std::optional<Request> FromRecord(int32_t visualFXID, int settingQuality, Priority priority,
                                    float duration = 0) const;
  uint32_t Play(const Request& request,
                std::unique_ptr<ACTVisualFx> effect = std::make_unique<ACTVisualFx>());
  uint32_t PlayTracer(Request request, float speed, Ref<ACTActor> target, Vector3 targetOffset,
                      const platform::Action<>& action);
  void PlayBullet(Request request, const Flight& flight, Vector3 target,
                  const platform::Action<Vector3>& action);
  Ref<ACTVisualFxAssist> PlayAssistLaser(int32_t visualFXID, Vector3 place, const ACTActor& facing,
                                         float duration, int settingQuality);
  void Register(std::unique_ptr<ACTVisualFx> effect);
  ACTVisualFx* Find(uint32_t guid) const;
  template <class Filter> void Walk(const Filter& isDue);
  template <class Filter> void StopAll(const Filter& isMeant);
  void Drop(size_t place);
  void CloseGaps();

  std::vector<std::unique_ptr<ACTVisualFx>> effects;  // the newest last
  size_t gaps = 0;                                    // null entries, which stay until the walk is over
  size_t toTick = 0;                                  // how many the walk has yet to reach
  bool isWalking = false;
  uint32_t lastGuid = 0;
};
