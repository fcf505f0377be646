#pragma once

#include "platform/core/singleton.h"

namespace platform {
// What pictures have cost since the start.
struct PictureWork {
  int passes = 0;  // recorded
  int copies = 0;  // likewise, from texture to texture
  int images = 0;  // decoded
  int painted = 0;
  int bent = 0;  // meshes that follow bones

  bool operator==(const PictureWork&) const = default;
};

// Whether somebody looks at the client. While nobody does, nothing is recorded, decoded or painted. The
// client itself never asks.
class Pictures {
 public:
  static Pictures& Instance() { return Singleton<Pictures>(); }

  const PictureWork& GetWork() const { return work; }
  // Raises if no pictures are wanted.
  void Count(int PictureWork::*kind);

  bool areWanted = false;

 private:
  PictureWork work;
};
}  // namespace platform
