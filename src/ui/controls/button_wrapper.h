#pragma once

#include "platform/ui/button.h"

// The button of the game's layouts.
class ButtonWrapper : public platform::Button {};
