#pragma once

#include <string>
#include <string_view>

#include "platform/render/material.h"

// A material whose textures come later. It is there at once, but nobody can see it. When the textures are in,
// it becomes in place what its description tells, for all who show it.
class DelayedMaterial final : public platform::Object {
 public:
  // What shows in place of each material that is still to come.
  static platform::Ref<platform::Material> CreatePlaceholder();

  // The description must be loaded. The path of a material without one stands for that material itself.
  explicit DelayedMaterial(std::string_view physicalPath);
  ~DelayedMaterial() override { DestroyNow(placeholder); }

  bool IsWaiting() const { return isWaiting; }
  // Null if there is none, or if the description is damaged, of which the log tells once.
  platform::Ref<platform::Material> GetMaterial() const;

 private:
  void ResetMaterial();

  const std::string path;
  platform::Ref<platform::Material> placeholder;  // and later the real one
  bool isWaiting = false;
};
