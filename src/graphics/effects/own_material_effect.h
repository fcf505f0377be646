#pragma once

#include "platform/render/renderer.h"

namespace graphics {
// The base of what changes the material of its object and of no other.
class OwnMaterialEffect : public platform::Component {
 protected:
  // Null while the object has no material.
  platform::Ref<platform::Material> GetMaterial();

 private:
  platform::Ref<platform::Renderer> renderer;
};
}  // namespace graphics
