#pragma once

#include <cstdint>

#include "platform/render/material.h"
#include "platform/scene/component.h"
#include "platform/ui/shape_changer.h"
#include "resource/pool/held.h"
#include "ui/controls/image_wrapper.h"

// Lets a band of light flow over the image on its object, again and again, while it is enabled.
class XImageFlowLight final : public platform::Component, public platform::ShapeChanger {
 public:
  // In images for ten seconds, to the left. It flows to the right until somebody sets another one.
  void SetSpeed(int32_t value);

  // Tells each corner of the image where it lies in the whole, whichever part of a texture the image shows.
  void ChangeShape(platform::Geometry& shape) const override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void MakeMaterial();
  void TakeTexture(platform::Ref<platform::Object> texture);

  int32_t speed = -7;
  platform::Ref<ImageWrapper> image;
  platform::Ref<platform::Material> material;
  platform::OwnedAssets madeMaterial;
  Held texture;
};
