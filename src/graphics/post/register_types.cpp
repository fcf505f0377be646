/*
 * Makes `PostEffectLook` known to `Looks` under a name; the type registry gets nothing from here.
 */
#include "graphics/post/register_types.h"

#include "graphics/post/post_effect_look.h"
#include "platform/script/binding.h"

void graphics::RegisterPostTypes(platform::TypeRegistry& /*types*/) {}

void graphics::AddPostLooks() { platform::Looks::Add("PostEffect", PostEffectLook); }
