#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "platform/data/ordered_map.h"
#include "platform/scene/scene_object.h"

// Tells that automatic combat is on: the characters of a label hop, one after the other, over and over. They
// are the children of its object, all at one height, and their names end in 1, 2, 3 and so on.
class XAutoCombat final : public platform::Component {
 public:
  // By the last character of their names.
  using Characters = platform::OrderedMap<std::string, platform::Ref<platform::SceneObject>>;

  // Begins with the first one, and with all at rest. If one is missing, the log names it, and nothing hops.
  void StartAnimation();
  // How high they hop, and how long that takes, up or down. The height counts at once, the time from the next
  // start. What is no hop is refused with an error line.
  void SetDD(int32_t newDistance, float newSeconds);
  // Without this the characters stay where they are.
  bool isTweening = false;

  const Characters& GetCharacters();
  void SetCharacters(Characters newCharacters);

 private:
  void OnCreated() override { Begin(); }
  void OnFrame() override;
  void Begin();
  platform::Ref<platform::SceneObject> Find(int32_t number) const;
  void Place(const platform::SceneObject& character, float newHeight);

  Characters characters;
  int32_t count = 0;  // of the children that it began with
  float restY = 0;
  bool hasBegun = false;

  int32_t distance = 10;  // units
  float seconds = 0.15f;
  float speed = 0;  // units in a second

  int32_t current = 0;  // the number of the one that hops
  float height = 0;     // above its place of rest
  bool isRising = true;
};
