// A wolf dies beside the fire and drops three things. They bounce to free ground around it, lie there with
// their names over them, and are picked up.

#include <algorithm>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/stage.h"
#include "platform/math/level.h"
#include "platform/scene/scene.h"
#include "scene/path/find_path_manager.h"
#include "view/camera/camera_manager.h"
#include "world/billboard/entity_billboard.h"
#include "world/statics/entity_static.h"

namespace demo {
namespace {
using namespace platform;

// The name plates of the dropped things.
std::vector<Ref<EntityBillboard>> Plates() {
  std::vector<Ref<EntityBillboard>> plates = Scenes::FindAll<EntityBillboard>();
  std::erase_if(plates, [](const Ref<EntityBillboard>& plate) {
    return !dynamic_cast<const EntityStatic*>(plate->entity());
  });
  return plates;
}

Vector3 PlaceOfItem(const EntityBillboard& plate) { return plate.entity()->GetTransform()->GetPosition(); }

// Whether the thing comes down again. By then the names are apart, too.
bool IsInTheAir(const Ref<EntityBillboard>& plate) {
  if (!plate->entity()->GetTransform()) return false;
  const Vector3 way = PlaceOfItem(*plate) - plate->entity()->position;
  return way.y > 0.5f && Length(Level(way)) > 0.75f;
}

void TellItems(Tour& tour, std::string_view moment) {
  tour.Tell("{}", moment);
  for (const Ref<EntityBillboard>& plate : Plates()) {
    const Vector3 name = plate->GetTransform().GetLocalPosition();
    tour.Tell("  {}: at {}, and its name {:.0f} from the left and {:.0f} up on the screen",
              plate->GetOwner().GetName(), ToText(PlaceOfItem(*plate)), name.x, name.y);
  }
}

void LetThingsDrop(Game& game) {
  Tour& tour = game.tour;
  game.servers.Run("kill_wolf()");
  game.WatchUntil("three things in the air",
                  [] { return Plates().size() == 3 && std::ranges::all_of(Plates(), IsInTheAir); });
  TellItems(tour, "They fly.");
  tour.TakePicture("air");
  game.WatchUntil("the last one at rest", [&] { return tour.HasLine("Frost Crystal lies at"); });
  game.WatchUntil("its shine", [frames = 0]() mutable { return ++frames == 30; });
  TellItems(tour, "They lie on free ground.");
  tour.TakePicture("ground");
  for (const Ref<EntityBillboard>& plate : Plates()) {
    const Vector3 place = PlaceOfItem(*plate);
    Tour::Expect("free ground",
                 FindPathManager::GetInstance().CheckCurrPointIsCanMove(place.x, place.z, false));
  }
}
}  // namespace

void PlayDrops(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "drops");
  game.Boot();
  game.WatchForOthers({"Monster"});
  game.WatchUntil("both, before the camera", [] {
    return Scenes::FindAll<ACTActor>().size() == 2 && CameraManager::GetInstance().Camera();
  });
  LookFrom(tour, {28, 20, 0}, 5);  // from here the player hides none of the things
  LetThingsDrop(game);
  game.servers.Run("take_items()");
  game.WatchForOthers({"Monster"});
  Tour::Expect("no name without its thing", Plates().empty());
}
}  // namespace demo
