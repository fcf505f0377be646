#pragma once

#include "ui/controls/child_lookups.h"

// The look-ups of the controls.
struct WrapperHelper : ui::ChildLookups<WrapperHelper> {};
