#pragma once

// How far the player has zoomed in, between the distance that the camera's motion asks for and a least one.
// The pitch goes along. He finds his zoom again in the next game: it is kept whenever a gesture ends.
class TouchScaleMotion {
 public:
  struct View {
    float distance;
    float pitch;  // degrees
  };

  explicit TouchScaleMotion(View nearest);

  // Without `keepScale` the player begins zoomed out.
  void OnStart(View farthest, bool keepScale);

  void Begin() { isTouching = true; }
  void ZoomTo(float distance);
  void End();
  bool IsTouching() const { return isTouching; }

  View GetView() const;

 private:
  bool HasRoom() const { return farthest.distance > nearest.distance; }
  void Remember() const;

  const View nearest;
  View farthest;
  float scale;             // 0 is near, 1 far
  bool hasLooked = false;  // whether the zoom of the last game was looked for
  bool isTouching = false;
};
