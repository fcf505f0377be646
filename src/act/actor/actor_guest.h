#pragma once

#include "platform/scene/component.h"

// The base of what a creature puts on its model. When the model goes to its pool, these go for good.
class ActorGuest : public platform::Component {};
