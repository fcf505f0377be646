#pragma once

#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/singleton.h"
#include "platform/scene/component.h"

// Gives a renderer or a terrain its place in the light maps once those are there: a terrain at once, a
// renderer when somebody sees it.
class DelayedLightmapUVAssembler final : public platform::Component {
 public:
  // The light maps of the scene. It is the scene that tells of them.
  struct Lightmaps {
    bool LoadLightmapFinished = false;
    platform::Event<> LoadLightmapFinishedEvent;
  };
  static Lightmaps& Shared() { return platform::Singleton<Lightmaps>(); }

  void Show();

  std::vector<std::string> tokens;  // as the assembler of light maps reads them

 private:
  void OnFirstFrame() override;
  void OnBecameVisible() override;
  void AwaitLightmaps();

  bool showed = false;
  bool hasAddEvent = false;
};
