#pragma once

#include "platform/scene/component.h"

// The base of the components that live on the persistent driver object.
class DriverBehaviour : public platform::Component {};
