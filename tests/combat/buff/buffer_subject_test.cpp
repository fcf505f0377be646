#include "combat/buff/buffer_subject.h"

#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_runtime_data.h"
#include "combat/buff/buffs_test.h"
#include "engine/core/update/update_register.h"
#include "platform/core/clock.h"
#include "support/allocations.h"

namespace combat {
namespace {
using namespace platform;

class LiveBuffs : public BuffsTest {
 protected:
  static size_t CountSeen() {
    Step(Tick, 8);  // some fade
    return ACTVisualFXManager::GetInstance().CountLive();
  }
};

TEST_F(LiveBuffs, LastAsLongAsTheyAreTold) {
  constexpr int Never = 0;
  const struct {
    int tableTime;
    float duration;
    int frames;  // in which it is still there
  } cases[] = {
      {1000, 500, 2},
      {500, BufferManager::TableTime, 2},
      {0, BufferManager::TableTime, Never},
      {500, BufferManager::WithoutEnd, Never},
      {500, -0.5f, Never},
  };
  for (const auto& [tableTime, duration, frames] : cases) {
    Define(1, fmt::format("<total_time>{}</total_time>", tableTime));
    Add(1, duration);
    const float rest = wolf->bufferManager->GetBufferRemainTime(1);
    EXPECT_EQ(std::max(rest, 0.0f), Tick * static_cast<float>(frames));
    Step(Tick, frames == Never ? 100 : frames);
    EXPECT_EQ(Present(), "1") << tableTime << " " << duration;
    Step(Tick);
    EXPECT_EQ(Present(), frames == Never ? "1" : "");
    Remove(1);
  }
}

TEST_F(LiveBuffs, RunTheirEffectsInOrder) {
  Define(1,
         "<total_time>1000</total_time><delay_time>500</delay_time><start_effect>Say(1);Say(2)</start_effect>"
         "<update_effect>Say(3)</update_effect><time_effect>0:Say(4);0:Say(5);500:Say(6);1000:Say(7)</"
         "time_effect>"
         "<end_effect>Say(8);Say(9)</end_effect>");
  Define(2, "<update_effect>Say(0)</update_effect>");
  for (int life = 0; life < 2; ++life) {  // the second time it comes from the pool
    Add(1);
    EXPECT_EQ(TakeSaid(), "1 2");
    EXPECT_EQ(Watch(6), "|3 5 4||6|3|8 9|");
  }
  Add(1);
  Remove(1);
  EXPECT_EQ(TakeSaid(), "1 2 8 9");
  Add(1);
  Add(2);
  TakeSaid();
  EXPECT_EQ(Watch(6), "|0 3 5 4||6|3|8 9|0") << "the newest comes first, and ticks each second";
}

TEST_F(LiveBuffs, EndByRealTimeAndActByThatOfTheGame) {
  Define(1,
         "<total_time>1500</total_time><delay_time>500</delay_time><update_effect>Say(1)</update_effect>"
         "<time_effect>500:Say(2);900:Say(3)</time_effect><end_effect>Say(4)</end_effect>");
  Clock::SetTimeScale(0.5f);
  Step(Tick);
  Add(1);
  EXPECT_EQ(Watch(7), "|1|||1|2||4");
}

TEST_F(LiveBuffs, PlaySkillEventsAfterTheDelayOfTheirTimeline) {
  const std::shared_ptr<ACTEventVisualFX> effect = ACTRunTimeData::GetSkillData(1001)->VisualFXList[0];
  effect->Delay = 0.5f;
  effect->Duration = -1;
  Define(1, fmt::format("<effect_events>1001,{},-1;1001,99,-1</effect_events>", effect->EventIndex));
  Dress(wolf, Wolf);
  Add(1);
  EXPECT_EQ(CombatLogicObjectPool::GetBufferData(1)->skillEvents[0].delay, 0.5f);
  EXPECT_THAT(TakeProblems(), testing::Contains(testing::HasSubstr("GetEventDelay Error:1001:99")));
  for (const size_t seen : {0, 0, 1}) {
    Step(Tick);
    EXPECT_EQ(ACTVisualFXManager::GetInstance().CountLive(), seen);
  }
  TakeProblems();
}

TEST_F(LiveBuffs, AreSeenOnTheModel) {
  // The effect 5 is short.
  Define(1, "<fx>2,5,2</fx><special_hitfx_id>2</special_hitfx_id>");
  Add(1);
  EXPECT_EQ(CountSeen(), 0u) << "it has no model yet";
  Dress(wolf, Wolf);
  EXPECT_EQ(CountSeen(), 2u);
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
  for (int visit = 0; visit < 2; ++visit) {
    Registry().OnEnterScene();
    EXPECT_EQ(CountSeen(), 2u) << "in the next scene";
  }
  Registry().OnEnterScene();
  EXPECT_EQ(ACTVisualFXManager::GetInstance().CountLive(), 2u) << "what was over doesn't play again";
  wolf->bufferManager->PlaySpecialFX();
  EXPECT_EQ(CountSeen(), 3u);
  Dress(wolf, Guard);
  EXPECT_EQ(CountSeen(), 2u) << "on its next model";
  Remove(1);
  EXPECT_EQ(CountSeen(), 0u);
  Add(1);
  Leave(wolf);
  EXPECT_EQ(CountSeen(), 0u);
}

TEST_F(LiveBuffs, ForgetTheEffectsOfBlowsThatAreOver) {
  Define(1, "<special_hitfx_id>5</special_hitfx_id>");
  Dress(wolf, Wolf);
  Add(1);
  const size_t most = test::LargestAllocation([&] {
    for (int blow = 0; blow < 20'000; ++blow) {
      wolf->bufferManager->PlaySpecialFX();
      ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
      if (blow % 100 == 0) Step();  // frees them
    }
  });
  EXPECT_LT(most, 50'000u);
}

TEST_F(LiveBuffs, AreSeenOnceOnTheModelThatTheyBring) {
  Define(1, "<start_effect>Say(1)</start_effect><fx>2</fx>");
  Define(2, "<fx>2</fx>");
  Run(fmt::format("answers[1] = function() it:SetActor({}) end", Guard));
  Add(2);
  wolf->canRelease = true;  // so that the second time the model waits in the pool
  for (const bool comesAtOnce : {false, true}) {
    wolf->isLoadImmediately = comesAtOnce;
    Dress(wolf, Wolf);
    Add(1);
    Finish();
    EXPECT_EQ(wolf->actor->actorData->ID, Guard);
    EXPECT_EQ(CountSeen(), 2u) << comesAtOnce;
    Remove(1);
  }
}

TEST_F(LiveBuffs, ThatEndAsTheyStartAreNotSeen) {
  Define(1, "<start_effect>Say(1)</start_effect><fx>2,2</fx>");
  Define(2, "<fx>2</fx>");
  Run("answers[1] = function() it:RemoveBuffer(1) it:AddBuffer(2, -1) end");
  Dress(wolf, Wolf);
  Add(1);
  EXPECT_EQ(Present(), "2");
  EXPECT_EQ(CountSeen(), 1u);
}

TEST_F(LiveBuffs, AllocateNothingAsTheyTick) {
  Define(
      1,
      "<delay_time>100</delay_time><update_effect>AddHP(1);AddSpeedRate(2);DelSpeedRate(2)</update_effect>");
  Define(2, "<time_effect>0:AddNotice();3000:AddNotice()</time_effect>");
  for (const int32_t id : {1, 2}) Add(id);
  Step(Tick, 4);
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  const UpdateDelegateBase& buffs = **updates.Find("BufferManager.Update");
  EXPECT_EQ(test::CountAllocations([&] {
              for (int frame = 0; frame < 20; ++frame) {
                Clock::Advance(Tick);
                buffs.onUpdate.RaiseUnguarded();
              }
            }),
            0u);
}
}  // namespace
}  // namespace combat
