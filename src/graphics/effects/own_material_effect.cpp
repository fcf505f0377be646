/*
 * Looks up the renderer until one is found, keeps it, and asks it for its own material on each
 * call.
 */
#include "graphics/effects/own_material_effect.h"

#include "platform/scene/scene_object.h"

using namespace platform;

Ref<Material> graphics::OwnMaterialEffect::GetMaterial() {
  if (!renderer) renderer = GetOwner().Get<Renderer>();
  return renderer ? renderer->GetOwnMaterial() : nullptr;
}
