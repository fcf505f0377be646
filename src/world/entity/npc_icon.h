#pragma once

#include <string>
#include <string_view>

#include "platform/scene/scene_object.h"

class Entity;

// The sign over an NPC that has something to say. Only the newest one is shown, and it ends with this object.
class NpcIcon final : public platform::Object {
 public:
  explicit NpcIcon(const Entity& npc) : npc(npc) {}
  ~NpcIcon() override { Hide(); }

  // Puts the sign at that offset from where the NPC is once it has loaded. It doesn't follow the NPC.
  void Show(std::string_view newPath, platform::Vector3 newOffset);
  void Hide();
  // Shows the sign again if a change of scene has taken it along.
  void ComeBack();

 private:
  const Entity& npc;
  std::string path;
  platform::Vector3 offset;
  platform::Ref<platform::SceneObject> icon;
  uint32_t wish = 0;  // the number of the newest one
};
