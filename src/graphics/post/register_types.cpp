#include "graphics/post/register_types.h"

#include "platform/picture/look.h"
#include "platform/script/binding.h"

void graphics::RegisterPostTypes(platform::TypeRegistry& /*types*/) {}

void graphics::AddPostLooks() {}
