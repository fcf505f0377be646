#pragma once

#include "ui/controls/pieces/child_lookups.h"

// The look-ups of the controls.
struct WrapperHelper : ui::ChildLookups<WrapperHelper> {};
