#pragma once

#include <optional>
#include <vector>

#include "platform/render/skinned_mesh_renderer.h"

class ACTActor;

// What a character wears. So far that is what its model brings along.
class ACTEquipController {
 public:
  using Skins = std::vector<platform::Ref<platform::SkinnedMeshRenderer>>;

  explicit ACTEquipController(ACTActor& actor);

  // Once a frame. So far nothing of all this moves by itself.
  void Update() {}
  void Reset();
  void OnActorDestroy() { skins.clear(); }

  // Those that were active when the model was made, or came from its pool.
  const Skins& GetSkinnedMeshRenderers() const { return skins; }
  void SkinVisible(bool visible);

  // Its weapons go to its back or, with false, to its hands. While it rides nothing happens.
  void PackUpWeapon(bool isPackUp);
  bool IsPackedUp() const { return isPackedUp.value_or(false); }

 private:
  ACTActor& actor;
  Skins skins;
  std::optional<bool> isPackedUp;  // none before the first wish, which always counts
};
