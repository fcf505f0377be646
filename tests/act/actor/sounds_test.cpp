/*
 * Checks which sounds a character's sound controller plays, and on which of its audio sources. The
 * fixture puts a note-taker in the place of the driver's sound player, so a call on the controller
 * ends up as a line of text that the test takes out and compares. Foretold random numbers make the
 * choice of a sound repeatable. The last two tests build a source manager of their own on the same
 * object, so its sources and those of the controller are counted together.
 */
#include "act/act_test.h"
#include "act/actor/act_actor.h"
#include "act/actor/sound_notes.h"
#include "platform/core/random.h"
#include "platform/scene/built_in.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;
using Type = ACTAudioSourceType;

// A character whose sounds are noted in place of being played.
class Sounds : public ActTest {
 protected:
  // The record is handed over after the controller exists. Both sides share it, so what a test
  // later writes into data counts for the hero at once.
  Sounds() { hero->actorData = data; }

  // Taking empties the notes, so the next expectation sees just what was played since.
  std::vector<std::string> Take() const { return notes.Take(); }
  std::vector<Ref<AudioSource>> Sources() const { return hero->GetOwner().GetAllInChildren<AudioSource>(); }

  // The driver owns the notes. The reference holds as long as nobody installs another player.
  SoundNotes& notes = SoundNotes::Install();
  const std::shared_ptr<ACTDataActor> data = Driver().SystemData.ActorList.LoadOrCreate(1);
  const Ref<ACTActor> hero = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("hero"), 0);
  ACTSoundController& sounds = *hero->soundController;
};

template <class Sound> std::vector<Sound> MakeList(std::initializer_list<const char*> names) {
  std::vector<Sound> list(names.size());
  std::ranges::transform(names, list.begin(), [](const char* name) {
    Sound sound;
    sound.Clip_Name = name;
    return sound;
  });
  return list;
}

// The pointer to the member says which list to fill, and the type of the sounds is deduced from
// it.
template <class Event, class Sound>
Event MakeEvent(std::vector<Sound> Event::*list, std::initializer_list<const char*> names, float rate) {
  Event event;
  event.*list = MakeList<Sound>(names);
  event.PlayRate = rate;
  return event;
}
ACTEventSoundFX MakeBlow(std::initializer_list<const char*> names, float rate) {
  return MakeEvent(&ACTEventSoundFX::HitSoundList, names, rate);
}
ACTEventBeHitSoundFX MakeWound(std::initializer_list<const char*> names, float rate) {
  return MakeEvent(&ACTEventBeHitSoundFX::BeHitSoundList, names, rate);
}

// The first random number decides whether a sound is heard, the second which one.
TEST_F(Sounds, ComeAsTheDrawsFall) {
  // An event's rate is a fraction, and a draw must be below it: at 0.5, a draw of 0.49 is heard
  // and 0.5 is not. At a rate of 1, the highest draw is still silent.
  const ACTEventSoundFX blow = MakeBlow({"a", "b", "c"}, 0.5f);
  const ACTEventBeHitSoundFX wound = MakeWound({"ow", "oh"}, 1);
  data->BeHitSoundList = MakeList<ACTBeHitSound>({"cry", "sob", "sigh"});
  data->FootSoundList = MakeList<ACTBeHitSound>({"step", "splash"});
  data->PlaySoundType = ACTPlaySoundType::Random;
  const auto strike = [&] { sounds.PlayHitSoundFX(blow); };
  const auto land = [&] { sounds.PlayBeHitSoundFX(wound); };
  const auto cry = [&] { sounds.PlaySelfBeHitSound(); };
  const auto step = [&] { sounds.PlayFootSound(ACTFootSoundType::Default); };
  const auto wade = [&] { sounds.PlayFootSound(ACTFootSoundType::Water); };
  const auto slip = [&] { sounds.PlayFootSound(ACTFootSoundType::Sand); };

  const struct {
    std::function<void()> play;
    // The draw is cut to a whole percent, and one equal to the rate still counts: at 40, 0.405
    // gives 40 and is heard, while 0.415 gives 41 and is not.
    int32_t percent;  // of cries and steps
    // The second draw is cut to thousandths, then taken modulo the size of the list: 0.0011 gives
    // 1, and 1 % 3 picks "b". Steps need no second draw, as the ground picks the sound; sand finds
    // none in a list of two and draws nothing at all.
    std::vector<double> draws;
    std::string heard;
  } cases[] = {
      {strike, 0, {0.5}, ""},
      {strike, 0, {0.49, 0.5}, "c"},  // 500 % 3 = 2
      {strike, 0, {0, 0.0011}, "b"},
      {strike, 0, {0, 1}, "a"},  // 999 % 3 = 0
      {land, 0, {1}, ""},
      {land, 0, {0.99, 0.0011}, "oh"},
      {cry, 40, {0.405, 0}, "cry"},
      {cry, 40, {0.415}, ""},
      {cry, 0, {0, 0.5}, "sigh"},
      {cry, 0, {0.015}, ""},  // one time in a hundred
      {cry, 100, {1, 0}, "cry"},
      {step, 100, {1}, "step"},
      {step, 0, {0.015}, ""},
      {wade, 30, {0.305}, "splash"},
      {wade, 30, {0.315}, ""},
      {slip, 100, {}, ""},
  };
  for (const auto& [play, percent, draws, heard] : cases) {
    SCOPED_TRACE(testing::PrintToString(draws) + " for " + heard);
    data->PlayRate = data->FootPlayRate = percent;
    Random::Engine().Foretell(draws);
    // The counter runs on through the cases, so the difference is what counts. It shows that a
    // silent case doesn't draw for a choice it won't use.
    const size_t used = Random::Engine().DrawsUsed();
    play();
    EXPECT_EQ(Random::Engine().DrawsUsed() - used, draws.size());
    const std::vector<std::string> played = Take();
    // A note such as "c on 0" is cut at its first space, as the source doesn't matter here.
    EXPECT_EQ(played.empty() ? "" : played[0].substr(0, played[0].find(' ')), heard);
  }
}

TEST_F(Sounds, HaveTheirOwnSources) {
  // A rate of 2 lies above any draw, so chance has no say in this test.
  const ACTEventSoundFX blow = MakeBlow({"slash"}, 2);
  ACTEventSoundFX roar = MakeBlow({"roar"}, 2);
  roar.actsoundType = ACTSoundType::Roar;
  // Blows go round five sources, so the sixth is back on 0. Overlapping blows thus don't cut each
  // other off at once.
  for (int blows = 0; blows < 6; ++blows) sounds.PlayHitSoundFX(blow);
  EXPECT_THAT(Take(), ElementsAre("slash on 0", "slash on 1", "slash on 2", "slash on 3", "slash on 4",
                                  "slash on 0"));
  for (int roars = 0; roars < 2; ++roars) sounds.PlayHitSoundFX(roar);
  sounds.PlayBeHitSoundFX(MakeWound({"thud"}, 2));
  sounds.PlayBornSound();  // the record has none yet
  const auto one = [](const char* name) { return MakeList<ACTBeHitSound>({name})[0]; };
  data->bornSound = one("hello");
  data->deadSound = one("alas");
  data->BeHitSoundList = MakeList<ACTBeHitSound>({"cry", "sob"});
  data->FootSoundList = MakeList<ACTBeHitSound>({"step"});
  sounds.PlayBornSound();
  for (int blows = 0; blows < 3; ++blows) sounds.PlaySelfBeHitSound();
  // After cry, sob, cry the next in turn would be sob. Without the reset, the fourth cry below
  // would be that.
  hero->Reset();  // the cries begin anew
  sounds.PlaySelfBeHitSound();
  sounds.PlayDeadSound();
  sounds.PlayFootSound(ACTFootSoundType::Default);
  sounds.PlaySpeakSound("");
  sounds.PlaySpeakSound("words");
  EXPECT_THAT(Take(), ElementsAre("roar on 5", "roar on 5", "thud on 6", "hello on 7", "cry on 7", "sob on 7",
                                  "cry on 7", "cry on 7", "alas on 7", "step on 8", "words on 9"));

  // Six blows have used 0 to 4 and then 0 again, so the clip gets the next in the round, 1. It
  // keeps the volume it is given instead of the driver's.
  const Ref<AudioClip> clip = BuiltIn::Sound("Sound/Slash");
  sounds.PlayClip(clip, 0.3f);
  EXPECT_TRUE(Sources()[1]->IsPlaying());
  EXPECT_EQ(Sources()[1]->clip, clip);
  EXPECT_EQ(Sources()[1]->GetVolume(), 0.3f);
  for (const Ref<AudioSource>& source : Sources()) {
    EXPECT_EQ(source->spatialBlend, 1);
    EXPECT_EQ(source->rollOff, RollOff::Custom);
    EXPECT_EQ(source->maximumDistance, 15);
  }
}

TEST_F(Sounds, OfFightsCanBeOffForAWhile) {
  ACTAudioSourceManager manager(hero->GetOwner(), 5);
  for (int type = 0; type < 6; ++type) manager.GetAudioSource(static_cast<Type>(type));
  // A second request for an attack source adds a seventh source, which must be silenced along with
  // the first.
  manager.GetAudioSource(Type::AttackSound);
  const auto volumes = [&] {
    std::vector<float> list;
    for (const Ref<AudioSource>& source : Sources()) list.push_back(source->GetVolume());
    return list;
  };
  manager.TempCloseVolume();
  EXPECT_THAT(volumes(), ElementsAre(0, 0, 0, 1, 1, 1, 0));
  Driver().soundVolume = 0.5f;
  // The volume comes from the driver as it is now, 0.5, not from before the silence. The sources
  // that weren't silenced stay at 1.
  manager.ResetTempVolume();
  EXPECT_THAT(volumes(), ElementsAre(0.5f, 0.5f, 0.5f, 1, 1, 1, 0.5f));

  // The controller adds its own source behind the seven of the manager, hence the number 7. At a
  // volume of 0 the player isn't even called.
  sounds.PlaySpeakSound("words");
  Driver().soundVolume = 0;
  sounds.PlaySpeakSound("more");
  EXPECT_THAT(Take(), ElementsAre("words on 7"));
}

TEST_F(Sounds, GetEverySourceThatAnIndexPassesOver) {
  ACTAudioSourceManager manager(hero->GetOwner(), 5);
  EXPECT_FALSE(manager.GetAudioSource(static_cast<Type>(6)) || manager.GetAudioSource(static_cast<Type>(-1)));
  // In a round of five, 8 comes down to 8 % 5 = 3, the fourth source. The three before it are made
  // as well, so that the index fits the list.
  manager.SetAsIndex(8);
  const Ref<AudioSource> fourth = manager.GetAudioSource(Type::AttackSound);
  EXPECT_THAT(Sources(), testing::SizeIs(4));
  EXPECT_EQ(Sources().back(), fourth);
}
}  // namespace
}  // namespace act
