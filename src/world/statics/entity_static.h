#pragma once

#include <cstdint>

#include "world/entity/entity_lua_base.h"

class StaticModel;

// A thing in the world: a dropped item, or whatever else the scripts place there. It has a model, and maybe
// an effect beside that. Both come out of the pool some frames after they were asked for, and go back there
// when the thing leaves.
class EntityStatic final : public EntityLuaBase {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;

  // The ids are rows of the table statics_model; 0 is none. The script's "OnModelLoaded" and
  // "OnEffectModelLoaded" tell when the models have come.
  void SetModel(int32_t modelId) { Show(thing, modelId); }
  void DestroyModel() { Drop(thing); }
  void InitModelScale(float scale);
  void SetEffectModel(int32_t modelId) { Show(effect, modelId); }
  void DestroyEffectModel() { Drop(effect); }

  // Puts it on the ground below that place, if there is some.
  void SetPosition(Vector3 newPosition) override;
  // The transform of the model. Null without a model.
  Transform* GetTransform() const override;
  // Where its name plate belongs. Null without a model.
  platform::Ref<Transform> GetBillboardSlot() const { return thing.model ? billboardSlot : nullptr; }

  // Chooses a free place around the point where items drop, from the inside out. The first item passes 0, and
  // each further one what the call before it gave.
  int32_t SetTargetPos(Vector3 dropPoint, int32_t lastIndex);
  // Brings it to the chosen place, through the air or at once. `StaticModel::Bounce` tells of angle and
  // gravity. The script's "OnBounceEnd" tells when it lies there.
  void BounceToTargetPos(float angle, float gravity);
  void PlaceToTargetPos() { SetPosition(targetPos); }

  // Tells that it was picked up. It ends as soon as its model is there and lies still.
  void FlyToEntity();

  void OnLeaveWorld() override;
  void OnRelease() override;
  void OnEnterSpace() override;

 private:
  // The model or the effect. `model` is null until it has come, and once a change of scene has taken it.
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
