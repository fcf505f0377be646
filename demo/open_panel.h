#pragma once

#include <functional>
#include <string_view>

#include "demo/game.h"
#include "demo/hand.h"
#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"

namespace demo {
// Runs `play` in the camp, where panels can open: a hero stands there, and the game's own camera sees him.
void PlayOverCamp(Tour& tour, const std::function<void()>& play);

// A panel of the game that is open, and the finger that touches it.
class OpenPanel {
 public:
  // `name` is that of the panel's template. The client must have the root of all panels.
  OpenPanel(Tour& tour, std::string_view name);

  // Parts are named by their paths from the panel. One that is missing ends the chapter.
  platform::SceneObject& Part(std::string_view path) const;
  template <class T> T& Control(std::string_view path) const { return Part(path).Require<T>(); }
  // The entry of the list at that path whose "Text_Name" shows this name.
  platform::SceneObject& Entry(std::string_view list, std::string_view name) const;

  // The pixel that shows this point of the object; each side runs from 0 to 1.
  platform::Vector2 PixelOf(platform::SceneObject& object, platform::Vector2 point = {0.5f, 0.5f}) const;

  void Tap(platform::SceneObject& object) { hand.Tap(Finger, PixelOf(object)); }
  void Tap(std::string_view path) { Tap(Part(path)); }
  // Drags a finger across the object, from one of its points to another.
  void Pull(platform::SceneObject& object, platform::Vector2 from, platform::Vector2 to);

  static constexpr int Finger = 0;

  Tour& tour;
  Hand hand;
  const platform::Ref<platform::SceneObject> object;
  const platform::Ref<platform::Camera> camera;  // shows all panels
};

// Calls `Open` of the script behind a panel, and waits for its pictures.
OpenPanel OpenScreen(Game& game, std::string_view script, std::string_view panel);
}  // namespace demo
