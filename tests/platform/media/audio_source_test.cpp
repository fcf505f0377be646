/*
 * Checks where a source is in its sound as real time passes, and what starts, moves or ends it.
 * The fixture puts one source with a clip of one second on an object, and Step moves the clock, so
 * positions follow from seconds times pitch, wrapped when looping. Further tests cover sources
 * that are switched off, lose their clip or are shared with a video, and the choice of the
 * listener.
 */
#include "platform/media/audio_source.h"

#include <tuple>

#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "platform/media/audio_listener.h"
#include "platform/scene/description.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct AudioSources : test::WorldTest {
  Ref<AudioSource> AddSource() const {
    const Ref<AudioSource> made = bell->Add<AudioSource>();
    made->clip = second;
    return made;
  }

  // The order of these members matters: AddSource, which initializes the last one, uses both bell
  // and second.
  const Ref<SceneObject> bell = SceneObject::Create("bell");
  const Ref<AudioClip> second = AudioClip::FromDescription({.length = 1});
  const Ref<AudioSource> source = AddSource();
};

// The time scale of 0 must not hold up the sound. At pitch 2 the clip of one second is over after
// half a second, while the plain source is then at 0.5.
TEST_F(AudioSources, PlayForTheirLengthInRealTimeAlsoWhileTheGameStandsStill) {
  const Ref<AudioSource> fast = AddSource();
  fast->SetPitch(2);
  Clock::SetTimeScale(0);
  Step(0.25);
  source->Play();
  fast->Play();
  Step(0.25);
  EXPECT_EQ(source->GetPosition(), 0.25);
  EXPECT_EQ(fast->GetPosition(), 0.5);
  Step(0.25);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_FALSE(fast->IsPlaying());
  source->Play();  // again from its start
  Step(0.75);
  EXPECT_TRUE(source->IsPlaying());
  Step(0.25);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(source->GetPosition(), 0);
  EXPECT_EQ(source->GetStartCount(), 2);
}

// Each change counts only from its own moment on: 2.25 seconds wrap to 0.25, then half a second at
// pitch 0.5 adds 0.25. Switching looping off must not count the two finished rounds as the end.
TEST_F(AudioSources, KeepTheirPlaceWhenSpeedOrLoopingChange) {
  source->SetLoops(true);
  source->Play();
  Step(2.25);
  EXPECT_EQ(source->GetPosition(), 0.25);
  source->SetPitch(0.5f);
  Step(0.5);
  EXPECT_EQ(source->GetPosition(), 0.5);
  source->SetLoops(false);
  Step(0.75);
  EXPECT_EQ(source->GetPosition(), 0.875);
  Step(0.25);
  EXPECT_FALSE(source->IsPlaying());
  source->SetLoops(true);  // the sound is over all the same
  EXPECT_FALSE(source->IsPlaying());
}

// A source starts on return if it plays on activation, or if it loops, was playing and still has
// the same clip. When both reasons hold it starts once, not twice.
TEST_F(AudioSources, StopWhileTheyAreAwayAndOnlySomeStartAgain) {
  // Whether it loops, plays on activation, was playing, keeps its clip; how often it starts on return.
  constexpr std::tuple<bool, bool, bool, bool, int> Cases[] = {
      {false, false, true, true, 0}, {true, false, true, true, 1},  {true, false, false, true, 0},
      {true, false, true, false, 0}, {false, true, false, true, 1}, {true, true, true, true, 1},
      {false, true, true, false, 1},
  };
  for (const auto& [loops, playsOnActivation, wasPlaying, keepsClip, starts] : Cases) {
    for (const bool isObjectOff : {false, true}) {
      SCOPED_TRACE(
          fmt::format("{} {} {} {}, {}", loops, playsOnActivation, wasPlaying, keepsClip, isObjectOff));
      const Ref<AudioSource> tried = AddSource();
      tried->SetLoops(loops);
      tried->playsOnActivation = playsOnActivation;
      if (wasPlaying) tried->Play();
      // Taken after the Play above, which counts as a start too.
      const int before = tried->GetStartCount();
      const auto show = [&](bool on) { isObjectOff ? bell->SetActive(on) : tried->SetEnabled(on); };
      show(false);
      if (!keepsClip) tried->clip = AudioClip::FromDescription({.length = 5});
      Step(0.5);
      EXPECT_FALSE(tried->IsPlaying());
      EXPECT_EQ(tried->GetPosition(), 0);
      show(true);
      EXPECT_EQ(tried->IsPlaying(), starts > 0);
      EXPECT_EQ(tried->GetPosition(), 0);
      EXPECT_EQ(tried->GetStartCount() - before, starts);
      // A source left over would stay on bell and be switched along with it in the later rounds.
      DestroyNow(tried);
    }
  }
}

TEST_F(AudioSources, FallSilentWithoutAClipOrWhenItsAssetEnds) {
  const Ref<AudioSource> other = AddSource();
  source->Play();
  other->Play();
  source->clip = nullptr;
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_TRUE(other->IsPlaying());
  DestroyNow(second);
  EXPECT_FALSE(other->IsPlaying());
}

// A Play on a disabled source is dropped, not kept for later, even when it loops.
TEST_F(AudioSources, DoNotBeginWhileTheyAreAway) {
  source->SetLoops(true);
  source->SetEnabled(false);
  source->Play();
  source->SetEnabled(true);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSources, StandStillWithoutSpeedAndRunBackwardsBelowIt) {
  source->Play();
  Step(0.25);
  source->SetPitch(0);
  Step(1e9);
  EXPECT_EQ(source->GetPosition(), 0.25);
  source->SetPitch(-1);
  Step(0.125);
  EXPECT_EQ(source->GetPosition(), 0.125);
  Step(0.25);
  EXPECT_FALSE(source->IsPlaying());
  source->SetLoops(true);
  source->Play();
  // Running backwards from 0 for a whole number of rounds and a quarter lands at 0.75. The long
  // step also shows that the quarter survives next to 1e9, which a float could not hold.
  Step(1e9 + 0.25);
  EXPECT_EQ(source->GetPosition(), 0.75);
}

TEST_F(AudioSources, PlayAClipOrAVideoAndNeverBoth) {
  const Ref<VideoPlayer> video = bell->Add<VideoPlayer>();
  video->url = DataFolder() / "video";
  Files::Write(video->url, R"({"length": 5})");
  video->audioSource = source;
  video->Prepare();
  // Settle lets the preparation finish, and the Step after it makes the outcome known; before that
  // the video cannot play.
  Settle();
  Step();

  source->Play();
  video->Play();
  Step(0.5);
  // The video has taken over the source, whose own clip would be at 0.5 by now. After two seconds
  // it still plays, longer than its clip lasts.
  EXPECT_EQ(source->GetPosition(), 0);
  Step(1.5);
  EXPECT_TRUE(source->IsPlaying());
  // This takes the source back for its clip, which ends after a second while the video runs on
  // without it.
  source->Play();
  Step(1);
  EXPECT_TRUE(video->IsPlaying());
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSources, ACopyOfATemplateHasItsSoundAndStartsIt) {
  const Ref<SceneObject> copy = SceneObject::Copy(*MakeTemplate(R"({"components": [
      {"type": "AudioSource", "fields": {"clip": {"length": 2}, "volume": 3, "pitch": 0.5, "loops": true,
       "playsOnActivation": true, "spatialBlend": 1, "rollOff": "Custom", "maximumDistance": 15}}]})"));
  const Ref<AudioSource> copied = copy->Get<AudioSource>();
  EXPECT_TRUE(copied->IsPlaying() && copied->Loops());
  // The described volume of 3 is clamped to 1. Five seconds at pitch 0.5 are 2.5 seconds of sound,
  // or 0.5 into the second round of a clip of length 2.
  EXPECT_EQ(copied->GetVolume(), 1);
  Step(5);
  EXPECT_EQ(copied->GetPosition(), 0.5);
  EXPECT_EQ(std::tuple(copied->spatialBlend, copied->rollOff, copied->maximumDistance),
            std::tuple(1, RollOff::Custom, 15));
}

TEST_F(AudioSources, AreHeardByTheListenerThatWasEnabledLast) {
  EXPECT_FALSE(AudioListener::GetLive());
  const Ref<AudioListener> first = bell->Add<AudioListener>();
  const Ref<AudioListener> second = SceneObject::Create("camera")->Add<AudioListener>();
  EXPECT_EQ(AudioListener::GetLive(), second);
  // Being enabled again makes the first listener the latest. Once it is destroyed the role falls
  // back to the other at once, without waiting for a Step.
  first->SetEnabled(false);
  first->SetEnabled(true);
  EXPECT_EQ(AudioListener::GetLive(), first);
  Destroy(first);
  EXPECT_EQ(AudioListener::GetLive(), second);
  Step();
  second->GetOwner().SetActive(false);
  EXPECT_FALSE(AudioListener::GetLive());
}
}  // namespace
}  // namespace platform
