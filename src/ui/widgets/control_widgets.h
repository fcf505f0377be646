#pragma once

#include "ui/controls/plain_wrappers.h"
#include "ui/controls/slider_wrapper.h"
#include "ui/controls/toggle_group_wrapper.h"
#include "ui/widgets/control_widget.h"

// The widgets of the game's controls. What scripts can do with each stands in register_control_widgets.cpp.
class LuaUIInputField final
    : public ui::ControlWidget<InputFieldWrapper, ui::Heard<&InputFieldWrapper::editEnded, 20167>> {};
class LuaUIInputFieldMesh final
    : public ui::ControlWidget<InputFieldMeshWrapper, ui::Heard<&InputFieldMeshWrapper::editEnded, 20168>> {};
class LuaUIToggle final
    : public ui::ControlWidget<ToggleWrapper, ui::Heard<&ToggleWrapper::valueChanged, 20200>> {};
class LuaUISlider final
    : public ui::ControlWidget<SliderWrapper, ui::Heard<&SliderWrapper::valueChanged, 20200>> {};
class LuaUIToggleGroup final
    : public ui::ControlWidget<ToggleGroupWrapper,
                               ui::Heard<&ToggleGroupWrapper::onSelectedIndexChanged, 20201>> {};
