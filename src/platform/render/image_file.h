#pragma once

#include <string_view>

#include "platform/render/pixels.h"

namespace platform {
// The pixels of a PNG or JPEG file, with the colours as they stand there. Raises for a damaged one, for a
// JPEG in printing colours, and for one of more than 16 million pixels, of which it reads the header alone.
Pixels DecodeImage(std::string_view bytes);
}  // namespace platform
