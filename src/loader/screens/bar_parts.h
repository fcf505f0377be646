#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/scene/scene_object.h"

namespace platform {
class Canvas;
class Image;
class Label;
class UiRect;
}  // namespace platform

namespace loader {
// Where the parts of a progress screen lie below its root; the background, below its canvas.
struct BarPaths {
  std::string background;
  std::string group;
  std::string tip;
  std::string floatTip;
  std::string percentage;
  std::string mask;
  std::string effect;
};

// What both progress screens find on their object, and do to it alike.
struct BarParts {
  // Places the group, and styles percentage and float tip. Only the background may be missing.
  static BarParts SetUp(const platform::SceneObject& screen, const BarPaths& paths);

  // At the bottom of the canvas, in the middle.
  void PlaceGroup() const;
  // Does nothing once the parts are gone.
  void Fill(float progress, float maskMaxWidth, float fxInitX) const;

  platform::Ref<platform::Canvas> canvas;
  platform::Ref<platform::Image> background;
  platform::Ref<platform::UiRect> group;
  platform::Ref<platform::Label> tip;
  platform::Ref<platform::Label> floatTip;
  platform::Ref<platform::Label> percentage;
  platform::Ref<platform::UiRect> mask;
  platform::Ref<platform::UiRect> effect;
};

// White, outlined and of this size.
void StyleTip(platform::Label& tip, int32_t fontSize);
// A label that is gone is passed over.
void Write(platform::Ref<platform::Label> label, std::string_view text);
}  // namespace loader
