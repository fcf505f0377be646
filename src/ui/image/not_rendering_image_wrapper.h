#pragma once

#include "ui/controls/image_wrapper.h"

// Takes the fingers over its rectangle and shows nothing, so nothing of it is ever built.
class NotRenderingImageWrapper final : public ImageWrapper {
 public:
  void SetAllDirty() override {}
  void SetLayoutDirty() override {}
  void SetVerticesDirty() override {}
  void SetMaterialDirty() override {}

 private:
  platform::Geometry MakeShape() const override { return {}; }
};
