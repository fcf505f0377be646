#pragma once

#include "platform/render/asset.h"
#include "platform/ui/raw_image.h"
#include "ui/container/x_container.h"

// A still picture of the world behind a panel, soft but for the creatures in it.
class XScreenShot final : public XContainer {
 public:
  // Takes a new picture. Keeps the one before if that fails.
  void Play();
  void Stop();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void Show(platform::Ref<platform::Texture> texture);

  platform::Ref<platform::RawImage> image;
  platform::OwnedAssets shown;
};
