#pragma once

#include <string>
#include <vector>

#include "platform/scene/component.h"

// Loads the grounds of a terrain, and then paints it with them.
class DelayedTerrainAssembler final : public platform::Component {
 public:
  std::vector<std::string> tokens;  // one for each ground, as the assembler of terrains reads them

 private:
  void OnFirstFrame() override;
  void Build();
};
