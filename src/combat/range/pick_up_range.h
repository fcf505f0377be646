#pragma once

#include "combat/range/pooled_range.h"
#include "engine/core/constants/path_utils.h"

// What the player sees on the ground while he aims a skill: how far it reaches, and inside that what it will
// strike, which he moves.
class BasePickUpRange : public PooledRange {
 public:
  static constexpr std::string_view Home = "_PickUpRangePool";

  platform::Vector3 GetPickedPoint() const { return skillTrans->GetPosition(); }

 protected:
  BasePickUpRange() : PooledRange(Home) {}

  platform::Ref<platform::Transform> skillTrans;  // of the part that he moves

 private:
  void OnCreated() final;
};

// A circle inside a larger one. The stick for skills leads it: fully pushed, up to the edge.
class CirclePickUpRange final : public BasePickUpRange {
 public:
  static const std::string& Path() { return PathUtils::Instance().PickupCirclePath; }

  // In metres.
  struct Circles {
    platform::Vector3 center;
    float reach, radius;
    platform::Vector3 offset;  // of the small one, until the stick has it
  };
  void Show(const Circles& shown);

 private:
  // Late: the cast ends in the frame in which the stick is let go, and takes the place from before that.
  void OnLateFrame() override;

  Circles circles;
};
