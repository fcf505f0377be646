#pragma once

#include <string>

#include "act/effects/act_visual_fx.h"
#include "platform/render/line_renderer.h"
#include "proto/actdata/visual_fx.h"

// A small effect at one end of a laser. It looks at the character at the other end, but stays upright.
class ACTVisualFxAssist final : public ACTVisualFx {
 public:
  Ref<Transform> targetPos;  // of that character

 private:
  void OnUpdate(float /*seconds*/) override;
};

// A beam: a straight line from one character to another. It ends as soon as one of them is gone, and strikes
// nobody.
class ACTVisualFxLaser final : public ACTVisualFx {
 public:
  Ref<ACTActor> caster;
  Ref<ACTActor> target;
  ACTVFXLocationType LocationType = ACTVFXLocationType::SELF_LOCAL;  // of the start
  std::string startSlotName;  // bones; the character itself takes the place of a missing one
  std::string endSlotName;
  Vector3 startOffset;
  Vector3 endOffset;            // in the axes of the world
  platform::Action<> callback;  // never runs, since a laser strikes nobody
  Ref<ACTVisualFxAssist> startVisualFx;
  Ref<ACTVisualFxAssist> endVisualFx;

  // The ends in the world, from the moment at which the laser plays.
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
