#pragma once

#include <cstdint>
#include <vector>

#include "ui/container/x_container.h"

class EntityCreature;

// The way of the player on a map, as a trail of dots. The pivot of its object lies in the map's lower left
// corner, from where all points of the map are counted.
class XMapPathPoint final : public XContainer {
 public:
  using Vector2 = platform::Vector2;

  // The map shows the x and z of the world from `down`, its lower left corner, to `up`, and is as large as
  // the canvas. Until a script has told this there is no way. A map without a size changes nothing.
  void SetBasicPara(float upX, float upY, float downX, float downY, int32_t canvasWidth,
                    int32_t canvasHeight);

  // Sends the player to that point of the map, and shows his way.
  void FindPath(int32_t x, int32_t y);
  // Shows the way that he goes now, until he is there, or does something else.
  void ShowPath();
  // Adds dots for a way. It holds x and z of each point by turns.
  void ShowPaths(const std::vector<float>& way);
  void RemoveAllPathPoint();

 private:
  void OnFrame() override;
  void OnMoveEnded(platform::Ref<EntityCreature> /*player*/) { RemoveAllPathPoint(); }
  // The first dot lies that far behind `from`. Gives the same for the next stretch.
  float AddDots(const platform::Ref<platform::SceneObject>& pattern, Vector2 from, Vector2 to, float margin);
  platform::Ref<platform::SceneObject> TakeDot(const platform::Ref<platform::SceneObject>& pattern);

  Vector2 corner;  // of the map, in the world
  Vector2 scale;   // units of the map for a metre. 0 until it is known, so all ways are too short for dots
  std::vector<platform::Ref<platform::SceneObject>> shown, spare;
  bool isOfWalk = false;  // what is shown goes with the player's walk
};
