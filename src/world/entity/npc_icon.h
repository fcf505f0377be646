#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

// The sign over somebody who has something to say. Only the newest wish counts, and it ends with this object.
class NpcIcon final : public platform::Object {
 public:
  ~NpcIcon() override { Hide(); }

  void Show(std::string_view path, platform::Vector3 place);
  void Hide();

 private:
  platform::Ref<platform::SceneObject> icon;
  uint32_t wish = 0;  // counts them
};
