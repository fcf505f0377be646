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

class ACTDoSkill;
class Entity;

// What a creature sets on its model. The next creature that gets the model finds these defaults again.
struct ActorSettings {
  bool isFly = false;           // rises and falls even on a mount or a vehicle
  int32_t fxSortingOrder = -1;  // of the effects on the character; -1 leaves them their own
  bool isHideFX = false;        // the effects of skills don't play
  bool hidesSkin = false;       // nor do the skin and the weapons show; `SetHideSkin` sets it
  bool inSafeArea = false;      // where nobody fights
  bool IsUseFootSmoke = true;
  bool isUseFootSound = true;
  int VisiableLayer = ACTLayerUtils::Instance().Actor;  // of the model while it is shown
  platform::Action<platform::Ref<platform::Collider>> onTriggerEnterCall;
};

// A character: the component that brings a model to life. Its controllers do the work; here is what the rest
// of the client asks of a character as a whole. `ACTSystemActorManager` makes characters, and a pool may give
// one to many creatures in turn.
class ACTActor final : public platform::Component, public ActorSettings {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;
  template <class T> using Ref = platform::Ref<T>;

  static constexpr int kLateOrder = -50;  // characters move before anybody looks where they are
  static constexpr bool kAlwaysDestroyed = true;

  // For all characters.
  struct Switches {
    bool HidesFxOf(const std::string& type) const { return ForceHideFx && HideFxType.contains(type); }

    bool ForceHideFx = false;
    std::set<std::string> HideFxType;  // types of entities that show no effects then; "Ride" means mounts
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The model of an entity. Null while it has none, and for nobody.
  static Ref<ACTActor> Of(const Entity& entity);
  static Ref<ACTActor> Of(const Entity* entity) { return entity ? Of(*entity) : nullptr; }

  int32_t ID = 0;                                 // number in `ACTSystemActorManager`, from 1
  std::shared_ptr<const ACTDataActor> actorData;  // may be null
  Ref<platform::Object> owner;                    // an `IACTActorOwner`
  const IACTActorOwner* GetActorOwner() const { return dynamic_cast<const IACTActorOwner*>(owner.Get()); }

  // The controllers are null until the model is active for the first time, and then stay the same.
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

  std::shared_ptr<ACTDoSkill> action;  // that he plays in a preview, or null
  // Another number for each creature that the character serves.
  uint32_t GetLife() const { return life; }

  // Where the character stands. For a rider this is the transform of the mount; only `GetBody` is always the
  // character's own.
  Transform& GetTransform() const;
  Transform& GetBody() const { return GetOwner().GetTransform(); }
  Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  void SetPosition(Vector3 position) { GetTransform().SetPosition(position); }
  Vector3 GetForward() const { return GetTransform().GetForward(); }

  // Sets the Euler angles, in degrees and relative to the parent.
  void TurnTo(Vector3 direction) { GetTransform().SetLocalEulerAngles(direction); }
  // Looks at the target, but stays upright unless `includeVertical`. Without a target nothing happens.
  void FaceTo(Ref<ACTActor> target, bool includeVertical);
  void FaceTo(Vector3 targetPos, bool includeVertical);
  // Puts the character or, if it rides, its mount on the ground.
  void ToGround();

  // The numbers of this character's mount and of its rider; 0 for none. `ACTRideController` sets both.
  int32_t rideId = 0;
  int32_t rideOwnerId = 0;
  bool IsRiding() const { return rideId > 0; }
  Ref<ACTActor> GetRide() const;
  Ref<ACTActor> GetRideOwner() const;

  // A hidden character lies on a layer that no camera sees, and so does its mount.
  bool IsVisible() const { return visible; }
  void SetVisible(bool isShown);
  void SetLayer(int layer, bool includeChildren);
  void SetLayer(std::string_view layerName, bool includeChildren);
  std::string_view GetLayer() const;
  // Hides the skin for `duration` seconds of real time.
  void SetSkinVisibleDelay(float duration);
  // Hides or shows the skin and the weapons, until the next call.
  void SetHideSkin(bool isHidden);

  bool IsFlyingOnVehicle() const { return isFlyingOnVehicle; }
  void SetFlyingOnVehicle(bool isFlying);
  bool IsFlyingOnRide() const { return isFlyingOnRide; }
  // `modifyLayer` puts the mount on the layer `ActorFly` while it flies.
  void SetIsFlyingOnRide(bool state, bool modifyLayer);
  bool ModifiesLayer() const { return modifiesLayer; }  // as told at the last take-off or landing

  // From now on the creature hears no more of its model.
  void ForgetOwner();
  // Makes the character as new for the next creature, at the origin. It keeps its number and its clothes.
  void Reset();

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override { actorController->Update(); }
  void OnTriggerEnter(platform::Collider& other) override { onTriggerEnterCall(other); }
  void OnDestroyed() override;

  // The state of the model as it came, since others may change it.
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

  uint32_t life = 0;
  bool visible = true;
  bool isFlyingOnVehicle = false;
  bool isFlyingOnRide = false;
  bool modifiesLayer = false;
  bool isSkinShown = false;  // the first frame shows the skin
  double skinDueTime = 0;    // real time
  Model model;
};
