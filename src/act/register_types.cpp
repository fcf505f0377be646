#include "act/register_types.h"

#include "act/system/space_tag_wall.h"
#include "platform/script/binding.h"

namespace act {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<SpaceTagWall, platform::Component>("SpaceTagWall").Saved("TypeID", &SpaceTagWall::TypeID);
}
}  // namespace act
