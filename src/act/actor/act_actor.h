#pragma once

#include <memory>
#include <set>
#include <string>

#include "act/actor/act_animation_controller.h"
#include "act/actor/act_bone_controller.h"
#include "act/actor/act_data_state.h"
#include "act/actor/i_act_actor_owner.h"
#include "act/effects/act_fx_controller.h"
#include "proto/actdata/actor.h"

// Makes a character of a model. Whatever works on it hangs here: its state, its bones, its effects.
class ACTActor final : public platform::Component {
 public:
  static constexpr bool kAlwaysDestroyed = true;

  // For all characters.
  struct Switches {
    bool ForceHideFx = false;
    std::set<std::string> HideFxType;  // the types of entities whose equipment shows no effects then
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // As the world sees it.
  platform::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  platform::Vector3 GetForward() const { return GetTransform().GetForward(); }

  int32_t ID = 0;                                 // in the registry, from 1
  std::shared_ptr<const ACTDataActor> actorData;  // may be null
  platform::Ref<platform::Object> owner;          // an `IACTActorOwner`

  // From the moment it is active for the first time.
  std::unique_ptr<ACTDataState> actorState;
  std::unique_ptr<ACTAnimationController> animationController;
  std::unique_ptr<ACTFXController> fxController;
  std::unique_ptr<ACTBoneController> boneController;

  int32_t fxSortingOrder = -1;  // of its effects; -1 leaves them their own
  bool isHideFX = false;        // the effects of its skills don't play

 private:
  void OnCreated() override;
  void OnFrame() override { fxController->Update(); }
  void OnDestroyed() override;
};
