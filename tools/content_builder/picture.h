#pragma once

#include <string>

namespace builder {
// A plain grey baseline JPEG, from a description such as {"width": 1280, "height": 720}.
std::string PlainJpeg(const std::string& description);
}  // namespace builder
