#pragma once

#include <cstdint>

// The parts of the interface that fights let the scripts show or hide. Buffs name others.
enum class InterfacePart : int32_t { Aiming = 1, Battle = 2, SkillPreviewEnd = 99 };

// Calls the scripts' CSCALL_CONTROL_UI.
void ControlUI(bool isShown, InterfacePart part);
