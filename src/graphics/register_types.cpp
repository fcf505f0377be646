#include "graphics/register_types.h"

#include "graphics/effects/register_types.h"
#include "graphics/post/register_types.h"
#include "graphics/quality/register_types.h"

void graphics::RegisterTypes(platform::TypeRegistry& types) {
  RegisterEffectTypes(types);
  RegisterPostTypes(types);
  RegisterQualityTypes(types);
}

void graphics::AddLooks() {
  AddEffectLooks();
  AddPostLooks();
  AddQualityLooks();
}
