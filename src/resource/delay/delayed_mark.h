#pragma once

#include "platform/scene/component.h"

// Says what the tag "Delayed" says, on an object whose tag is taken: "Water", for one, tells footsteps how to
// sound.
class DelayedMark final : public platform::Component {};
