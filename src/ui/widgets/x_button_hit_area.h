#pragma once

#include "platform/ui/graphic.h"

// Takes the fingers over its rectangle and shows nothing, so nothing of it is ever built.
class XButtonHitArea final : public platform::Graphic {
 public:
  void SetAllDirty() override {}
  void SetLayoutDirty() override {}
  void SetVerticesDirty() override {}
  void SetMaterialDirty() override {}
};
