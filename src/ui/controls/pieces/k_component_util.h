#pragma once

#include <string>

#include "ui/controls/pieces/child_lookups.h"

// The look-ups of the widgets, and the names under which their sounds are set.
struct KComponentUtil : ui::ChildLookups<KComponentUtil> {
  static constexpr std::string_view ITEM_NAME_PREFIX = "item_";
  static constexpr std::string_view ITEM_NAME = "item";

  // All items of lists share one name; any other name stays as it is.
  static std::string_view GetAudioSettingName(std::string_view name);
  // From the nearest canvas above down to the object: "Root/Shop/item/Buy". Raises if there is none.
  static std::string GetAudioSettingPath(const platform::SceneObject& go);
};
