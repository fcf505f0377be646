#pragma once

#include "platform/scene/component.h"

// Turns a rectangle about its middle.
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
