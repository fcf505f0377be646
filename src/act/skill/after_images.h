#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/render/pose.h"
#include "platform/render/skinned_mesh_renderer.h"

// Leaves frozen images of a model behind it, which fade. How a pose is taken, and how an image fades, the
// derived classes say.
class AfterImages : public platform::Component {
 public:
  static constexpr int kLateOrder = 70;  // after all that moves, and after the camera

  struct ShaderNames : foundation::Names<ShaderNames> {
    const std::string _Color = Text(116);
    const std::string _Inside = Text(216);
    const std::string _Rim = Text(217);
  };

 protected:
  template <class T> using Ref = platform::Ref<T>;

  struct AfterImage {
    std::shared_ptr<const platform::Pose> pose;
    Ref<platform::Material> material;  // null for one that nobody sees
    platform::Matrix placement;
    platform::Vector3 position;  // of the renderer, in the world
    float showStartTime = 0;     // real time
    float duration = 0;          // seconds
    platform::OwnedAssets own;   // what ends with it
  };

  // Takes images for so many seconds of real time, one each `interval` seconds of game time.
  void Begin(float duration, float interval, float fadeTime);
  virtual void CreateImage() = 0;
  // Prepares the material of an image, which has so much of its life left: 1 at first, and 0 in the end.
  // Images may share it.
  virtual void Fade(platform::Material& material, float left) const = 0;

  void Add(std::shared_ptr<const platform::Pose> pose, Ref<platform::Material> material,
           const platform::Transform& placement, platform::Vector3 position, platform::OwnedAssets own = {});
  const AfterImage* GetNewest() const { return images.empty() ? nullptr : &images.back(); }

  // A copy of what a renderer wears, with the shader of such images. It ends with its `owner`. Null for null.
  static Ref<platform::Material> MakeMaterial(Ref<platform::Material> worn, platform::OwnedAssets& owner);

 private:
  platform::Routine<> TakeImages();
  void OnLateFrame() override;

  float _duration = 0, _interval = 0, _fadeTime = 0;
  std::vector<AfterImage> images;  // the oldest first
};
