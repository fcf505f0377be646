/*
 * Opens panels through the scripts and touches them as a finger would. OpenScreen runs the script
 * and waits for the panel's clone in the scene, and only then builds an OpenPanel, whose
 * constructor looks that clone up. From there a path leads to a part, PixelOf turns a point of the
 * part into a pixel, and the hand touches that pixel.
 */
#include "demo/open_panel.h"

#include <fmt/format.h>

#include "demo/hero.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/ui_rect.h"
#include "ui/lists/lua_ui_list.h"

namespace demo {
using namespace platform;

// The phone has to get past the loading screen before the stage can load anything. The locals go
// in reverse order, so hero and stage are gone before the phone stops the client.
void PlayOverCamp(Tour& tour, const std::function<void()>& play) {
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour, Stage::Eye::OfGame);
  stage.LoadCamp();
  const Hero hero(tour, {2, 0, -9}, 0);
  play();
}

OpenPanel::OpenPanel(Tour& tour, std::string_view name)
    : tour(tour),
      hand(tour),
      object(Scenes::Find(fmt::format("{}(Clone)", name))),
      camera(Scenes::Find("UIRoot/UICamera")->Get<Camera>()) {
  Tour::Expect(name, bool(object));
}

SceneObject& OpenPanel::Part(std::string_view path) const {
  const Ref<SceneObject> part = object->FindChild(path);
  Tour::Expect(path, bool(part));
  return *part;
}

// If several entries show the same name, the first in the list's order is given.
SceneObject& OpenPanel::Entry(std::string_view list, std::string_view name) const {
  for (const Ref<LuaUIListItem>& item : Control<LuaUIList>(list).GetItems()) {
    SceneObject& entry = item->GetOwner();
    if (entry.FindChild("Container_content/Text_Name")->Require<Label>().GetText() == name) return entry;
  }
  throw Error("it did not see a {}", name);
}

// The point is first a share of the object's own rectangle: with a corner at (-100, -20) and a
// size of (200, 40), {0.5, 0.5} is (0, 0). That place then goes to the world and through the panel
// camera.
Vector2 OpenPanel::PixelOf(SceneObject& object, Vector2 point) const {
  const Rect box = UiRect::Of(object).GetRect();
  const Vector2 place = box.Min() + Scale(point, box.Size());
  const Vector3 pixel =
      camera->WorldToScreen(object.GetTransform().GetLocalToWorld().TransformPoint({place.x, place.y, 0}));
  return {pixel.x, pixel.y};
}

void OpenPanel::Pull(SceneObject& object, Vector2 from, Vector2 to) {
  constexpr int Frames = 12;
  const Vector2 goal = PixelOf(object, to);  // before the object moves under the finger
  hand.Press(Finger, PixelOf(object, from));
  hand.Move({{Finger, goal}}, Frames);
  hand.Lift(Finger);
}

OpenPanel OpenScreen(Game& game, std::string_view script, std::string_view panel) {
  RunScript(fmt::format("require('{}').Open()", script));
  game.WatchUntil(panel, [&] { return bool(Scenes::Find(fmt::format("{}(Clone)", panel))); });
  game.WatchUntil("its pictures", After(0.3));
  return {game.tour, panel};
}
}  // namespace demo
