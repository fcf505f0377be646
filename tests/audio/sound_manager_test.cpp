#include "audio/sound_manager.h"

#include <array>
#include <limits>

#include "act/system/act_system_driver.h"
#include "audio/audio_manager.h"
#include "audio/audio_test.h"
#include "engine/start/game/service_hooks.h"
#include "resource/pool/asset_status.h"
#include "ui/controls/control_hooks.h"

namespace audio {
namespace {
using namespace platform;

struct SoundPool : AudioTest {
  static SoundManager& Sounds() { return SoundManager::GetInstance(); }
  static uint32_t Play(int32_t id, bool loop = false) {
    const uint32_t place = Sounds().PlaySound(id, loop);
    Finish();
    return place;
  }
  size_t CountSources() const { return root->GetAllInChildren<AudioSource>().size(); }
};

TEST_F(SoundPool, PlaysEachSoundOnTheFirstFreeSource) {
  EXPECT_EQ(Play(2), 1);
  const Ref<AudioSource> source = root->GetInChildren<AudioSource>();
  EXPECT_EQ(source->GetPitch(), 2);
  EXPECT_EQ(Play(1, true), 2);
  EXPECT_EQ(Play(1), 3);
  EXPECT_EQ(Hear(), "gong 0.50, click 1.00, click 1.00");
  Wait(2);
  EXPECT_EQ(Hear(), "click 1.00") << "the one that loops";
  EXPECT_EQ(Play(1), 1);
  EXPECT_EQ(source->GetPitch(), 1);
  EXPECT_TRUE(Sounds().StopSound(2));
  EXPECT_EQ(Play(2), 2);
  Wait(3);
  EXPECT_EQ(Play(2), 1);
  EXPECT_FALSE(Sounds().StopSound(0) || Sounds().StopSound(4));
  Sounds().ResetAllSound();
  EXPECT_EQ(Hear(), "");
  EXPECT_EQ(CountHeld(), 0);
}

TEST_F(SoundPool, PlaysClicks) {
  engine::SetControlHooks();
  for (const int32_t id : {0, -1}) ui::PlayClick(id);
  Finish();
  EXPECT_EQ(Hear(), "");
  ui::PlayClick(1);
  Finish();
  EXPECT_EQ(Hear(), "click 1.00");
}

// Whatever a script asks for, what plays nothing takes no source away.
TEST_F(SoundPool, PlaysNothingWithoutALevelARowOrAClip) {
  float& level = ACTSystemDriver::GetInstance()->soundVolume;
  level = 0;
  EXPECT_EQ(Play(1), 0);
  level = 0.5f;
  for (const int32_t id : {0, 4, 7, std::numeric_limits<int32_t>::max(), std::numeric_limits<int32_t>::min()})
    EXPECT_EQ(Play(id), 0) << id;
  EXPECT_EQ(CountSources(), 0);
  for (int time = 0; time < 3; ++time) Play(3);
  EXPECT_EQ(CountHeld(), 0);
  Play(1);
  EXPECT_EQ(Hear(), "click 0.50");
  EXPECT_EQ(CountSources(), 1);
}

TEST_F(SoundPool, GivesIdsBelow0OneSourceWhichOnlyAHigherPriorityTakesOver) {
  EXPECT_EQ(Play(-1), 1);
  EXPECT_EQ(Play(-2), 0);
  EXPECT_EQ(Hear(), "gong 1.00");
  EXPECT_FALSE(Sounds().StopSound(1));
  EXPECT_EQ(Play(-3), 1);
  EXPECT_EQ(Hear(), "story 1.00");
  Sounds().ResetAllSound();
  EXPECT_EQ(Hear(), "story 1.00");
  Wait(6);
  EXPECT_EQ(Play(-2), 1);
  EXPECT_EQ(Hear(), "hello 1.00");
  EXPECT_EQ(CountHeld(), 1);
}

TEST_F(SoundPool, ForgetsWhatWasStoppedBeforeItsClipCame) {
  const uint32_t place = Sounds().PlaySound(2, false);
  Sounds().StopSound(place);
  Finish();
  EXPECT_EQ(Hear(), "");
  Sounds().PlaySound(2, false);
  Sounds().StopSound(place);
  EXPECT_EQ(Sounds().PlaySound(1, true), place);
  EXPECT_NE(Sounds().PlaySound(1, true), place) << "that one still loads";
  Finish();
  EXPECT_EQ(Hear(), "click 1.00, click 1.00");
  EXPECT_EQ(CountHeld(), 1);
}

TEST_F(SoundPool, PreloadsClipsWithoutHoldingThem) {
  SoundManager::PreloadClips(std::array{1, 20001});
  Finish();
  for (const char* bundle : {"click.u", "hello.u"}) EXPECT_TRUE(AssetStatus::IsLoadedAsset(bundle)) << bundle;
  EXPECT_EQ(CountHeld(), 0);
}

TEST_F(SoundPool, ComesBackFromAMuteAsItWas) {
  AudioManager& all = AudioManager::Instance();
  Play(2, true);
  Play(-3);
  all.TempCloseVolume(false);
  EXPECT_TRUE(all.isTempLoseVolume);
  EXPECT_EQ(Hear(), "gong 0.00, story 0.00");
  Play(1, true);
  all.TempCloseVolume(false);
  EXPECT_EQ(Hear(), "gong 0.00, story 0.00, click 0.00");
  Sounds().StopSound(1);
  Play(20001);
  EXPECT_EQ(Hear(), "hello 1.00, story 0.00, click 0.00") << "it began during the mute";
  ACTSystemDriver::GetInstance()->soundVolume = 0.5f;
  all.ResetTempVolume(false);
  EXPECT_EQ(Hear(), "hello 1.00, story 1.00, click 1.00");
  EXPECT_FALSE(all.isTempLoseVolume);
  Play(2);
  all.TempCloseVolume(false);
  EXPECT_EQ(Hear(), "hello 0.00, story 0.00, click 0.00, gong 0.00");
  all.ResetTempVolume(false);
  EXPECT_EQ(Hear(), "hello 1.00, story 1.00, click 1.00, gong 0.25");
}
}  // namespace
}  // namespace audio
