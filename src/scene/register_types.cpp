#include "scene/register_types.h"

#include "platform/script/binding.h"

namespace scene {
void RegisterTypes(platform::TypeRegistry& /*types*/) {}
}  // namespace scene
