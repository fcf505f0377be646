#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/math/rect.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/render/pixels.h"
#include "platform/render/scene_look.h"

namespace platform {
// One mesh with one material, as they were when it was recorded.
struct Draw {
  std::shared_ptr<const Geometry> geometry;
  Matrix toWorld;
  Ref<Shader> shader;   // null without a material
  ShaderValues values;  // the renderer's own, then those of the material, then the shader's defaults
};

// What is drawn in one go. Tests read this record, and the painter knows nothing else.
struct Pass {
  // What a camera sees now. `aspect` is the width of the whole picture by its height.
  static Pass Of(const Camera& camera, float aspect);
  // The graphics on all canvases.
  static Pass OfInterface();
  // What a player sees: all cameras, the main one first, and the interface over them.
  static std::vector<Pass> OfScreen();

  Rect viewport{0, 0, 1, 1};        // the part of the picture that it fills, in fractions of that
  std::optional<Color> background;  // without one it covers only what it draws
  bool hasDepth = true;             // near things hide far ones, whatever the order
  Matrix toView;                    // from the world; in the view x, y and z lie between -w and w
  Vector3 eye;
  SceneLook look;
  std::vector<Draw> draws;  // in this order
};

// Makes pixels of what was recorded, one pass over the other. The same records give the same pixels.
Pixels Paint(const std::vector<Pass>& passes, int width, int height, Color ground = Color::Black);
}  // namespace platform
