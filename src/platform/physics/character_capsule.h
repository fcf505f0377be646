#pragma once

#include "platform/physics/capsule_collider.h"

namespace platform {
// The body of a character. So far it moves nobody.
class CharacterCapsule final : public CapsuleCollider {};
}  // namespace platform
