// A wolf dies beside the fire and drops three things. They bounce to free ground around it, lie there with
// their names over them, and are picked up. What drops then lies in the same places.

#include <algorithm>
#include <string_view>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/stage.h"
#include "platform/math/level.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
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
              plate->GetOwner().GetInChildren<Label>()->GetText(), ToText(PlaceOfItem(*plate)), name.x,
              name.y);
  }
}

// Gives where they lie then.
std::vector<Vector3> WatchThemLand(Game& game) {
  constexpr std::string_view LastNews = "Frost Crystal lies at";
  game.WatchUntil("the last one at rest", [&] { return game.tour.HasLine(LastNews); });
  game.tour.ExpectLine(LastNews);
  std::vector<Vector3> places;
  for (const Ref<EntityBillboard>& plate : Plates()) places.push_back(PlaceOfItem(*plate));
  return places;
}

std::vector<Vector3> LetThingsDrop(Game& game) {
  Tour& tour = game.tour;
  game.servers.Run("kill_wolf()");
  game.WatchUntil("three things in the air",
                  [] { return Plates().size() == 3 && std::ranges::all_of(Plates(), IsInTheAir); });
  TellItems(tour, "They fly.");
  tour.TakePicture("air");
  const std::vector<Vector3> places = WatchThemLand(game);
  game.WatchUntil("its shine", [frames = 0]() mutable { return ++frames == 30; });
  TellItems(tour, "They lie on free ground.");
  tour.TakePicture("ground");
  for (const Vector3 place : places) {
    Tour::Expect("free ground",
                 FindPathManager::GetInstance().CheckCurrPointIsCanMove(place.x, place.z, false));
  }
  return places;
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
  const std::vector<Vector3> places = LetThingsDrop(game);
  game.servers.Run("take_items()");
  game.WatchForOthers({"Monster"});
  Tour::Expect("no name without its thing", Plates().empty());
  game.servers.Run("drop_items()");
  Tour::Expect("the next things where these lay", WatchThemLand(game) == places);
}
}  // namespace demo
