#pragma once

#include "ui/models/model_container.h"

// A part of a panel that shows one character.
class ActModelComponent : public ui::ModelContainer {
 public:
  ActModelComponent() : ModelContainer({.keepsAgent = true}) {}

  // Whether a finger turns the character. Otherwise it reaches what lies below.
  void SetDragable(bool state) override;
  // Destroys the character, and gives up one that is still to come.
  virtual void ClearModelGameObject() { Clear(); }
  // How the character stands, also the one that is there. `position` counts from the middle of the part's
  // lower edge, if the part's pivot is its lower left corner. A `scale` of 1 fills the part's height.
  void SetStartSetting(Vector3 position, Vector3 euler, float scale);

 protected:
  void ShowActor(const ACTActor& actor);

 private:
  Setting setting;
};
