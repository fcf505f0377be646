#pragma once

#include <cstdint>

#include "world/entity/entity_lua_base.h"

class StaticModel;

// What stands in the world without being a character: a dropped item, or whatever the scripts place there.
// It has a model, and an effect beside that if need be. Both come out of the pool some frames after they were
// asked for, and go back there when it leaves.
class EntityStatic final : public EntityLuaBase {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;

  // The rows of the table statics_model; 0 is none. The script's "OnModelLoaded" and "OnEffectModelLoaded"
  // hear when they are there.
  void SetModel(int32_t modelId) { Show(thing, modelId); }
  void DestroyModel() { Drop(thing); }
  void InitModelScale(float scale);
  void SetEffectModel(int32_t modelId) { Show(effect, modelId); }
  void DestroyEffectModel() { Drop(effect); }

  // It stands on the ground, if there is some.
  void SetPosition(Vector3 newPosition) override;
  // That of its model.
  Transform* GetTransform() const override;
  // Where its name plate belongs. Null without a model.
  platform::Ref<Transform> GetBillboardSlot() const { return thing.model ? billboardSlot : nullptr; }

  // Chooses where an item comes to lie that drops at that point, by rings from the inside out. Gives the
  // number of the place, with which the next item's search begins; the first one's begins with 0.
  int32_t SetTargetPos(Vector3 dropPoint, int32_t lastIndex);
  // Goes there, through the air or at once. `StaticModel` tells of angle and gravity, and the script's
  // "OnBounceEnd" hears when it lies.
  void BounceToTargetPos(float angle, float gravity);
  void PlaceToTargetPos() { SetPosition(targetPos); }

  // It was picked up, and ends as soon as it has a model that lies still.
  void FlyToEntity();

  void OnLeaveWorld() override;
  void OnRelease() override;

 private:
  // One of its two models: which it is to be, and null until that has come.
  struct Shown {
    void (EntityStatic::*onLoaded)();
    int32_t modelId = 0;
    platform::Ref<StaticModel> model = nullptr;
  };

  void Show(Shown& shown, int32_t modelId);
  void OnArrived(Shown& shown, int32_t modelId, platform::SceneObject& object);
  static void Drop(Shown& shown);
  void DropAll();
  void OnModelLoaded();
  void OnEffectModelLoaded();
  void OnBounceEnd();
  void InitBillboardSlot();
  void FixPosition();

  Shown thing{&EntityStatic::OnModelLoaded};
  Shown effect{&EntityStatic::OnEffectModelLoaded};
  platform::Ref<Transform> billboardSlot;  // of the last model
  bool isPickedUp = false;
  Vector3 startPos, targetPos;
};
