#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "act/actor/actor_wish.h"
#include "act/actor/i_act_actor_owner.h"
#include "act/effects/act_visual_fx.h"
#include "platform/core/event.h"
#include "platform/core/hook.h"
#include "platform/types/live_list.h"
#include "world/entity/creature_data.h"
#include "world/entity/creature_previews.h"
#include "world/entity/entity_lua_base.h"
#include "world/entity/npc_icon.h"

class ACTActor;
class ActorDeathController;
class BufferManager;
class ConditionEventManager;
class EquipManager;
class MoveManager;
class RideManager;
class SkillManager;
class StateManager;
class SyncPosManager;
class ThrowObjectManager;
class TrapManager;
enum class SkillSlot : int32_t;

// Whoever lives and fights in the world: players, monsters, people, pets, and also traps and what is thrown.
//
// When it enters the world it takes its managers. Its model comes later, once scripts have named one. One
// from a pool keeps its managers for the next life. Attributes may arrive before either, and any call of a
// script may end the creature. What only scripts ask for is a row of its registration, and not an operation
// here.
class EntityCreature : public EntityLuaBase,
                       public IACTActorOwner,
                       public CreatureAttributes,
                       public CreatureSettings,
                       public FreeFlight {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;
  using SceneObject = platform::SceneObject;
  template <class T> using Ref = platform::Ref<T>;

  static constexpr int32_t default_model_id = 2410;  // that of monsters that are too many

  // The developers' inspector, which start-up sets.
  static inline platform::Hook<void(EntityCreature& creature)> Inspect{"EntityCreature.Inspect",
                                                                       platform::WhenUnset::StaySilent};

  EntityCreature();
  ~EntityCreature() override;

  uint32_t GetActorOwnerID() const override { return id; }
  bool IsPlayer() const override { return EntityLuaBase::IsPlayer(); }

  // ---- Its life ----

  void OnEnterWorld() override;
  void OnLeaveWorld() override;
  void OnReuse(uint32_t newId) override;
  void OnRelease() override;
  void OnCellAttached() override;
  void OnEnterSpace() override;

  // From `OnEnterWorld` to the end of `OnLeaveWorld`.
  Ref<ConditionEventManager> conditionEventManager;
  Ref<MoveManager> moveManager;
  Ref<StateManager> stateManager;
  Ref<SkillManager> skillManager;
  Ref<BufferManager> bufferManager;
  Ref<EquipManager> equipManager;  // only of players and people
  // From when it needs them.
  Ref<TrapManager> trapManager;
  Ref<ThrowObjectManager> throwObjectManager;
  Ref<RideManager> rideManager;
  std::unique_ptr<SyncPosManager> syncPosManager;

  // ---- Its place ----

  // `SetPosition` leaves its model where it is: who moves that, `moveManager` tells.
  void SetRotation(platform::Quaternion newRotation) override;
  // With its model, onto the ground there, and with its spirit.
  void Teleport(Vector3 newPosition) override;
  // With its model, and into the air if that is there.
  void TeleportClient(Vector3 newPosition);
  // Of its model, in steps of 2 degrees.
  Vector3 face() const;
  void SetFace(Vector3 newFace);

  // ---- Attributes from which more follows ----

  // Whom it fights; 0 is nobody.
  uint32_t target_id() const { return told.target_id; }
  void SetTargetId(uint32_t newTarget);
  uint16_t level() const { return told.level; }
  virtual void SetLevel(uint16_t newLevel) { told.level = newLevel; }
  // At 0 it dies, and above that it lives again.
  int64_t cur_hp() const { return told.cur_hp; }
  void SetCurHp(int64_t hp);
  double curHPRate() const;  // from 0 to 1, in hundredths
  int32_t map_id() const { return told.map_id; }
  void SetMapId(int32_t newMap);
  uint8_t fight_idle_state() const { return told.fight_idle_state; }  // 1: it fights
  void SetFightIdleState(uint8_t state);
  // Who moves it. If that is the player, the server hears from here where it is.
  uint32_t delegateEid() const { return told.delegateEid; }
  void SetDelegateEid(uint32_t newDelegate);
  bool isClientControlServerEntity = false;

  bool inAttackState() const { return isAttacking; }
  void SetInAttackState(bool state);
  // A row of the table of monsters, which gives a monster its type and its size.
  int32_t monsterId() const { return monster; }
  void SetMonsterId(int32_t newMonster);

  // By the ids of `battle_attri_config`; 0 for one that it lacks.
  float GetBattleAttribute(int32_t attribute) const;
  const std::map<int32_t, float>& GetBattleAttributes() const { return battleAttributes; }
  void SetBattleAttribute(int32_t attribute, float value);
  // Its hit points follow.
  void SetBattleAttributes(const std::vector<int32_t>& keys, const std::vector<float>& values);
  void ResetHPMPAndRage();
  virtual float GetAttribute(int32_t /*attribute*/) const { return 0; }  // those of fights: nobody tells them

  // Whose hit points it is shown: until when, in seconds of real time, with -1 for its target. The list has
  // them in the order of their coming.
  std::unordered_map<uint32_t, float> showEntityDict;
  platform::LiveList<uint32_t> showEntityList;

  // ---- Its model ----

  Ref<ACTActor> actor;                 // null without one
  int32_t actorID = 0;                 // which it shall have; 0 is none
  Ref<ACTActor> controlActor() const;  // which moves: that of its mount, if it has one
  Transform* GetTransform() const override;

  void SetActor(int32_t newActorID);
  void CreateActor();
  bool IsDefaultModel() const { return actorID == default_model_id; }
  virtual void OnActorLoaded();
  // Its model goes to its death, to the pool or for good.
  void DestroyActor();
  // Somebody else takes it.
  void ForgetActor();
  Ref<ActorDeathController> actorDeathController() const { return deathController; }

  // The animations that fit its class and its place.
  void ResetCityState();
  void SetCityState(bool isInCity);
  void RefreshCustomAnimatorControl();
  void SetActorMode(int32_t mode);   // 0 at ease, 1 in a fight, 2 in a safe area
  std::string customControllerPath;  // in place of those of its class
  bool inCity = true;

  // The client shows only so many monsters and other players. It judges each when it comes.
  bool isHideEntity() const { return isHiddenPlayer; }
  void SetIsHideEntity(bool isHidden);
  bool isHideMonster() const { return isHiddenMonster; }
  void SetIsHideMonster(bool isHidden);
  void JudgeCrowd();

  bool isCellAttached = false;             // the player has a place in the world
  bool isInit = false;                     // the buffs with which it came have begun
  void CheckCellAttachedAndActorLoaded();  // begins them, if it is time for that

  bool isDramaEntity = false;  // of a cut scene: its model doesn't wait for its turn
  uint32_t peri_eid = 0;       // its spirit, which ends with it
  bool initFabao = false;      // its treasure hangs on its model

  // ---- Its fights ----

  // Seconds that the common cooldown takes; 0 if nothing was cast, and -1 if that failed.
  float PlaySkillByPos(SkillSlot slot);
  void BreakCurSkill();
  // The scripts hear of each cast of that skill, or with 0 of every one.
  void TriggerPlaySkillEvent(bool isOn, int32_t skillId) { watchedCasts = {isOn, skillId}; }
  bool IsTriggerPlaySkillEvent(int32_t skillId) const;

  bool CanSearch() const;      // be found as a target
  bool CanActiveMove() const;  // walk by itself
  bool CanMove() const;
  bool CanTurn() const;
  bool CanAttack() const;
  bool InState(int32_t state) const;

  // As a client's own. The duration is that of `BufferManager`. False if it is refused.
  bool AddBuffer(int32_t bufferId, float duration);

  // On a mount of that model, in its own size if the scale is -1. 0 dismounts.
  void SetRide(int32_t modelId, float modelScale);
  bool IsRiding() const;       // or it will, once its mount has come
  bool IsRidingValid() const;  // it has a mount

  uint8_t realCamp() const;
  bool NeedHitFly() const;  // a blow can throw it
  bool CanExitMap() const;  // it hasn't fought for a while
  void OnHit() {}
  void OnChangeHp(uint32_t casterId, int64_t oldHp, int64_t newHp, int32_t attackType);
  void OnEnterDistance();  // the player comes near

  float hitOrBeHitTime = 0;  // real time
  int32_t superArmorLevel = 0;
  bool isTeleportSing = false;  // it is about to teleport
  VisualFXPriority visualFXPriority = VisualFXPriority::L;
  static constexpr int32_t qualitySettingValue = 0;  // added to the quality of its effects

  // Its states call these.
  void OnDeath();
  void OnRelive();
  void OnEnterGhost();
  void OnLeaveGhost() {}
  virtual void OnEnterTransform() {}
  virtual void OnLeaveTransform() {}
  bool isAlive() const { return isLiving; }
  bool clearTarget() const;  // it has been dead for long enough
  platform::Event<> OnDeathEvent;

  // ---- How it is shown ----

  // By its states, and by the player's settings.
  void SetVisible(bool isVisible);
  void SetShow(bool isShown);
  bool CanDisplay() const { return visible; }
  bool actorVisible() const { return isActorVisible; }
  void SetActorVisible(bool isVisible);
  void RefreshActorVisible();
  bool collidable() const { return isCollidable; }
  void SetCollidable(bool newCollidable);

  void RefreshActorFxShow(bool isShown);

  void InitActorScale(float scale);
  void AddScaleMlp(float factor);
  void RemoveScaleMlp(float factor);
  void UpdateActorScale();

  // Without a model these are 0 and false.
  float GetGroundHigh() const;  // of the ground below it
  bool IsMoving() const;
  bool IsOnAir() const;

  // The one real shadow is its own now.
  void BecomeShadowTarget(float size, bool ignoreDefaultLayer);
  CreaturePreviews previews{*this};
  // The player can touch its model from now on, and choose it.
  void SetSelectTrigger();
  void OnTouchEntity(uint32_t touched);  // by its id: others hear of it, too
  NpcIcon npcIcon{*this};
  // Where the music comes from. Null moves that to its model.
  void SetBMGSlot(Ref<Transform> target);
  Ref<Transform> bgmSlot;

 protected:
  virtual bool CheckVisibleChanged(bool newVisible, bool newShow) const;
  bool IsShown() const { return show; }
  // It stands on the ground again.
  virtual void OnLanded() {}
  // Sounds are heard from where its model is.
  void ListenHere();

  // `OnLeaveWorld` in two steps. In between it still has its managers, but they do nothing for it any more.
  void Leave();
  void ForgetManagers();

 private:
  friend class ActorSetup;

  struct Told {
    uint32_t target_id = 0;
    uint16_t level = 0;
    int64_t cur_hp = 0;
    int32_t map_id = 0;
    uint8_t fight_idle_state = 0;
    uint32_t delegateEid = 0;
  };
  struct WatchedCasts {
    bool isOn = false;
    int32_t skillId = 0;  // 0 is every one
  };

  void TakeManagers();
  void TakeMoveMode();
  void EndStay();
  void ClearData();
  void JoinCrowd();

  // Unless it has one, or will, or the last attempt has failed.
  void LoadMissingActor();
  void OnActorArrived(int32_t arrivedID, Ref<ACTActor> model);
  void TakeActor(ACTActor& model);
  void RefreshActorCollidable();
  void WearFabao(EntityCreature& fabao);
  void LetFabaoGo();
  void StopListening();
  void OnControllerLoaded();
  void OnFootEvent(int32_t event);
  void OnEvent(std::string event);
  void HearAnimations();

  void AddBuffOnEnterWorld(const std::string& buffs);

  void HideDeadPet();
  void OnGroundChange(bool isOnGround);
  void CastGlideLandingSkill();

  Told told;  // by the servers
  bool isAttacking = false;
  int32_t monster = 0;
  std::map<int32_t, float> battleAttributes;
  WatchedCasts watchedCasts;

  ActorWish actorWish;
  int32_t unknownActorID = 0;  // of the last model that nobody could give it
  Ref<ActorDeathController> deathController;

  bool visible = true, show = true;  // its states allow both
  bool isActorVisible = true;        // the settings allow it
  bool isHiddenPlayer = false, isHiddenMonster = false;
  std::shared_ptr<const void> crowd;  // which counts whoever holds it
  bool isCollidable = true;
  float initModelScale = 1;
  std::vector<float> scaleMlps;
  bool hearsTouches = false;

  bool isLiving = true;
  float clearTargetTime = 0;  // real time
};
