// An installed phone finds two patches. It is stopped while it installs them, and starts again.

#include <string>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "loader/update/version_manager.h"
#include "platform/files/files.h"
#include "platform/render/sprite.h"
#include "platform/scene/scene.h"
#include "platform/ui/image.h"

namespace demo {
namespace {
using namespace platform;

// Installs a client, breaks off its update among two patches, and checks that the next start
// completes it. Install boots the shipped version, StopAmongPatches serves a damaged package and
// leaves while the sound one is being unpacked, and Finish starts and boots again. The three share
// one Phone and must run in this order, since each takes over the state in which the one before
// left it.
constexpr std::string_view SecondPatch = "/patches/package1.3.0.5-1.3.0.6.pkg";

std::string PictureBehindIt() {
  // Needs the loading screen in the scene and a sprite on its image, as no link of this chain is
  // tested for null.
  const Ref<SceneObject> background = Scenes::Find("DefaultProgressBar(Clone)/Canvas/Image_bg");
  const Texture& picture = *background->Get<Image>()->GetSprite()->texture;
  return fmt::format("{} x {}", picture.width, picture.height);
}

void TellWhatIsThere(Tour& tour) {
  tour.Tell("Recorded: {}", VersionManager::Instance()->LocalVersion->ToString());
  for (const char* name : {"first_pkg", "first_pkg_update"}) {
    const auto size = Files::Size(Phone::InRuntimeFolder(name));
    // A file that is absent yields no size and is passed over, while an empty one is still told
    // with 0 bytes.
    if (size) tour.Tell("On the disk: {}, {} bytes", name, *size);
  }
}

void Install(Phone& phone) {
  phone.tour.Tell("The first start installs what the program ships.");
  phone.Start();
  phone.Boot();
  TellWhatIsThere(phone.tour);
}

void StopAmongPatches(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell(
      "Now the server offers two patches and newer loading pictures. The second patch arrives damaged.");
  phone.ServeCfg("patches.xml", "", "1.3.0.xml");
  // Flipping one bit in the middle keeps the package's length, so the damage shows in its content
  // and not in its size.
  phone.server.SetFault(SecondPatch, {.change = [](std::string& zip) { zip[zip.size() / 2] ^= 1; }});
  phone.Start();
  phone.WatchUntil("the damaged patch", [&] { return tour.HasLine("md5校验[Fail]"); });
  tour.ExpectLine("验证失败");

  tour.Tell("It is fetched again, and this time it is sound.");
  // The fault is lifted only after the failed check was seen. Lifted earlier, the first fetch
  // might already bring sound bytes.
  phone.server.ClearFault(SecondPatch);
  // Waiting for the tip on the bar ends this step in the middle of the unpacking. The next call
  // that reaches the client is the Start in Finish.
  phone.WatchUntil("the second patch unpacked",
                   [] { return Phone::BarTip().starts_with("Unpacking package1.3.0.5-1.3.0.6"); });
  tour.TakePicture("unpacking");
  tour.Tell("The client is stopped while it unpacks.");
  TellWhatIsThere(tour);
}

void Finish(Phone& phone) {
  Tour& tour = phone.tour;
  tour.Tell("It starts again, from the package that is still in place.");
  phone.Start();
  phone.Boot();
  TellWhatIsThere(tour);
  tour.ExpectLine("The feast of lanterns has begun.");
  const std::string picture = PictureBehindIt();
  tour.Tell("The new loading picture has {} pixels.", picture);
  Tour::Expect("the new loading picture", picture == "1600 x 900");
  tour.TakePicture("new_picture");
}
}  // namespace

void PlayPatch(Tour& tour) {
  tour.ShowOnly({"feast"});
  Phone phone(tour);
  phone.tellsBar = true;
  Install(phone);
  StopAmongPatches(phone);
  Finish(phone);
}
}  // namespace demo
