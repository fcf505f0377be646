#pragma once

#include <string>
#include <vector>

#include "platform/render/material.h"

// Sets one property of a material as descriptions tell it: its kind, its name and its values, all texts.
//   {"Color", "_Color", "1", "0.5", "0", "1"}
// Raises for missing or bad values. An unknown kind changes nothing.
void SetMaterialProperty(platform::Material& material, const std::vector<std::string>& property);
