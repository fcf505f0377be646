#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/core/waits.h"
#include "platform/render/frame_drawings.h"
#include "platform/render/skinned_mesh_renderer.h"

// Leaves frozen images of a model behind it, which fade. When a pose is taken, and how, and how an image
// fades, the derived classes say.
class AfterImages : public platform::FrameDrawer {
 public:
  static constexpr int kLateOrder = 70;  // after all that moves, and after the camera

  struct ShaderNames : foundation::Names<ShaderNames> {
    const std::string _Color = Text(116);
    const std::string _Inside = Text(216);
    const std::string _Rim = Text(217);
  };

  void ListDrawings(std::vector<platform::FrameDrawing>& drawings) const override;

 protected:
  template <class T> using Ref = platform::Ref<T>;

  struct AfterImage {
    platform::FrameDrawing drawing;
    platform::Vector3 position;  // of the renderer, in the world
    double showStartTime = 0;    // real time
    float duration = 0;          // seconds
    platform::OwnedAssets own;   // what ends with it
  };

  // Takes images for so many seconds of real time, one each `interval` seconds of game time. What another
  // call has begun goes on beside this, at the new pace.
  void Begin(float duration, float interval, float fadeTime);
  virtual platform::Routine<> TakeImages() = 0;
  bool IsInTime(double startTime) const;
  platform::Seconds Pause() const { return platform::Seconds(interval); }

  // Prepares the material of an image, which has so much of its life left: 1 at first, and 0 in the end.
  // Images may share it.
  virtual void Fade(platform::Material& material, float left) const = 0;

  void Add(std::shared_ptr<const platform::Pose> pose, Ref<platform::Material> material,
           const platform::Transform& placement, platform::Vector3 position, platform::OwnedAssets own = {});
  const AfterImage* GetNewest() const { return images.empty() ? nullptr : &images.back(); }

  // A copy of what a renderer wears, with the shader of such images. It ends with its `owner`. Null for null.
  static Ref<platform::Material> MakeMaterial(Ref<platform::Material> worn, platform::OwnedAssets& owner);

 private:
  void OnLateFrame() override;

  float duration = 0, interval = 0, fadeTime = 0;
  std::vector<AfterImage> images;  // the oldest first
};
