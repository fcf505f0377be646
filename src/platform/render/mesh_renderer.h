#pragma once

#include "platform/render/renderer.h"

namespace platform {
// The renderer of an object whose shape is rigid.
class MeshRenderer final : public Renderer {};
}  // namespace platform
