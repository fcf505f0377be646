#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/math/color.h"
#include "platform/render/mesh.h"
#include "platform/render/renderer.h"

namespace platform {
class Random;
class SkinnedMeshRenderer;

// Where particles begin.
enum class EmissionShape { Point, Ball, SkinnedMesh };

// Throws particles, and draws them. It starts anew whenever it begins to run, and ends by itself unless it
// loops. Where each particle is follows from its number, the game clock and the fields, so no frame has work
// with them, and a changed field shows at once. They move with their object.
class ParticleRenderer final : public Renderer {
 public:
  // Starts anew, unless it still throws.
  void Play();
  void Stop();             // no new ones; those in the air live on
  bool IsPlaying() const;  // until the last one is gone
  // Makes them older by that much, or with less than 0 younger, besides what the game clock does.
  void Advance(float seconds) { startedAt -= double{seconds}; }

  Figure GetFigure() const override;
  // The bounds of all places that particles may reach.
  Box GetBounds() const override;

  float startDelay = 0;  // seconds, as all times here
  float duration = 1;    // of the throwing, unless it loops
  bool loops = false;
  float rate = 10;  // how many in a second; of more than 1,000 at a time, pictures show a part
  float lifetime = 1;

  // What particles look like: each takes one of these meshes, turned at random. Without any it is a small
  // ball.
  std::vector<Ref<Mesh>> meshes;
  // The size of the largest particle: how wide the ball is, or how many times as large as the mesh. The scale
  // of the object does not change it.
  float startSize = 0.1f;
  float growth = 1;  // at its end each is so many times as large
  Color startColor = Color::White, endColor = Color::White;

  // In metres, as their object sees them.
  EmissionShape shape = EmissionShape::Point;
  float radius = 0.5f;  // of the ball
  float speed = 1;      // of the fastest, outward
  Vector3 velocity;     // of all, besides

  float gravity = 0;  // how fast they come to fall, in metres per square second; below 0 they rise

  // For particles that begin on a character's skin, and cling to it. Without it they begin at their object.
  Ref<SkinnedMeshRenderer> source;

 private:
  class Skin;

  void OnEnabled() override { Start(); }

  void Start();
  double GetAge() const;
  int64_t CountBorn(double age) const;
  int64_t CountAll() const;
  // What that particle looks like; null if its mesh is gone.
  const Geometry* GetSolid(int64_t number) const;
  bool ClingsToSource() const;
  bool IsIn(const Frustum& view) const override;
  Matrix PlacementAt(float age, const Skin* skin, Random& chance) const;

  double startedAt = 0;  // by the game clock, if nobody has moved them by hand
  std::optional<int64_t> stoppedAfter;
};
}  // namespace platform
