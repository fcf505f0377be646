#pragma once

#include "ui/container/x_container.h"

// A straight line between two points of the UI. Its child "Image_Line" lies on the pivot of the line's
// object, and reaches from there to the right.
class XUILine final : public XContainer {
 public:
  // The points are anchored positions of the line's object.
  void ConnectByTwoVertice(float x1, float y1, float x2, float y2);
  void SetLineWidth(float length);
  void SetRotation(float degrees);  // as the world sees it, counter-clockwise

  // The direction from the first point to the second: from -180 up to, but not, 180 degrees. Without a
  // way between them it is 90.
  static float CalulateXYAnagle(float x1, float y1, float x2, float y2);
};
