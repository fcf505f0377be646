/*
 * Checks a video player from preparing its file to the end of playback, together with the source
 * that carries its sound. A file is prepared in the background: Settle waits for that work, and
 * the next Step reports the outcome through the player's events. The fixture gathers those events
 * as texts in one list, so tests can check their number and order. The videos are small JSON files
 * that give a length in seconds.
 */
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "platform/media/audio_source.h"
#include "platform/render/camera.h"
#include "platform/scene/description.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty;

struct VideoPlayers : test::WorldTest {
  std::string PathOf(std::string_view name) const { return DataFolder() / name; }

  void Prepare(std::string_view name, std::string_view file) {
    Files::Write(PathOf(name), file);
    player->url = PathOf(name);
    player->Prepare();
  }
  // Forgets the prepared event at the end, so that heard holds only what playback itself causes.
  void PrepareAndPlay(std::string_view file) {
    Prepare("video", file);
    Settle();
    Step();
    player->Play();
    heard.clear();
  }

  std::vector<std::string> heard;
  const Ref<SceneObject> screen = SceneObject::Create("screen");
  // Needs screen to exist already. The handlers capture the fixture and write to heard when an
  // event comes.
  const Ref<VideoPlayer> player = [this] {
    const Ref<VideoPlayer> made = screen->Add<VideoPlayer>();
    made->audioSource = screen->Add<AudioSource>();
    made->prepared.Add(Action<>::Of(made, [this] { heard.emplace_back("prepared"); }));
    made->loopPoint.Add(Action<>::Of(made, [this] { heard.emplace_back("end"); }));
    made->error.Add(Action<std::string_view>::Of(made, [this](auto text) { heard.emplace_back(text); }));
    return made;
  }();
};

TEST_F(VideoPlayers, PlaysWithItsSoundToTheEndAlsoWhileTheGameStandsStill) {
  PrepareAndPlay(R"({"length": 1})");
  Clock::SetTimeScale(0);
  Step(0.5);
  EXPECT_TRUE(player->audioSource->IsPlaying());
  EXPECT_THAT(heard, IsEmpty());

  Step(0.5);
  EXPECT_FALSE(player->IsPlaying() || player->audioSource->IsPlaying());
  // Time running on after the end must not report it a second time.
  Step(5);
  EXPECT_THAT(heard, ElementsAre("end"));
}

TEST_F(VideoPlayers, LoopsAtEachEndUntilItIsHidden) {
  player->loops = true;
  PrepareAndPlay(R"({"length": 1})");
  // Four steps of 0.75 make three seconds, so the third end falls exactly on the last step.
  Step(0.75, 4);
  EXPECT_THAT(heard, ElementsAre("end", "end", "end"));

  // Hiding stops the video for good: showing the screen again makes it playable without a new
  // Prepare, but does not resume it.
  screen->SetActive(false);
  EXPECT_THAT([&] { player->Play(); }, test::Raises("not ready"));
  screen->SetActive(true);
  EXPECT_FALSE(player->IsPlaying());
  Step(2);
  EXPECT_EQ(heard.size(), 3);

  player->Play();
  // Preparing again stops the running video and makes it unplayable until the new preparation is
  // through.
  player->Prepare();
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_THAT([&] { player->Play(); }, test::Raises("not ready"));
}

// The first file would give an error, but the second Prepare replaces it, so its outcome is never
// heard. Neither Stop nor hiding the screen cancels the preparation, and its event waits for a
// Step even after Settle.
TEST_F(VideoPlayers, IsPreparedAlsoWhenItWasStoppedAndHiddenMeanwhileAndOnceForTheLastFile) {
  Prepare("first", "no video");
  Prepare("second", R"({"length": 1})");
  EXPECT_THAT([&] { player->Play(); }, test::Raises("not ready"));
  player->Stop();
  screen->SetActive(false);
  Settle();
  EXPECT_THAT(heard, IsEmpty());

  Step(2, 2);
  EXPECT_THAT(heard, ElementsAre("prepared"));
}

TEST_F(VideoPlayers, TellsWhyAFileDoesNotPlay) {
  player->url = "file://" + PathOf("missing");
  player->Prepare();
  Settle();
  Step();
  for (const char* file : {"", "{", "[]", "{}", R"({"length": "long"})", R"({"length": 0})"}) {
    Prepare("bad", file);
    Settle();
    Step();
  }
  EXPECT_THAT(heard, testing::Each(testing::StartsWith("cannot play ")));
  // One error for the missing file and one for each of the six bad ones, none of them reported
  // twice.
  EXPECT_EQ(heard.size(), 7);
  EXPECT_THAT(heard[0], testing::HasSubstr("missing: there is no such file"));
}

TEST_F(VideoPlayers, ADescribedScreenIsCopiedWithItsPlayerAndCamera) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [
      {"type": "VideoPlayer", "fields": {"url": "intro", "loops": true, "waitsForFirstFrame": false,
                                         "audioSource": ""}},
      {"type": "AudioSource"},
      {"type": "Camera", "fields": {"viewport": {"x": 0.25, "y": 0, "width": 0.5, "height": 1}}}]})");
  const Ref<SceneObject> copy = SceneObject::Copy(*described);
  const Ref<VideoPlayer> copied = copy->Get<VideoPlayer>();
  EXPECT_EQ(copied->url, "intro");
  EXPECT_TRUE(copied->loops && !copied->waitsForFirstFrame);
  // The link must lead to the source on the copy, not to the one on the template.
  EXPECT_EQ(copied->audioSource, copy->Get<AudioSource>());
  EXPECT_EQ(copy->Get<Camera>()->viewport, Rect(0.25f, 0, 0.5f, 1));
}
}  // namespace
}  // namespace platform
