#pragma once

#include "platform/picture/look.h"

// How pictures show the images of panels. In all of them a second texture may hold the alpha channel.
namespace ui {
platform::Look PlainImage(const platform::Draw& draw, const platform::Pass& pass);
platform::Look GrayImage(const platform::Draw& draw, const platform::Pass& pass);
platform::Look BlurredImage(const platform::Draw& draw, const platform::Pass& pass);
// A light flows over the image. Its texture lies by the second texture points.
platform::Look FlowLitImage(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace ui
