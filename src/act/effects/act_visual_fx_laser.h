#pragma once

#include <string>

#include "act/effects/act_visual_fx.h"
#include "platform/render/line_renderer.h"
#include "proto/actdata/visual_fx.h"

// A small effect at one end of a laser. It looks at the other end, but stays upright.
class ACTVisualFxAssist final : public ACTVisualFx {
 public:
  Ref<Transform> targetPos;

 private:
  void OnUpdate(float /*seconds*/) override;
};

// A straight line from one character to another, for as long as both are there.
class ACTVisualFxLaser final : public ACTVisualFx {
 public:
  Ref<ACTActor> caster;
  Ref<ACTActor> target;
  ACTVFXLocationType LocationType = ACTVFXLocationType::SELF_LOCAL;  // of its start
  std::string startSlotName;  // bones; without them it is the character
  std::string endSlotName;
  Vector3 startOffset;
  Vector3 endOffset;            // in the axes of the world
  platform::Action<> callback;  // kept, but never called: whoever fires a laser strikes by himself
  Ref<ACTVisualFxAssist> startVisualFx;
  Ref<ACTVisualFxAssist> endVisualFx;

  // In the world, from the moment it plays.
  Vector3 GetStart() const { return startPosition; }
  Vector3 GetEnd() const { return endPosition; }

  bool IsOn(const platform::SceneObject& object) const override;

 private:
  void OnSetVisualFXObject() override { Draw(); }
  void OnPlay() override { FindPlaces(); }
  void OnUpdate(float /*seconds*/) override;
  void OnStop() override;

  void FindPlaces();
  void FindStart();
  void Draw();
  platform::LineRenderer& GetLine();

  Vector3 startPosition;
  Vector3 endPosition;
  bool isStartFixed = false;
};
