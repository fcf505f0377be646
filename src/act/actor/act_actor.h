#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/actor/act_actor_controller.h"
#include "act/actor/act_animation_controller.h"
#include "act/actor/act_bone_controller.h"
#include "act/actor/act_data_state.h"
#include "act/actor/act_foot_step.h"
#include "act/actor/act_ride_controller.h"
#include "act/actor/act_sound_controller.h"
#include "act/actor/i_act_actor_owner.h"
#include "act/effects/act_fx_controller.h"
#include "act/equip/act_equip_controller.h"
#include "act/equip/act_material_animation_controller.h"
#include "act/equip/act_weapon_controller.h"
#include "act/system/act_layer_utils.h"
#include "platform/physics/collider.h"
#include "proto/actdata/actor.h"

class Entity;

// What a creature sets on its model. The next one finds these values again.
struct ActorSettings {
  bool isFly = false;           // it rises and falls even on a mount or a vehicle
  int32_t fxSortingOrder = -1;  // of its effects; -1 leaves them their own
  bool isHideFX = false;        // the effects of its skills don't play
  bool inSafeArea = false;      // nobody fights there
  bool IsUseFootSmoke = true;
  bool isUseFootSound = true;
  int VisiableLayer = ACTLayerUtils::Instance().Actor;  // of its object while it is shown
  platform::Action<platform::Ref<platform::Collider>> onTriggerEnterCall;
};

// Makes a character of a model. Its controllers do the work; here is what the rest of the client asks of a
// character as a whole. `ACTSystemActorManager` makes it, and a pool may give it to one creature after the
// other.
class ACTActor final : public platform::Component, public ActorSettings {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;
  template <class T> using Ref = platform::Ref<T>;

  static constexpr int kLateOrder = -50;  // it moves before anybody looks where it is
  static constexpr bool kAlwaysDestroyed = true;

  // For all characters.
  struct Switches {
    bool HidesFxOf(const std::string& type) const { return ForceHideFx && HideFxType.contains(type); }

    bool ForceHideFx = false;
    std::set<std::string> HideFxType;  // the types of entities that show no effects then; "Ride" is mounts
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The model of an entity. Null while it has none, and for nobody.
  static Ref<ACTActor> Of(const Entity& entity);
  static Ref<ACTActor> Of(const Entity* entity) { return entity ? Of(*entity) : nullptr; }

  int32_t ID = 0;                                 // in the registry, from 1
  std::shared_ptr<const ACTDataActor> actorData;  // may be null
  Ref<platform::Object> owner;                    // an `IACTActorOwner`
  const IACTActorOwner* GetActorOwner() const { return dynamic_cast<const IACTActorOwner*>(owner.Get()); }

  // All of these are there from the moment it is active for the first time, and stay the same.
  std::unique_ptr<ACTDataState> actorState;
  std::unique_ptr<ACTActorController> actorController;
  std::unique_ptr<ACTAnimationController> animationController;
  std::unique_ptr<ACTSoundController> soundController;
  std::unique_ptr<ACTFXController> fxController;
  std::unique_ptr<ACTBoneController> boneController;
  std::unique_ptr<ACTWeaponController> weaponController;
  std::unique_ptr<ACTEquipController> equipController;
  std::unique_ptr<ACTRideController> rideController;
  std::unique_ptr<ACTMaterialAnimationController> materialAnimationController;
  std::unique_ptr<ACTFootStep> footStep;

  // Where it is in the world: a rider is where its mount is. Only `GetBody` is always its own.
  Transform& GetTransform() const;
  Transform& GetBody() const { return GetOwner().GetTransform(); }
  Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  void SetPosition(Vector3 position) { GetTransform().SetPosition(position); }
  Vector3 GetForward() const { return GetTransform().GetForward(); }

  // In degrees, as its parent sees it.
  void TurnTo(Vector3 direction) { GetTransform().SetLocalEulerAngles(direction); }
  // It stays upright unless the height counts. Without a target nothing happens.
  void FaceTo(Ref<ACTActor> target, bool includeVertical);
  void FaceTo(Vector3 targetPos, bool includeVertical);
  // Of a rider it is the mount.
  void ToGround();

  // The characters that it sits on, and that sits on it; `ACTRideController` sets both. Null if there is
  // none.
  int32_t rideId = 0;
  int32_t rideOwnerId = 0;
  bool IsRiding() const { return rideId > 0; }
  Ref<ACTActor> GetRide() const;
  Ref<ACTActor> GetRideOwner() const;

  // Who is not shown is on a layer that no camera sees. A mount goes with its rider.
  bool IsVisible() const { return visible; }
  void SetVisible(bool isShown);
  void SetLayer(int layer, bool includeChildren);
  void SetLayer(std::string_view layerName, bool includeChildren);
  std::string_view GetLayer() const;
  // Hides its skin for so many seconds of real time.
  void SetSkinVisibleDelay(float duration);
  // With what it holds, until it is told otherwise.
  void SetHideSkin(bool isHidden);

  bool IsFlyingOnVehicle() const { return isFlyingOnVehicle; }
  void SetFlyingOnVehicle(bool isFlying);
  bool IsFlyingOnRide() const { return isFlyingOnRide; }
  // `modifyLayer` puts the mount on the layer of those who fly.
  void SetIsFlyingOnRide(bool state, bool modifyLayer);
  bool ModifiesLayer() const { return modifiesLayer; }  // of its last take-off or landing

  // Its creature hears no more of it.
  void ForgetOwner();
  // For the next creature it is as new, and stands at the origin. Only its number stays.
  void Reset();

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override { actorController->Update(); }
  void OnTriggerEnter(platform::Collider& other) override { onTriggerEnterCall(other); }
  void OnDestroyed() override;

  // What others may change of the model itself.
  struct Model {
    struct Part {
      Ref<platform::SceneObject> object;
      int layer;
      bool isActive;
    };
    platform::Quaternion rotation;
    Vector3 scale;
    std::vector<Part> parts;
  };

  void NoteModel();
  void RestoreModel();
  void ShowSkinInTime();

  bool visible = true;
  bool isFlyingOnVehicle = false;
  bool isFlyingOnRide = false;
  bool modifiesLayer = false;
  bool isSkinShown = false;  // the first frame shows it
  float skinDueTime = 0;     // real time
  Model model;               // as it came
};
