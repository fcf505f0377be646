#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/physics/collider.h"
#include "platform/physics/solids.h"
#include "platform/scene/layers.h"

struct btDbvtNode;

namespace platform {
// A collider as casts know it, from its first start to its end.
struct Body {
  explicit Body(Collider& collider) : collider(collider) {}

  // True if the collider runs, and its numbers make sense.
  bool IsThere() const;

  Collider& collider;
  std::optional<Solid> solid;
  btDbvtNode* leaf = nullptr;  // in the tree
  int changeIndex = -1;        // in the list of what has changed; -1 if it is not there
  bool hasChanged = false;     // since triggers were last looked at
};

// All colliders, in a tree of boxes. A collider only says that it has changed; the next cast looks at such
// ones, and at no others.
class CastWorld {
 public:
  // Gets each body on the layers that may be touched.
  using Visitor = std::function<void(const Body& body)>;

  static CastWorld& Instance() { return Singleton<CastWorld>(); }
  CastWorld();
  ~CastWorld();

  void NoteChange(Body& body);
  void Remove(Body& body);

  // Now, and not only at the next cast.
  void Update();

  void VisitBetween(const Sweep& sweep, LayerMask layers, const Visitor& visit);
  void VisitAround(const Vector3d& center, double radius, LayerMask layers, const Visitor& visit);
  // Counts as no cast.
  void VisitIn(const Extent& box, LayerMask layers, const Visitor& visit);

  int64_t casts = 0;  // since the start

 private:
  struct Tree;

  void Refresh(Body& body);

  const std::unique_ptr<Tree> tree;
  std::vector<Body*> changed;
};
}  // namespace platform
