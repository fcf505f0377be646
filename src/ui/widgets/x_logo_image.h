#pragma once

#include <cstdint>
#include <string_view>

#include "platform/render/asset.h"
#include "platform/scene/component.h"

namespace platform {
class Image;
class Texture;
}  // namespace platform

// The game's logo on its own object, and the picture that fills the login screen, on the object beside that.
// Both are plain files. The package has one of each, and a newer logo may be downloaded.
class XLogoImage final : public platform::Component {
 public:
  // Shows the downloaded logo, if there is one and none shows yet.
  void SetImage();

 private:
  // An image that is hidden until its file has loaded. The picture ends when another comes.
  class Picture final : public platform::Object {
   public:
    // Loads the file unless the layout has given the image a picture.
    void Init(platform::Ref<platform::Image> newImage, std::string_view path);
    void Load(std::string_view path);
    bool IsThere() const;
    // Hides the image again, unless it shows a picture of the layout.
    void Clear();

   private:
    void Show(platform::Ref<platform::Texture> texture);

    platform::Ref<platform::Image> image;
    platform::OwnedAssets assets;
    uint32_t lastLoad = 0, shownLoad = 0;  // by number, since an earlier one may come last
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void LoadNewLogo();

  Picture logo, background;
};
