#pragma once

#include <string>

#include "platform/scene/component.h"

// What the authors of a layout have noted down. Nothing here acts on it.

class ParticleSystemWrapper : public platform::Component {
 public:
  float lifeTime = 0;  // seconds
};

// For the tools that build layouts.
class BuildHelper : public platform::Component {
 public:
  std::string type, name, param;
};
