#pragma once

#include "platform/picture/look.h"

namespace graphics {
// A glow that a tween can fade.
platform::Look FadingGlow(const platform::Draw& draw, const platform::Pass& pass);
// A surface that shows the more of what lies behind it, the less its "_TintColor" covers.
platform::Look Tinted(const platform::Draw& draw, const platform::Pass& pass);
// A volume of its "_MainColor" in which one sees what stands there.
platform::Look Volume(const platform::Draw& draw, const platform::Pass& pass);
// Glass and hot air: shows what lies behind it in its picture of the scene, bent by its surface. Without a
// picture one does not see it.
platform::Look BentScene(const platform::Draw& draw, const platform::Pass& pass);
// What a quick character leaves behind: a copy of it, of light in its "_Color". "_Rim" tells how strong that
// is where the surface turns from the eye, and "_Inside" what is added everywhere. Without both one sees
// nothing.
platform::Look Afterimage(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
