#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/math/color.h"
#include "platform/math/matrix.h"
#include "platform/math/ray.h"
#include "platform/math/rect.h"
#include "platform/render/shader.h"
#include "platform/scene/component.h"
#include "platform/scene/layers.h"

namespace platform {
class Material;
class RenderTexture;

// What a camera does with its view before it draws. A sky is its colour, too.
enum class CameraClear {
  Sky,
  Color,
  Depth,    // all that is there stays, and lies behind what it draws
  Nothing,  // near things that the screen shows hide what it draws; a target keeps only colours
};

// What a camera sees is drawn only when somebody asks for a picture: with a target into that, without one on
// the screen.
class Camera final : public Component {
 public:
  // The first running camera that is flagged as the main one; null if none runs.
  static Ref<Camera> Main();
  // The one at work, or null.
  static Ref<Camera> Rendering();
  // All cameras that run. One that was destroyed in this frame may still stand there, as null.
  static const std::vector<Ref<Camera>>& Running();

  // Draws into its target now, even if it is disabled. While nobody wants pictures it draws nothing.
  void RenderOnce();
  // For components of its object, in `OnDrawn`: a square over its view. Raises while it does not draw.
  void DrawSquare(const Ref<Material>& material, int shaderPass = 0);

  // Between the world, the view (0 to 1 from the lower left) and the pixels of the screen or the target. The
  // depth, z, is in metres before the camera, and negative behind it. None of these allocates. Where there is
  // nothing to see, as without an angle or an area, all points lie in the middle.
  Vector3 WorldToViewport(Vector3 point) const;
  Vector3 WorldToScreen(Vector3 point) const;
  Vector3 ScreenToWorld(Vector3 pixel) const;
  Ray ScreenToRay(Vector2 pixel) const;  // from the near plane

  // The part of `viewport` that exists, in fractions and in pixels of the screen or the target.
  Rect GetView() const;
  Rect GetPixelRect() const;

  // The width of its view by its height.
  float GetAspect() const;
  // From its own space to the view, as `Lens` tells.
  Matrix GetProjection() const;
  // From the world to its own space. Its scale does not count.
  Matrix GetWorldToCamera() const;

  bool isMain = false;        // seen below all other cameras
  Ref<RenderTexture> target;  // with one, the screen does not show it
  Rect viewport{0, 0, 1, 1};  // the part that it fills, in fractions
  CameraClear clear = CameraClear::Sky;
  Color background = Color::Black;
  LayerMask layers = ~0;
  Ref<Shader> replacementShader;  // draws solid things in place of their own

  float nearPlane = 0.3f;  // metres
  float farPlane = 1000;
  float fieldOfView = 60;  // degrees from bottom to top
  bool isOrthographic = false;
  float orthographicSize = 5;        // half of the height, in metres
  std::optional<float> aspect;       // without one, that of the pixels
  std::optional<Matrix> projection;  // without one, it follows from the fields above

  // Only stored.
  std::string replacementTag;
  int32_t depthTextureMode = 0;
  bool allowsHdr = true;
  bool allowsMultisampling = true;
  bool hidesOccluded = true;

 private:
  friend class Shot;
  friend struct Pass;
  // Makes a camera the one at work.
  class Work {
   public:
    explicit Work(Camera& camera);
    ~Work();

   private:
    const Ref<Camera> outer;
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void FinishCopy(const Component& source) override;

  Vector3 PointAt(Vector2 pixel, float depth) const;
};
}  // namespace platform
