#include "act/system/act_system_driver.h"

#include "act/actor/act_simple_sound_player.h"
#include "act/skill/act_do_skill.h"
#include "act/system/act_runtime_data.h"

using platform::Ref, platform::Singleton;

Ref<ACTSystemDriver> ACTSystemDriver::GetInstance() { return Singleton<Ref<ACTSystemDriver>>(); }

void ACTSystemDriver::OnCreated() {
  Singleton<Ref<ACTSystemDriver>>() = this;
  ObjectPool = std::make_unique<ACTObjectPool>(GetOwner());
  SoundPlayer = std::make_unique<ACTSimpleSoundPlayer>();
}

void ACTSystemDriver::RegisterUpdate(const ACTEventListener::VoidDelegate::Listener& func) {
  ACTEventListener::Get(GetOwner()).onUpdate.Add(func);
}

void ACTSystemDriver::UnregisterUpdate(const ACTEventListener::VoidDelegate::Listener& func) {
  ACTEventListener::Get(GetOwner()).onUpdate.Remove(func);
}

std::shared_ptr<ACTDoSkill> ACTSystemDriver::PlayAction(ACTActor& actor, int32_t actionID) {
  const std::shared_ptr<ACTDataSkill> data = ACTRunTimeData::GetSkillData(actionID);
  return data ? ACTDoSkill::Play(actor, data) : nullptr;
}
