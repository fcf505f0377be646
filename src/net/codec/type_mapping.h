#pragma once

#include <string_view>

#include "net/codec/v_object.h"

// From the type names of the entity definitions to codecs.
class TypeMapping {
 public:
  // An unknown name is warned of, and gives `VEmpty`.
  static const VObject& GetVObject(std::string_view typeName);
};
