// A player comes into the camp. Its things are there, but each gets its texture only once somebody sees it:
// the tents show a moment later, and the banners at the gate behind her wait until she turns round.

#include <set>
#include <string>

#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "foundation/text/text_utils.h"
#include "loader/screens/progress_bar.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/pool/asset_status.h"

namespace demo {
namespace {
using namespace platform;

constexpr std::string_view Tent = "Tent", Banner = "Banner/Cloth";

// Whether that thing of the camp has its texture, without which nobody can see it.
bool IsPainted(std::string_view thing) {
  const Ref<SceneObject> object = Scenes::Find(fmt::format("Camp(Clone)/Mesh/Static/{}", thing));
  const Ref<Material> material = object ? object->Get<MeshRenderer>()->GetSharedMaterial() : nullptr;
  return material && material->GetTexture("_MainTex");
}

class Newcomer {
 public:
  explicit Newcomer(Game& game) : tour(game.tour), game(game) {}

  // Tells of each texture of the scenery as it comes.
  void WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
    game.WatchUntil(what, [&] {
      for (const auto& [bundle, keys] : AssetStatus::GetActiveAssetDict()) {
        const bool isTexture = bundle.starts_with("Scenery$") && bundle.ends_with(".png.u");
        if (isTexture && textures.insert(bundle).second)
          tour.Tell("  {} has come.", foundation::ReplaceAll(bundle.substr(0, bundle.size() - 2), "$", "/"));
      }
      return isSo();
    });
  }

  void Arrive() {
    WatchUntil("things without their textures", [] {
      return !ProgressBar::Instance()->IsShowing && DelayedRendererAssembler::CountWaiting() > 0;
    });
    Tour::Expect("tents that still wait", !IsPainted(Tent));
    tour.Tell("She sees the camp, but not yet its tents.");
    tour.TakePicture("arrival");
    WatchUntil("the tents", [] { return IsPainted(Tent); });
    tour.Tell("Now she sees the tents, too.");
    tour.TakePicture("tents");
  }

  void TurnRound() {
    WatchUntil("two seconds more", After(2));
    Tour::Expect("banners that nobody has seen", !IsPainted(Banner));
    tour.Tell("The banners at the gate behind her still wait.");
    tour.Tell("She turns round.");
    const size_t texturesBefore = textures.size();
    LookFrom(tour, {6, 180, 0}, 7, CameraSlotOf(*Player().actor));
    WatchUntil("the banners", [] { return IsPainted(Banner); });
    Tour::Expect("their texture only now", textures.size() > texturesBefore);
    tour.Tell("Now she sees the banners, and goes to the gate.");
    RunTo(tour, *Player().actor, {32, 0, 22}, 4);
    tour.Step(20);
    tour.TakePicture("banners");
  }

 private:
  Tour& tour;
  Game& game;
  std::set<std::string> textures;
};
}  // namespace

void PlayLate(Tour& tour) {
  tour.ShowOnly({"LoadScene time"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "scenes");
  game.Boot();
  ProgressBar::Instance()->HideDelay = 0;  // else the tents come behind the loading screen
  Newcomer ann(game);
  ann.Arrive();
  ann.TurnRound();
}
}  // namespace demo
