#pragma once

#include "platform/scene/component.h"

// The base of components that a creature puts on its model. They are destroyed when the model goes back to
// its pool.
class ActorGuest : public platform::Component {};
