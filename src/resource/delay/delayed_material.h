#pragma once

#include <string>
#include <string_view>

#include "platform/render/material.h"

// A material whose textures come later. It is there at once, but nobody can see it. When the textures are in,
// it becomes in place what its description tells, for all who show it.
class DelayedMaterial final : public platform::Object {
 public:
  // The description must be loaded.
  explicit DelayedMaterial(std::string_view physicalPath);
  ~DelayedMaterial() override { DestroyNow(material); }

  // What shows in place of each material that is still to come.
  static platform::Ref<platform::Material> CreatePlaceholder();

  bool IsWaiting() const { return material && !loaded; }

  platform::Ref<platform::Material>
      material;  // null, after one line in the log, if the description is damaged
  bool loaded = false;

 private:
  void ResetMaterial();
  // Tells why, and then there is no material.
  void GiveUp(const std::exception& error);

  const std::string path;
};
