/*
 * Turns requests to play an effect into objects that live in one list, `effects`, and steps them
 * until they end. The public `Play...` methods build a `Request`, mostly through `FromRecord`;
 * `Play` copies it into an effect, has the locator place it and hands it to `Register`, which runs
 * the first `Update` at once. From then on `OnUpdate` steps it through `Walk`, which drops it once
 * it has ended. Callbacks may call back into the manager during a walk, so places in the list must
 * hold still until the outermost walk is over and `CloseGaps` removes the null entries.
 */
#include "act/effects/act_visual_fx_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_bullet.h"
#include "act/effects/act_visual_fx_tracer.h"
#include "act/system/act_extensions.h"
#include "act/system/act_logger.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_driver.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/text_utils.h"

using namespace platform;
using State = ACTVisualFXPlayState;
using Manager = ACTVisualFXManager;

uint32_t Manager::PlayACTVisualFX(int32_t visualFXID, Ref<ACTActor> caster, float duration,
                                  int settingQuality, Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority, duration);
  if (!request) return 0;
  // `FromRecord` leaves out the delay and the random size of the record. Without this call the
  // effect would begin at once, in its plain size.
  request->Vary();
  request->place.actor = caster;
  request->sortOrder = caster->fxSortingOrder;
  return Play(*request);
}

uint32_t Manager::PlayACTVisualFX(int32_t visualFXID, Vector3 position, float duration, int settingQuality,
                                  Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority, duration);
  if (!request) return 0;
  request->Vary();
  request->place.locationType = ACTVFXLocationType::CUSTOM_WORLD;
  request->place.location = position;
  return Play(*request);
}

uint32_t Manager::PlayACTVisualFX(std::string_view perfabName, Vector3 position, Vector3 localEulerAngles,
                                  float duration, Priority priority, int32_t sortOrder) {
  if (!GrantAuthorization(priority)) return 0;
  auto effect = std::make_unique<ACTVisualFx>();
  // The rotation is set on the effect itself, before `Play`, because the request carries no
  // `rotate` for the locator to add.
  effect->SetLocalRotation(Quaternion::FromEuler(localEulerAngles));
  return Play({.perfabName = perfabName,
               .priority = priority,
               .duration = duration,
               .sortOrder = sortOrder,
               .place = {.location = position, .locationType = ACTVFXLocationType::CUSTOM_WORLD}},
              std::move(effect));
}

uint32_t Manager::PlayFootVisualFX(int32_t visualFXID, Ref<ACTActor> caster, int footIndex, float duration,
                                   int settingQuality, Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority, duration);
  const bool hasFoot =
      caster->actorData && footIndex >= 0 && footIndex < std::ssize(caster->actorData->FootTransList);
  // The index is checked against the list of this very character, so a number that is negative or
  // too high plays nothing and gives 0. `Vary` is not called, so a foot effect has no delay and
  // keeps scale one.
  if (!request || !hasFoot) return 0;
  request->place.actor = caster;
  request->place.slotName = caster->actorData->FootTransList[footIndex];
  return Play(*request);
}

// An empty name between two commas also gets an effect.
uint32_t Manager::PlayACTEventVisualFX(const ACTEventVisualFX& data, Ref<ACTActor> actor, Vector3 location,
                                       int settingQuality, Priority priority, Ref<ACTActor> locationActor) {
  if (actor->isHideFX) return 0;
  uint32_t guid = 0;
  // Each slot is a separate effect with its own number, and the limit for low priority is checked
  // anew for each. If two slots get the numbers 7 and 8, the caller receives 8.
  for (const std::string_view slot : foundation::Split(data.Slot, ','))
    guid = PlayACTEventVisualFXSingle(data, actor, location, slot, settingQuality, priority, locationActor);
  return guid;
}

uint32_t Manager::PlayACTEventVisualFXSingle(const ACTEventVisualFX& data, Ref<ACTActor> actor,
                                             Vector3 location, std::string_view slot, int settingQuality,
                                             Priority priority, Ref<ACTActor> locationActor) {
  if (!GrantAuthorization(priority)) return 0;
  // The event holds all that a record would, so `FromRecord` is not needed. The delays and the
  // scale are taken as they are, without a random part.
  return Play({.perfabName = TakePerfabName(data, settingQuality),
               .priority = priority,
               .appearDelay = data.AppearDelay,
               .duration = data.Duration,
               .disappearDelay = data.DisappearDelay,
               .sortOrder = actor->fxSortingOrder,
               .scale = data.Scale,
               .place = {.actor = actor,
                         .location = location,
                         .locationType = data.LocationType,
                         .slotName = slot,
                         .offset = ToVector3(data.LocationReal),
                         .rotate = ToVector3(data.RocationReal),
                         .locationActor = locationActor,
                         .skinSlotName = data.SkinSlot}});
}

uint32_t Manager::PlayACTTracer(int32_t visualFXID, float speed, Ref<ACTActor> caster, Vector3 offset,
                                Ref<ACTActor> target, const Action<>& action, int settingQuality,
                                Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority);
  if (!request || !target) return 0;
  request->place.actor = caster;
  // Replaces the offset from the record, so the caller alone decides where on the character the
  // flight starts.
  request->place.offset = offset;
  // Only the height of the start is used at the target: an offset of (1, 1.5, 2) makes the tracer
  // aim at (0, 1.5, 0) from the target's body.
  return PlayTracer(*request, speed, target, {0, offset.y, 0}, action);
}

uint32_t Manager::PlayACTTracer(int32_t visualFXID, float speed, Vector3 srcPosition, Ref<ACTActor> target,
                                Vector3 targetOffset, const Action<>& action, int settingQuality,
                                Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority);
  if (!request || !target) return 0;
  request->place.locationType = ACTVFXLocationType::CUSTOM_WORLD;
  request->place.location = srcPosition;
  // The offset of the record would be added to the place and shift the start away from
  // `srcPosition`.
  request->place.offset.reset();
  return PlayTracer(*request, speed, target, targetOffset, action);
}

// Takes the request by value, since `LikeProjectile` changes it. The target must not be null here;
// both callers check that first. The fields of the tracer must be set before `Play`, which already
// runs the first `Update`.
uint32_t Manager::PlayTracer(Request request, float speed, Ref<ACTActor> target, Vector3 targetOffset,
                             const Action<>& action) {
  auto tracer = std::make_unique<ACTVisualFxTracer>();
  tracer->target = target->GetBody();
  tracer->targetOffset = targetOffset;
  tracer->speed = speed;
  tracer->callback = action;
  return Play(request.LikeProjectile(), std::move(tracer));
}

uint32_t Manager::PlayACTTracer(const ACTEventTracerVisualFX& data, Ref<ACTActor> caster,
                                Ref<ACTActor> target, const Action<>& action, int settingQuality,
                                Priority priority) {
  if (!GrantAuthorization(priority)) return 0;
  uint32_t first = 0;
  for (const ACTTracer& tracer : data.TracerList) {
    // Compares addresses, not contents, so two equal entries are still told apart. Only the first
    // gets `action`, which keeps a skill with three tracers from reporting three arrivals. An
    // empty list never gets here and gives 0.
    const bool isFirst = &tracer == &data.TracerList.front();
    const uint32_t guid =
        PlayACTTracer(tracer.VisualFXID, tracer.Speed, caster, ToVector3(tracer.LocationReal), target,
                      isFirst ? action : Action<>(), settingQuality, priority);
    if (isFirst) first = guid;
  }
  return first;
}

void Manager::PlayACTBullet(int32_t visualFXID, const Flight& flight, Ref<ACTActor> caster, Vector3 offset,
                            Vector3 targetLocation, const Action<Vector3>& action, int settingQuality,
                            Priority priority, std::optional<Vector3> randomOffset) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority);
  if (!request) return;
  request->place.actor = caster;
  request->place.offset = offset;
  request->place.randomOffset = randomOffset;
  PlayBullet(*request, flight, targetLocation, action);
}

void Manager::PlayACTBullet(int32_t visualFXID, const Flight& flight, Vector3 startPosition,
                            Vector3 targetPosition, const Action<Vector3>& action, int settingQuality,
                            Priority priority) {
  std::optional<Request> request = FromRecord(visualFXID, settingQuality, priority);
  if (!request) return;
  // Replaces the whole place, so the slot, offset and skin slot of the record no longer count; the
  // bullet starts exactly at `startPosition`.
  request->place = {.location = startPosition, .locationType = ACTVFXLocationType::CUSTOM_WORLD};
  PlayBullet(*request, flight, targetPosition, action);
}

// As with tracers, the request is a copy and the flight must be complete before `Play`. How long
// the bullet may live comes from the record, since neither caller passes a duration.
void Manager::PlayBullet(Request request, const Flight& flight, Vector3 target,
                         const Action<Vector3>& action) {
  auto bullet = std::make_unique<ACTVisualFxBullet>();
  bullet->targetPosition = target;
  bullet->speed = flight.speed;
  bullet->acceleration = flight.acceleration;
  bullet->calcTargetLocation = flight.calcTargetLocation;
  bullet->flyDelay = flight.flyDelay;
  bullet->faceToTarget = flight.faceToTarget;
  bullet->callback = action;
  Play(request.LikeProjectile(), std::move(bullet));
}

void Manager::PlayACTBullet(const ACTEventBulletVisualFX& data, Ref<ACTActor> caster, Vector3 targetLocation,
                            const Action<Vector3>& action, int settingQuality, Priority priority) {
  if (!GrantAuthorization(priority)) return;
  for (const ACTBullet& bullet : data.BulletList) {
    const bool isFirst = &bullet == &data.BulletList.front();
    // Speed and acceleration belong to the single bullet, while the delay, the facing and the way
    // to find the target are shared by the volley.
    const Flight flight{.speed = bullet.Speed,
                        .acceleration = bullet.Acceleration,
                        .calcTargetLocation = data.targetLocation,
                        .flyDelay = data.FlyDelay,
                        .faceToTarget = data.FaceToTarget};
    PlayACTBullet(bullet.VisualFXID, flight, caster, ToVector3(bullet.LocationReal), targetLocation,
                  isFirst ? action : Action<Vector3>(), settingQuality, priority,
                  ToVector3(data.RandomOffsetReal));
  }
}

uint32_t Manager::PlayACTLaser(const ACTLaser& actLaser, const ACTEventLaserVisualFX& laserData,
                               Ref<ACTActor> caster, Ref<ACTActor> target, const Action<>& action,
                               int settingQuality, Priority priority) {
  if (!GrantAuthorization(priority) || !caster || !target) return 0;
  // The caller's priority has been checked just above. Asking with high priority now means that an
  // empty result can only be a missing record, which is what the log reports. It also gives the
  // laser itself high priority, so `OnUpdate` never makes it wait.
  std::optional<Request> request = FromRecord(actLaser.VisualFXID, settingQuality, Priority::H);
  if (!request) {
    ACTLogger::Error(fmt::format("[ACTVisualFXManager:PlayACTLaser]=>4____data == null ,visualFXID:  {}",
                                 actLaser.VisualFXID));
    return 0;
  }
  request->duration = laserData.Duration;
  request->place = {.actor = caster,
                    .location = caster->GetPosition(),
                    .locationType = ACTVFXLocationType::CUSTOM_WORLD,
                    .skinSlotName = request->data->SkinSlot};

  auto made = std::make_unique<ACTVisualFxLaser>();
  // Taken before `made` is moved away, because the laser is still needed after `Play` to attach
  // the effects at its ends.
  const Ref<ACTVisualFxLaser> laser = made.get();
  laser->caster = caster;
  laser->target = target;
  laser->LocationType = laserData.LocationType;
  laser->startSlotName = std::string_view(laserData.startSlotName);
  laser->endSlotName = std::string_view(laserData.endSlotName);
  laser->startOffset = ToVector3(laserData.startPositionReal);
  laser->endOffset = ToVector3(laserData.endPositionReal);
  laser->callback = action;
  const uint32_t guid = Play(*request, std::move(made));
  // The ends are asked for only after `Play`, when the laser has been placed and has had its first
  // `Update`. The effect at the start faces the target, the one at the end faces the caster.
  laser->startVisualFx =
      PlayAssistLaser(actLaser.startFXID, laser->GetStart(), *target, laserData.Duration, settingQuality);
  laser->endVisualFx =
      PlayAssistLaser(actLaser.endFXID, laser->GetEnd(), *caster, laserData.Duration, settingQuality);
  return guid;
}

uint32_t Manager::PlayACTLaser(const ACTEventLaserVisualFX& data, Ref<ACTActor> caster, Ref<ACTActor> target,
                               const Action<>& action, int settingQuality, Priority priority) {
  if (!GrantAuthorization(priority)) return 0;
  uint32_t guid = 0;
  for (const ACTLaser& laser : data.LaserList) {
    const bool isFirst = &laser == &data.LaserList.front();
    guid = PlayACTLaser(laser, data, caster, target, isFirst ? action : Action<>(), settingQuality, priority);
  }
  return guid;
}

// The effects at the ends have no numbers, since only the laser stops them.
Ref<ACTVisualFxAssist> Manager::PlayAssistLaser(int32_t visualFXID, Vector3 place, const ACTActor& facing,
                                                float duration, int settingQuality) {
  // The number 0 means that this end has no effect. Any other number gives one, even if its record
  // is missing; it then gets no template name.
  if (visualFXID == 0) return nullptr;
  const std::shared_ptr<const ACTDataVisualFX> data = ACTRunTimeData::GetVisualFXData(visualFXID);
  auto made = std::make_unique<ACTVisualFxAssist>();
  const Ref<ACTVisualFxAssist> assist = made.get();
  assist->SetLocalPosition(place);
  assist->targetPos = facing.GetBody();
  assist->duration = duration;
  if (data) assist->perfabName = TakePerfabName(*data, settingQuality);
  // Goes past `Play`, so it gets no number, but it still counts as live against the limit for low
  // priority.
  Register(std::move(made));
  return assist;
}

void Manager::StopVisualFX(uint32_t guid) {
  if (ACTVisualFx* const effect = Find(guid)) effect->Stop();
}

bool Manager::IsPlaying(uint32_t guid) const {
  const ACTVisualFx* const effect = Find(guid);
  // A delayed effect is `READY` and counts as playing, although it has not begun.
  return effect && (effect->GetState() == State::READY || effect->GetState() == State::PLAYING);
}

ACTVisualFx* Manager::Find(uint32_t guid) const {
  // 0 is the answer for "nothing plays", so it must never match an effect, least of all one
  // without a number.
  if (guid == 0) return nullptr;
  const auto found =
      std::ranges::find_if(effects, [guid](const auto& effect) { return effect && effect->guid == guid; });
  return found == effects.end() ? nullptr : found->get();
}

// Callbacks of effects may play, stop and release others during the walk. An effect that begins then lies
// behind the walk, and has had its first `Update` already.
void Manager::OnUpdate() {
  // The budget is spent only on waiting effects of low priority. The walk goes from the newest to
  // the oldest, so with five of them the newest two get their `Update`; the other three are
  // skipped, and this frame does not shorten their delay.
  int budget = ACTIVE_LIMIT_PER_FRAME;
  Walk([&budget](const ACTVisualFx& effect) {
    const bool mayHaveToWait = effect.priority == Priority::L && effect.GetState() == State::READY;
    return !mayHaveToWait || --budget >= 0;
  });
}

void Manager::ReleaseACTVisualFx() {
  // Outside a walk this gives every effect a step first. Called from a callback, it only finishes
  // the walk under way, without the budget of `OnUpdate`.
  Walk([](const ACTVisualFx&) { return true; });
  StopAll([](const ACTVisualFx& effect) { return effect.GetState() == State::PLAYING; });
  for (size_t place = 0; place < effects.size(); ++place) {
    if (effects[place] && effects[place]->GetState() == State::ENDED) Drop(place);
  }
  // Inside a walk the outer loop still relies on its places in the list; it closes the gaps itself
  // when it is done.
  if (!isWalking) CloseGaps();
}

void Manager::ReleaseACTVisualFx(const SceneObject& model) {
  StopAll([&](const ACTVisualFx& effect) { return effect.IsOn(model); });
}

// The next walk drops the effects that end here.
template <class Filter> void Manager::StopAll(const Filter& isMeant) {
  // The effects are collected before any is stopped, since `Stop` might lead to new ones being
  // added, and growing the list would break a loop over it.
  std::vector<Ref<ACTVisualFx>> meant;
  for (const std::unique_ptr<ACTVisualFx>& effect : effects) {
    if (effect && isMeant(*effect)) meant.emplace_back(*effect);
  }
  for (const Ref<ACTVisualFx>& effect : meant) {
    if (effect) effect->Stop(true);
  }
}

// Updates all effects that are due, from the newest to the oldest. A call from inside a walk finishes that
// walk, so that no effect is updated twice.
template <class Filter> void Manager::Walk(const Filter& isDue) {
  // `toTick` is shared by nested walks, so only the outermost one may set it. A nested call must
  // neither restart it nor clear `isWalking`.
  const bool isOutermost = !std::exchange(isWalking, true);
  if (isOutermost) toTick = effects.size();
  const float seconds = EnginePropUtils::Instance().deltaTime;
  while (toTick > 0) {
    // Counted down before the `Update`, so that a nested walk goes on with the next effect and not
    // with the one that called it. With three effects, a nested walk started at place 2 handles 1
    // and 0, and the outer loop then finds nothing left.
    const size_t place = --toTick;
    // Points to the effect, not to its entry in the list, which may move when a callback plays
    // something new.
    ACTVisualFx* effect = effects[place].get();
    if (!effect || !isDue(*effect)) continue;
    RunLogged("an effect", [&] { effect->Update(seconds); });
    if (effect->GetState() == State::ENDED) Drop(place);
  }
  if (!isOutermost) return;
  isWalking = false;
  CloseGaps();
}

// The effect is destroyed only after the frame, since it may be the caller.
void Manager::Drop(size_t place) {
  // A release from inside the effect's own `Update` may have dropped it already. Without this test
  // the gap would be counted twice and `CountLive` would come out too low.
  if (!effects[place]) return;
  Retire(std::move(effects[place]));
  ++gaps;
}

void Manager::CloseGaps() {
  // Shifts later entries forward, so it must not run during a walk. `CountLive` stays the same:
  // five entries with two gaps are three live effects before and after.
  if (std::exchange(gaps, 0) > 0) std::erase(effects, nullptr);
}

uint32_t Manager::Play(const Request& request, std::unique_ptr<ACTVisualFx> effect) {
  // Counting starts at 1, which leaves 0 free for "nothing plays". The local copy is needed for
  // the result, since the first `Update` may play further effects and move `lastGuid` on.
  const uint32_t guid = ++lastGuid;
  effect->guid = guid;
  effect->priority = request.priority;
  effect->perfabName = request.perfabName;
  effect->appearDelay = request.appearDelay;
  effect->duration = request.duration;
  effect->disappearDelay = request.disappearDelay;
  effect->sortOrder = request.sortOrder;
  effect->SetLocalScale(request.scale);
  // Must come before `Register`, or the first `Update` would run at the wrong place.
  ACTVisualFxLocator::InitVisualFXLocation(*effect, request.place);
  Register(std::move(effect));
  return guid;
}

void Manager::Register(std::unique_ptr<ACTVisualFx> effect) {
  // Refers to the effect itself, so it stays valid if its first `Update` makes the list grow. An
  // effect that ends right there stays in the list until a walk or a release drops it.
  ACTVisualFx& registered = *effects.emplace_back(std::move(effect));
  RunLogged("an effect", [&] { registered.Update(EnginePropUtils::Instance().deltaTime); });
}

bool Manager::GrantAuthorization(Priority priority) const {
  // Effects of high priority also fill the list, so they can crowd out those of low priority. At
  // quality 1 the limit is 20: with 19 live one more may play, with 20 none.
  return priority == Priority::H || std::cmp_less(CountLive(), qualityVisualFXLimits[GetQuality(0)]);
}

int Manager::GetQuality(int settingQuality) {
  constexpr int Low = 0, High = 2;
  // The result is used as an index into three limits and three template names, so it has to stay
  // within 0 to 2. A player's quality of 2 with a setting of 1 still gives 2.
  return std::clamp(ACTSystemDriver::GetInstance()->CurVisualQuality + settingQuality, Low, High);
}

// Empty if the effect may not play, or has no record.
std::optional<Manager::Request> Manager::FromRecord(int32_t visualFXID, int settingQuality, Priority priority,
                                                    float duration) const {
  if (!GrantAuthorization(priority)) return {};
  const std::shared_ptr<const ACTDataVisualFX> data = ACTRunTimeData::GetVisualFXData(visualFXID);
  if (!data) return {};
  // The names are views into the record, so the request holds `data` to keep them valid. A
  // duration of 0 or -1 falls back to that of the record.
  return Request{.data = data,
                 .perfabName = TakePerfabName(*data, settingQuality),
                 .priority = priority,
                 .duration = duration > 0 ? duration : data->Duration,
                 .place = {.locationType = data->LocationType,
                           .slotName = data->Slot,
                           .offset = ToVector3(data->LocationReal),
                           .skinSlotName = data->SkinSlot}};
}

// Takes the delay and a random size from the record.
Manager::Request& Manager::Request::Vary() {
  appearDelay = data->AppearDelay;
  // Each axis varies by itself: a spread of 0.2 gives a scale between 0.8 and 1.2 on that axis.
  // `data` must not be null, so only requests from `FromRecord` may come here.
  scale = ACTVisualFxLocator::RandomOffsets(Vector3::One, ToVector3(data->RandomScaleReal));
  return *this;
}

Manager::Request& Manager::Request::LikeProjectile() {
  constexpr float UsualFade = 2;  // seconds
  // A record with 0 gets two seconds to fade after the flight, one with 0.5 keeps its half second.
  // Other requests from records leave this delay at 0.
  disappearDelay = data->DisappearDelay == 0 ? UsualFade : data->DisappearDelay;
  return Vary();
}
