#pragma once

#include "platform/scene/component.h"

// Turns a rectangle about its middle. The layout gives that a pivot in its upper left corner; with another
// one it would shift.
class Rotator final : public platform::Component {
 public:
  // Degrees, counter-clockwise. More than a full turn counts as what is left of it.
  float GetAngleZ() const { return angleZ; }
  void SetAngleZ(float angle);

  float foo = 0;  // for the scripts' own use

 private:
  void OnCreated() override;

  float angleZ = 0;
};
