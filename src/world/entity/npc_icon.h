#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

class Entity;

// The sign over somebody who has something to say. Only the newest wish counts, and it ends with this object.
class NpcIcon final : public platform::Object {
 public:
  explicit NpcIcon(const Entity& npc) : npc(npc) {}
  ~NpcIcon() override { Hide(); }

  // So far from the NPC, where that is when the sign has loaded. Then it stays there.
  void Show(std::string_view path, platform::Vector3 offset);
  void Hide();

 private:
  const Entity& npc;
  platform::Ref<platform::SceneObject> icon;
  uint32_t wish = 0;  // counts them
};
