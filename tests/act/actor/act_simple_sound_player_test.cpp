#include "act/actor/act_simple_sound_player.h"

#include "act/system/act_system_driver.h"
#include "platform/scene/built_in.h"
#include "support/game_test.h"

namespace {
using namespace platform;

struct SimpleSoundPlayers : test::GameTest {
  const Ref<AudioSource> source = SceneObject::Create("guard")->Add<AudioSource>();
  ACTSimpleSoundPlayer player;
};

TEST_F(SimpleSoundPlayers, PlayBuiltInSoundsAtTheVolumeOfTheSystem) {
  source->SetVolume(0.5f);
  player.Play(*source, "Assets/Resources/Sound/Slash.ogg", 0.2f, true);
  EXPECT_TRUE(source->IsPlaying() && source->Loops());
  EXPECT_EQ(source->clip, BuiltIn::Sound("Sound/Slash"));
  EXPECT_EQ(source->GetVolume(), 1);

  SceneObject::Create("system")->Add<ACTSystemDriver>()->soundVolume = 0.25f;
  player.Play(*source, "Sound/Slash", 0.2f, false);
  EXPECT_FALSE(source->Loops());
  EXPECT_EQ(source->GetVolume(), 0.25f);
}

TEST_F(SimpleSoundPlayers, NameTheSoundThatIsMissingAndLeaveTheSourceAsItIs) {
  player.Play(*source, "Sound/Slash.ogg", 1, true);
  player.Play(*source, "Assets/Resources/v1.2/Assets/Resources/Gong.old.ogg", 1, false);
  player.Play(*source, "Gong.ogg", 1, false);
  EXPECT_THAT(TakeLog(), test::Lines("AudioClip not found:v1.2/Gong.old", "AudioClip not found:Gong"));
  EXPECT_TRUE(source->IsPlaying() && source->Loops());
}
}  // namespace
