#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "ui/models/path_model_component.h"

// Shows a piece of equipment, which may spin. No finger turns it.
class EquipModelComponent final : public PathModelComponent {
 public:
  EquipModelComponent() : PathModelComponent({.hiddenPlace = {-4000, -4000, 0}}) {}

  // By the id of its record. The piece that is shown, or still loading, is not loaded again, not even for
  // another animator controller. Without a path it keeps the controller that it has.
  void LoadEquipModel(int32_t id, std::string_view controllerPath);
  // Whether the pieces that come from now on spin.
  void SetSelfRotate(bool state) { isSelfRotate = state; }
  void ClearModelGameObject() override;

 private:
  void OnCreated() override { NoteHome(); }
  static void StartSelfRotate(const platform::SceneObject& piece);

  int32_t shownId = 0;  // 0 is none
  bool isSelfRotate = false;
};
