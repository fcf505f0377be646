#pragma once

#include <variant>

#include "platform/core/object.h"
#include "platform/math/vector.h"

namespace platform {
class Mesh;
class Terrain;

// What colliders are made of, in the space of their object. `MakeSolid` puts a form into the world, and there
// casts, moves and triggers find it.
//
// What is round stays round when the object is scaled unevenly: a ball takes the largest scale, a post the
// larger one across.
struct BallForm {
  Vector3 center;
  float radius;
};
struct PostForm {
  Vector3 center;
  float radius;
  float height;  // along y, round ends included
};
struct BoxForm {
  Vector3 center;
  Vector3 size;
};
// Triangles that are hit from either side. They hold nothing, even where they surround it.
struct MeshForm {
  Ref<Mesh> mesh;
};
struct GroundForm {
  Ref<Terrain> terrain;
};

using Form = std::variant<BallForm, PostForm, BoxForm, MeshForm, GroundForm>;
}  // namespace platform
