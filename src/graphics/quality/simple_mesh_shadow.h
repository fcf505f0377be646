#pragma once

#include "platform/render/renderer.h"

// Content names by it the plain mesh that stands for an object's shadow.
struct SimpleMeshShadow final : platform::Component {
  platform::Ref<platform::Renderer> renderer;
};
