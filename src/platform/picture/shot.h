#pragma once

#include <vector>

#include "platform/picture/pass.h"
#include "platform/scene/component_snapshot.h"

namespace platform {
// A camera draws, and the components of its object take part.
class Shot {
 public:
  // What the camera draws: what it sees, and the squares that were laid over that. If there are image steps,
  // a copy of what they have made of it.
  static std::vector<Pass> Take(Camera& camera);

  // The shot that this camera takes. Raises if it has drawn nothing yet.
  static Shot& Of(const Camera& camera);
  void Add(Pass pass) { passes.push_back(std::move(pass)); }

 private:
  explicit Shot(Camera& camera);
  ~Shot();

  // True until the component ends, or the camera does.
  bool TakesPart(const Component& component) const { return camera.IsAlive() && component.IsRunning(); }
  bool ChangesImage(const Component& component) const {
    return TakesPart(component) && component.componentClass->changesImages;
  }

  void Tell(void (Component::*hook)()) const;
  bool HasImageSteps() const;
  Pass CopyTarget() const;
  Pass MakeImage();

  Camera& camera;
  const Camera::Work work{camera};
  Shot* const outer;
  ComponentSnapshot components;
  std::vector<Pass> passes;
};
}  // namespace platform
