#pragma once

#include <array>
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
  // Takes from the material, which may be null, what it lacks. From then on its textures stay as they are.
  void Dress(Ref<Material> material);

  std::shared_ptr<const Geometry> geometry;
  Matrix toWorld;
  Ref<Shader> shader;   // null without a material
  ShaderValues values;  // its own, then those of the material, then the shader's defaults
  Keywords keywords{};  // of the material
  int shaderPass = 0;   // which of the shader's ways to draw
  int32_t sortingOrder = 0;
  std::vector<Vector4>
      borders{};  // in the view, as those of the pass: only what lies inside all of them shows
};

// What is drawn in one go. Tests read this record, and the painter knows nothing else.
struct Pass {
  // What a camera sees now, mesh by mesh. The first material draws a mesh, each further one draws it again
  // over that. The components of its object take no part, as they do in a `Shot`.
  static Pass Of(Camera& camera);
  // The same with the canvases before the camera, all by their sorting orders. Of equal ones the canvas lies
  // above.
  static std::vector<Pass> OfView(Camera& camera);
  // The graphics on all canvases that lie on the screen, and over them what developers see.
  static Pass OfInterface();
  // What a player sees: all cameras without a target, the main one first, and at last the canvases on the
  // screen. The other cameras draw into their targets first.
  static std::vector<Pass> OfScreen();

  // A square over the whole view.
  static Pass OfSquare(const Ref<Material>& material, int shaderPass);
  // A square over the whole view that shows a texture, in place of all that was there.
  static Pass OfCopy(Texture& source, const Ref<Material>& material, int shaderPass);
  bool IsSquare() const;

  // The way from that point to the eye. An orthographic camera sees everything from straight ahead.
  Vector3 TowardEye(Vector3 point) const {
    return isOrthographic ? eyeForward * Dot(eye - point, eyeForward) : eye - point;
  }

  // Inside the view no point gives less than 0 with any of these.
  static constexpr std::array<Vector4, 6> Borders = {
      {{1, 0, 0, 1}, {-1, 0, 0, 1}, {0, 1, 0, 1}, {0, -1, 0, 1}, {0, 0, 1, 1}, {0, 0, -1, 1}}};

  Rect viewport{0, 0, 1, 1};        // the part of the picture that it fills, in fractions of that
  std::optional<Color> background;  // without one it covers only what it draws
  bool keepsDepth = false;          // near things of the passes before it hide its own
  bool hasDepth = true;             // near things hide far ones, whatever the order
  Matrix toView;                    // from the world; in the view x, y and z lie between -w and w
  Vector3 eye;
  Vector3 eyeForward;
  bool isOrthographic = false;
  double time = 0;  // the game clock, for what moves by itself
  SceneLook look;
  std::vector<Draw> draws;  // in this order
};

// Makes pixels of what was recorded, one pass over the other, on a ground. The same records give the same
// pixels.
Pixels Paint(const std::vector<Pass>& passes, Pixels ground);
inline Pixels Paint(const std::vector<Pass>& passes, int width, int height, Color ground = Color::Black) {
  return Paint(passes, Pixels(width, height, ground));
}
}  // namespace platform
