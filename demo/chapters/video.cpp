// The start-up video of a new phone, watched to its end and then skipped, and likewise two of the game.

#include "audio/video_manager.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "engine/start/boot/loader_driver.h"
#include "platform/controls/button.h"
#include "platform/core/clock.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene.h"

namespace demo {
namespace {
using namespace platform;

// Looks only at the first source found, so it is meant for start-up, when the video's sound is the
// one to expect. No source at all counts as not playing.
bool IsPlaying() {
  const std::vector<Ref<AudioSource>> sources = Scenes::FindAll<AudioSource>();
  return !sources.empty() && sources.front()->IsPlaying();
}

// Gives whether there was a button to click, which is why WatchToTheEnd() can use it to show that
// there is none yet.
bool Skip() { return Click(Scenes::Find("StartVideo(Clone)/Container_VideoUI/Button_Skip")); }

// Returns in a state where the video still plays and the loader has finished its check. The
// callback it has left behind is the sign that the engine is held up by the video alone.
void StartUntilTheEngineWaits(Phone& phone) {
  phone.Start();
  phone.tour.StepUntil("the video", IsPlaying);
  phone.tour.Tell("It plays with its sound, and the loading bar is hidden.");
  Tour::Expect("a hidden bar", Phone::BarTip().empty());
  phone.tour.StepUntil("the end of the version check",
                       [] { return bool(LoaderDriver::Instance()->pvCallback); });
  phone.tour.Tell("Meanwhile the loader has checked the versions. The engine waits for the video.");
}

// To be called once the video is over, whether it ended or was skipped: the bar must be back
// before the boot is finished.
void GoOn(Phone& phone) {
  Tour::Expect("the loading bar again", !Phone::BarTip().empty());
  phone.Boot();
  phone.tour.Tell("The bar is back, the engine has started, and the main script has run.");
}

void WatchToTheEnd(Phone& phone) {
  phone.tour.Tell("The first start copies the video out of the package, for no player reads it there.");
  StartUntilTheEngineWaits(phone);
  // The path in the runtime folder shows that the copy is played, not the file in the package.
  phone.tour.ExpectLine(fmt::format("[PlayPV]{}", Phone::InRuntimeFolder("")));
  // Taken when the engine already waits, so the time told later is only the waiting, not the whole
  // length of the video.
  const double begin = Clock::RealTime();
  // This really tries to click. It must stand before the wait for the button, where a click would
  // end the video.
  Tour::Expect("no way to skip a first video yet", !Skip());
  phone.tour.StepUntil("the button",
                       [] { return bool(Scenes::Find("StartVideo(Clone)/Container_VideoUI/Button_Skip")); });
  phone.tour.Tell("Now there is a button to skip it. The player watches on.");
  phone.tour.TakePicture("skip_button");
  phone.tour.StepUntil("the end of the video", [] { return !LoaderDriver::Instance()->pvPlaying; });
  phone.tour.Tell("The video has ended. The engine has waited for {:.1f} s.", Clock::RealTime() - begin);
  GoOn(phone);
}

// Needs WatchToTheEnd() before it on the same phone, which has left the copy behind.
void SkipIt(Phone& phone) {
  phone.tour.Tell("The second start finds the copy, and the button is there at once.");
  StartUntilTheEngineWaits(phone);
  phone.tour.Tell("The player presses it.");
  // No step lies between the start, the press and the next check: the button must be there
  // already, and the skip must take effect within the call.
  Tour::Expect("a button to press", Skip());
  Tour::Expect("the end of the video", !LoaderDriver::Instance()->pvPlaying);
  GoOn(phone);
}

// Empty while no video of the table is shown, so it also serves as the test for the end.
Ref<SceneObject> TableScreen() { return Scenes::Find("Panel_Video(Clone)"); }

void PlayFromTheTable(Tour& tour, int32_t id) {
  VideoManager::Instance().Play(id, false, {});
  // The panel may not be there in the first frames, so it is tested before its audio source is
  // asked for.
  tour.StepUntil("the video",
                 [] { return TableScreen() && TableScreen()->GetInChildren<AudioSource>()->IsPlaying(); });
}

void PlayTwoOfTheTable(Tour& tour) {
  constexpr int32_t Opening = 1, MarshAtDawn = 2;
  // The callback holds its own share of the flag, so the flag outlives this function if the
  // callback is kept longer.
  const auto isReady = std::make_shared<bool>(false);
  VideoManager::Instance().Init(Action<>::Unowned([isReady] { *isReady = true; }));
  tour.StepUntil("the copies", [&] { return *isReady; });
  tour.Tell("The game has copied the videos of its table out of the package, too, and plays the first.");
  PlayFromTheTable(tour, Opening);
  tour.TakePicture("opening");
  // Counted from the first frame with sound, as PlayFromTheTable() returns only then.
  const double begin = Clock::RealTime();
  tour.StepUntil("the end of the video", [] { return !TableScreen(); });
  tour.Tell("It has ended after {:.1f} s, and the game is back. The player skips the second.",
            Clock::RealTime() - begin);
  PlayFromTheTable(tour, MarshAtDawn);
  Tour::Expect("a button to press", Click(TableScreen()->FindChild("Container_VideoUI/Button_Skip")));
  Tour::Expect("the end of the video", !TableScreen());
}
}  // namespace

void PlayVideo(Tour& tour) {
  tour.ShowOnly({"[PlayPV]"});
  Phone phone(tour);
  phone.tellsBar = true;
  // Served before the first start, so that both starts find it.
  phone.ServeCfg("common.xml", "<PlayStartVideo>1</PlayStartVideo><WaitStartVideo>1</WaitStartVideo>");
  WatchToTheEnd(phone);
  SkipIt(phone);
  PlayTwoOfTheTable(tour);
}
}  // namespace demo
