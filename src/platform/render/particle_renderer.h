#pragma once

#include <vector>

#include "platform/render/mesh.h"
#include "platform/render/renderer.h"

namespace platform {
class SkinnedMeshRenderer;

// Where particles begin.
enum class EmissionShape { Point, Ball, SkinnedMesh };

// Throws particles, and draws them. They start anew whenever the object becomes active.
class ParticleRenderer final : public Renderer {
 public:
  void Play();
  void Stop();  // no new ones; those in the air live on

  std::vector<Ref<Mesh>> meshes;
  EmissionShape shape = EmissionShape::Point;
  Ref<SkinnedMeshRenderer> source;  // for particles that begin on a character's skin
};
}  // namespace platform
