#pragma once

#include "platform/controls/dropdown.h"
#include "platform/controls/input_field.h"
#include "platform/controls/scroll_rect.h"
#include "platform/controls/scrollbar.h"
#include "platform/ui/raw_image.h"

// Controls of the toolkit, as the game's layouts and scripts name them.
class RawImageWrapper : public platform::RawImage {};
class ScrollbarWrapper : public platform::Scrollbar {};
class ScrollRectWrapper : public platform::ScrollRect {};
class DropdownWrapper : public platform::Dropdown {};
class InputFieldWrapper : public platform::InputField {};
class InputFieldMeshWrapper : public platform::InputField {};
