#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "demo/tour.h"
#include "platform/math/box.h"
#include "platform/scene/scene_object.h"
#include "scene/loading/scene_look_loader.h"

namespace demo {
// Something of the content, in its pose and with what hangs on its bones.
struct Thing {
  struct Held;

  Thing Holding(const Thing& held, std::string_view bone) const;
  // Hangs it there as the game hangs riders, wings and effects: turned by 90 degrees.
  Thing Wearing(const Thing& worn, std::string_view bone) const;
  Thing Facing(float angle) const;  // 180 is towards the camera
  Thing At(float x, float z) const;

  std::string path;
  std::string state = {};  // what its animator plays
  float share = 0;         // how much of that state has passed
  std::vector<Held> held = {};
  platform::Vector3 place = {};
  float yaw = 165;
};
struct Thing::Held {
  Thing thing;
  std::string_view bone;
  float pitch;
};

// As "(1.5, 0.0, -2.0)".
std::string ToText(platform::Vector3 place);

// On both sides of the hill that `Stage::LoadCamp` brings.
constexpr platform::Vector3 BehindTheHill{43, 0, 8}, BeforeTheHill{15, 0, 8};

// Puts things of the content before a camera, under the sky of the day. The client must have its assets.
class Stage {
 public:
  // Which main camera shows the stage: one that the chapter moves, or the game's own.
  enum class Eye { OfChapter, OfGame };

  explicit Stage(Tour& tour, Eye eye = Eye::OfChapter);

  // Waits for the thing, and for all that it holds.
  platform::Ref<platform::SceneObject> Load(const Thing& thing,
                                            platform::Ref<platform::SceneObject> parent = nullptr);
  // The camp with its hills, where the sample game plays, but with the fire near that place. It is whole at
  // once, wherever a camera looks.
  void LoadCamp(platform::Vector3 place = {});
  void ShowSky(std::string_view path);

  // Looks at a point from as far and as high as the game does every day. Whoever is near it has a shadow.
  void LookAt(platform::Vector3 point, float yaw = 0, float distance = 12, float pitch = 30);
  // Puts the objects in a row from left to right, which fills the picture. False if there is nothing to see.
  bool LineUp(const std::vector<platform::Ref<platform::SceneObject>>& row);

  // Around all that one sees of the object; empty if that is nothing.
  static platform::Box BoundsOf(const platform::SceneObject& object);

 private:
  Tour& tour;
  SceneLookLoader look;
  const platform::Ref<platform::SceneObject> camera;  // null if the game has its own
  const platform::Ref<platform::SceneObject> middle;  // of the shadows, likewise
};
}  // namespace demo
