#include "audio/bg_music_manager.h"

#include <fmt/format.h>

#include <limits>
#include <utility>

#include "audio/audio_manager.h"
#include "audio/audio_state.h"
#include "audio/audio_test.h"
#include "audio/sound_manager.h"
#include "config/lookups/media_lookups.h"
#include "support/allocations.h"

namespace audio {
namespace {
using namespace platform;

struct BgMusic : AudioTest {
  static BgMusicManager& Music() { return BgMusicManager::GetInstance(); }
  static SoundManager& Sounds() { return SoundManager::GetInstance(); }

  static void Play(int32_t id, bool fadeOut, bool fadeIn) { Music().PlayBgMusic(id, fadeOut, fadeIn); }
  static void SetSlot(bool on) { Music().SetAudioSourceActive(on); }
  // The first music, at its full volume.
  static void Begin() {
    Music().StopAllBgMusic();
    Play(1, false, false);
    Finish();
  }
};

TEST_F(BgMusic, FadesFromOneIntoTheNext) {
  Play(1, true, true);
  Finish();
  Wait(1.5);
  Play(1, false, false);
  EXPECT_THAT(Hear(), testing::MatchesRegex("fire 0.[34].")) << "it has no other to wait for";
  Wait(3);
  EXPECT_EQ(Hear(), "fire 0.60");

  Play(2, true, true);
  Wait(1.5);
  EXPECT_EQ(Hear(), "fire 0.30");
  Play(2, true, true);
  Wait(1.6);
  EXPECT_THAT(Hear(), testing::HasSubstr("reeds 0.0"));
  Wait(1.5);
  EXPECT_THAT(Hear(), testing::MatchesRegex("reeds 0.[12]."));
  Wait(3);
  EXPECT_EQ(Hear(), "reeds 0.40");
  EXPECT_EQ(CountHeld(), 1);
}

TEST_F(BgMusic, RisesAgainIfItIsAskedForWhileItFades) {
  Begin();
  Play(2, true, true);
  Wait(1.5);
  Play(1, true, true);
  EXPECT_EQ(Hear(), "fire 0.30");
  Wait(1.5);
  EXPECT_EQ(Hear(), "fire 0.45");
}

// Each case has what happens while the first music plays, and what one hears in the end.
TEST_F(BgMusic, IsWhatWasAskedForLast) {
  const struct {
    const char* name;
    void (*happens)();
    std::string heard;
  } cases[] = {
      {"another at once", [] { Play(2, false, false); }, "reeds 0.40"},
      {"none, without a fade", [] { Play(0, false, true); }, "fire 0.60"},
      {"none without a fade, while another loads", [] { Play(2, false, false), Play(0, false, true); },
       "reeds 0.40"},
      {"none", [] { Play(0, true, true); }, ""},
      {"an unknown one", [] { Play(-7, true, true); }, ""},
      {"one without a clip", [] { Play(4, false, false); }, "fire 0.60"},
      {"the same, while it fades out", [] { Play(2, true, true), Wait(1), Play(1, true, true); },
       "fire 0.60"},
      {"the same at once, while it ends", [] { Play(0, true, true), Wait(1), Play(1, false, false); },
       "fire 0.60"},
      {"the same, while another loads", [] { Play(2, false, false), Play(1, true, true); }, "fire 0.60"},
      {"a third, while the first fades out", [] { Play(2, true, true), Wait(1), Play(3, true, true); },
       "embers 0.80"},
      {"a third at once, while the first fades out",
       [] { Play(2, true, true), Wait(1), Play(3, false, false); }, "embers 0.80"},
      {"a third at once, as the first ends", [] { Play(2, true, true), Wait(3), Play(3, false, false); },
       "embers 0.80"},
      {"none, while another loads", [] { Play(2, false, false), Play(0, true, true); }, ""},
      {"an end, while another loads", [] { Play(2, false, true), Music().StopAllBgMusic(); }, ""},
      {"an end, while it fades out", [] { Play(2, true, true), Wait(1), Music().StopAllBgMusic(); }, ""},
      {"its slot goes and comes back", [] { SetSlot(false), Wait(1), SetSlot(true); }, "fire 0.60"},
      {"another, while its slot is off", [] { SetSlot(false), Play(2, true, true), Wait(9), SetSlot(true); },
       "reeds 0.40"},
      {"none, while its slot is off", [] { SetSlot(false), Play(0, true, true), SetSlot(true); }, ""},
      {"an end, while its slot is off",
       [] { SetSlot(false), Play(2, true, true), Wait(1), Music().StopAllBgMusic(), SetSlot(true); }, ""},
  };
  for (const auto& [name, happens, heard] : cases) {
    SCOPED_TRACE(name);
    Begin();
    ASSERT_EQ(Hear(), "fire 0.60");
    happens();
    Finish();
    Wait(9);
    EXPECT_EQ(Hear(), heard);
    EXPECT_EQ(CountHeld(), 1) << "no clip but the last";
  }
}

TEST_F(BgMusic, HasChannelsBesideTheLightMusic) {
  Begin();
  const auto play = [](int32_t id) {
    bool isTold = false;
    const auto tell = Action<BgMusicInfo&>::Unowned([&](BgMusicInfo&) { isTold = true; });
    Music().PlayBgMusic(music_helper::GetInstance().GetMusicData(id), tell, false);
    EXPECT_EQ(isTold, id != 5) << "there is no music 5";
  };
  play(3);
  play(2);
  play(5);
  Finish();
  EXPECT_EQ(Hear(), "fire 0.60, embers 0.80, reeds 0.40");
  Music().SetMusicVolume(0.5f);
  EXPECT_EQ(Hear(), "fire 0.30, embers 0.40, reeds 0.20");
  play(1);
  Finish();
  EXPECT_EQ(Hear(), "fire 0.30, embers 0.40, fire 0.30") << "it shares its channel with the reeds";
  Music().StopAllBgMusic();
  EXPECT_EQ(Hear(), "");
}

TEST_F(BgMusic, ObeysTheLevelAlsoWhileItFades) {
  const auto mute = [this] {
    const std::string before = Hear();
    Music().SetMusicVolume(0);
    EXPECT_EQ(Hear(), "fire 0.00");
    Music().SetMusicVolume(1);
    EXPECT_EQ(Hear(), before);
  };
  Play(1, false, true);
  Finish();
  Wait(1);
  mute();
  Wait(3);
  EXPECT_EQ(Hear(), "fire 0.60");
  Play(0, true, false);
  Wait(1);
  mute();
}

// Scripts may set any level. What is no number is silence, and harms nothing that comes later.
TEST_F(BgMusic, FadesAndStepsBackFromLevelsOutOfRange) {
  constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();
  for (const auto& [level, heard] : {std::pair(1e9f, 1.0f), {-1.0f, 0.0f}, {NoNumber, 0.0f}, {1.0f, 0.6f}}) {
    SCOPED_TRACE(level);
    Music().SetMusicVolume(level);
    Begin();
    EXPECT_EQ(Hear(), fmt::format("fire {:.2f}", heard));
    Play(0, true, false);
    Wait(1.5);
    EXPECT_EQ(Hear(), fmt::format("fire {:.2f}", heard / 2));
    Begin();
    const uint32_t hello = Sounds().PlaySound(20001, false);
    Finish();
    EXPECT_EQ(Hear(), fmt::format("fire {:.2f}, hello 1.00", heard / 2));
    Sounds().StopSound(hello);
  }
}

TEST_F(BgMusic, StepsBackAsLongAsAnyVoiceSpeaks) {
  Sounds().PlaySound(20002, false);
  Finish();
  Begin();
  EXPECT_EQ(Hear(), "fire 0.30, story 1.00");
  const uint32_t hello = Sounds().PlaySound(20001, false);
  Finish();
  EXPECT_EQ(Hear(), "fire 0.30, story 1.00, hello 1.00");
  Music().SetMusicVolume(0.5f);
  EXPECT_EQ(AudioState::Instance().bgMusicVolume, 0.5f);
  Play(2, false, false);
  Wait(3);
  EXPECT_EQ(Hear(), "reeds 0.10, story 1.00") << "the hello is over";
  EXPECT_TRUE(Sounds().StopSound(hello));
  EXPECT_EQ(Hear(), "reeds 0.10, story 1.00") << "and ends only once";
  Wait(2);
  EXPECT_THAT(Hear(), testing::HasSubstr("reeds 0.20")) << "after the whole seconds";

  for (int turn = 0; turn < 2; ++turn) {  // the second time on a place that was used before
    const uint32_t story = Sounds().PlaySound(20002, false);
    Finish();
    EXPECT_EQ(Hear(), "reeds 0.10, story 1.00");
    Sounds().StopSound(story);
    EXPECT_EQ(Hear(), "reeds 0.20");
  }
  Sounds().PlaySound(20002, false);
  Finish();
  Wait(4);
  EXPECT_THAT(Hear(), testing::HasSubstr("reeds 0.10")) << "the timers of the stopped ones change nothing";
}

TEST_F(BgMusic, FallsSilentOnlyInAMuteThatIncludesIt) {
  Begin();
  for (const bool isIncluded : {false, true}) {
    AudioManager::Instance().TempCloseVolume(isIncluded);
    EXPECT_EQ(Hear(), isIncluded ? "" : "fire 0.60");
    AudioManager::Instance().ResetTempVolume(isIncluded);
    EXPECT_EQ(Hear(), "fire 0.60");
  }
}

TEST_F(BgMusic, AllocatesNothingInAFrame) {
  Begin();
  Play(2, true, true);
  Wait(1);
  EXPECT_EQ(test::CountAllocations([] { Wait(1); }), 0u);
  EXPECT_EQ(Hear(), "fire 0.20");
}
}  // namespace
}  // namespace audio
