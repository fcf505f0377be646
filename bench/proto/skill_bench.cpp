/*
 * Times reading a file of 2,000 skills against generated protobuf code, and asking one skill for
 * its events against returning a plain member. AddSwing and AddHit fill a skill through AddEvent,
 * MakeSkill joins them, and SkillFile writes the whole set to bytes that both readers share. The
 * question for events goes through EventsOf, where the type of the skill picks the side.
 */
#include <fmt/core.h>

#include <memory>
#include <string>

#include "proto/actdata/skill.h"
#include "proto/codec/data_serializer.h"
#include "proto/reading.h"
#include "records.pb.h"
#include "support/comparison.h"

namespace {
using Skills = proto::IdMap<ACTDataSkill>;
using Events = ACTDataSkill::EventList<ACTEventBase>;

// Adds an event at the end of the timeline.
template <class Event> Event& AddEvent(ACTDataSkill& skill, ACTDataSkill::EventList<Event>& list) {
  // The list shares ownership of the event, so the reference stays good when the list grows.
  Event& event = *list.emplace_back(std::make_shared<Event>());
  // One counter serves all the lists of a skill, so no two events added here share an index. The
  // delays are 0.05 apart: index 4 has 0.2.
  event.EventIndex = skill.m_maxIdx++;
  event.Delay = 0.05f * event.EventIndex;
  return event;
}

void FillEffect(ACTEventVisualFX& effect, std::string_view name) {
  effect.Perfabs_H_Name = fmt::format("Assets/Resources/fx/skills/{}_h.prefab", name);
  effect.Perfabs_M_Name = fmt::format("Assets/Resources/fx/skills/{}_m.prefab", name);
  effect.Perfabs_L_Name = fmt::format("Assets/Resources/fx/skills/{}_l.prefab", name);
  effect.LocationReal = {0, 1.2f, 0.5f};
  effect.Slot = "right_hand";
}

template <class Sound> std::vector<Sound> MakeSounds(std::string_view name) {
  std::vector<Sound> sounds(2);
  for (int take = 0; Sound & sound : sounds) {
    sound.PlayRate = 0.5f;
    // The number goes up here and is used again below, so both names agree: the first sound ends
    // in _1.ogg and the second in _2.ogg.
    sound.Clip_Name = fmt::format("sounds/skills/{}_{}.ogg", name, ++take);
    sound.ClipPath = fmt::format("Assets/Resources/sounds/skills/{}_{}.ogg", name, take);
  }
  return sounds;
}

// Adds six events, and AddHit six more, which makes the dozen in the benchmark's text. State
// changes get one event from each of the two, so that list ends up with two.
void AddSwing(ACTDataSkill& skill) {
  const std::string name = fmt::format("swing_{}", skill.ID);
  AddEvent(skill, skill.StateChangeList).AttackLockTarget = true;
  ACTEventAnimationFX& animation = AddEvent(skill, skill.AnimationFXList);
  // Action numbers start again after 300 skills: skill 10,000 has action 100.
  animation.ActionID = skill.ID % 300;
  animation.ActionName = name;
  AddEvent(skill, skill.WeaponStateList).WeaponStateList = {{1, true, true}, {2, true, false}};
  FillEffect(AddEvent(skill, skill.VisualFXList), name);
  AddEvent(skill, skill.SoundFXList).HitSoundList = MakeSounds<ACTHitSound>(name);
  AddEvent(skill, skill.BulletVisualFXList).BulletList.assign(3, {skill.ID, 12, {0.3f, 1, 0}, -2, {}});
}

void AddHit(ACTDataSkill& skill) {
  const std::string name = fmt::format("hit_{}", skill.ID);
  ACTEventTargetDetector& detector = AddEvent(skill, skill.TargetDetectorList);
  detector.DiretionReal = {0, 0, 1};
  detector.Radius = 2.5f;
  ACTEventBeHitSetting& reaction = AddEvent(skill, skill.BeHitSettingList);
  reaction.PushForce = 4;
  reaction.BeHitAction = 11;
  reaction.HitVisualEvent = -1;
  FillEffect(AddEvent(skill, skill.BeHitVisualFXList), name);
  AddEvent(skill, skill.BeHitSoundFXList).BeHitSoundList = MakeSounds<ACTBeHitSound>(name);
  ACTEventPostEffectFX& blur = AddEvent(skill, skill.PostEffectFXList);
  blur.EffectType = ACTPostEffectType::RadialBlur;
  blur.StartFloatArray = {0, 0.5f, 0.5f};
  blur.EndFloatArray = {1, 0.5f, 0.5f};
  AddEvent(skill, skill.StateChangeList).CanMove = true;
}

std::shared_ptr<ACTDataSkill> MakeSkill(int32_t id) {
  auto skill = std::make_shared<ACTDataSkill>();
  skill->ID = id;
  AddSwing(*skill);
  AddHit(*skill);
  return skill;
}

const std::string& SkillFile() {
  // Built at the first call and then kept, so the cost of making the skills falls outside the
  // timed loops and both readers get the same string.
  static const std::string bytes = [] {
    constexpr int32_t FirstId = 10'000, Count = 2'000;
    Skills skills;
    // The key is the skill's own ID, here from 10,000 to 11,999.
    for (int32_t id = FirstId; id < FirstId + Count; ++id) skills.Add(id, MakeSkill(id));
    return DataSerializer::Write(skills);
  }();
  return bytes;
}

void ReadOurs(benchmark::State& state) {
  const std::string& bytes = SkillFile();
  bench::TimeReading(state, [&] { benchmark::DoNotOptimize(DataSerializer::Read<Skills>(bytes)); });
}
// The container has its skills under field 1, as the file has.
void ReadGenerated(benchmark::State& state) {
  bench::ReadByLibrary<reference::ACTSerializableData>(state, SkillFile());
}

struct PlainSkill {
  Events events;
};

// Both sides are calls that the compiler can't see through.
[[gnu::noipa]] const Events& EventsOf(ACTDataSkill& skill) { return skill.GetEvents(); }
[[gnu::noipa]] const Events& EventsOf(PlainSkill& skill) { return skill.events; }

void AskForEvents(benchmark::State& state, auto& skill) {
  // Asking for the size makes the loop read the list and not just receive a reference.
  for (auto _ : state) benchmark::DoNotOptimize(EventsOf(skill).size());
}
void AskCleanSkill(benchmark::State& state) {
  const std::shared_ptr<ACTDataSkill> skill = MakeSkill(1);
  // Called before the loop, so its work isn't timed. Nothing here alters the skill between this
  // call and the questions.
  skill->CheckDirty();
  AskForEvents(state, *skill);
}
void AskPlainSkill(benchmark::State& state) {
  // The events are copied out, as the skill itself is gone at the end of this line.
  PlainSkill skill{MakeSkill(1)->GetEvents()};
  AskForEvents(state, skill);
}

const bench::Row ActionDataRead({.name = "action_data_read",
                                 .measured = ReadOurs,
                                 .atMost = 1.2,
                                 .baseline = ReadGenerated,
                                 .baselineText = "2,000 skills with a dozen events each by generated code"});
const bench::Row SkillEvents({.name = "skill_events",
                              .measured = AskCleanSkill,
                              .atMost = 2,
                              .baseline = AskPlainSkill,
                              .baselineText = "a call that returns a member"});
}  // namespace
