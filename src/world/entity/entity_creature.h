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
#include "world/entity/crowd_member.h"
#include "world/entity/entity_lua_base.h"
#include "world/entity/model_scale.h"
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

// Whoever lives and fights in the world: players, monsters, people, pets, and also traps and thrown objects.
//
// A creature takes its managers when it enters the world. Its model comes later, once scripts have named one.
// In a pool it keeps its managers for the next life. Attributes may arrive before managers and model, and any
// call of a script may end the creature. What only scripts ask for is a row in `register_creature.cpp`, and
// not an operation here.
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

  static constexpr int32_t default_model_id = 2410;  // of monsters that are too many, and of people from afar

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
  void SetAttrsByLuaTable(std::string_view attributes) override;
  bool isComingBack = false;  // from its pool: its script doesn't know the attributes of this life yet

  // These are there from `OnEnterWorld` to the end of `OnLeaveWorld`.
  Ref<ConditionEventManager> conditionEventManager;
  Ref<MoveManager> moveManager;
  Ref<StateManager> stateManager;
  Ref<SkillManager> skillManager;
  Ref<BufferManager> bufferManager;
  Ref<EquipManager> equipManager;  // only of players and people
  // These come with their first use.
  Ref<TrapManager> trapManager;
  Ref<ThrowObjectManager> throwObjectManager;
  Ref<RideManager> rideManager;
  std::unique_ptr<SyncPosManager> syncPosManager;

  // ---- Its place ----

  // `SetPosition` leaves the model where it is: `moveManager` brings the two together.
  void SetRotation(platform::Quaternion newRotation) override;
  // Moves also the model, onto the ground there, and the spirit.
  void Teleport(Vector3 newPosition) override;
  // Moves also the model, which may then hang in the air.
  void TeleportClient(Vector3 newPosition);
  // The angles of the model, in units of 2 degrees.
  Vector3 face() const;
  void SetFace(Vector3 newFace);

  // ---- Attributes from which more follows ----

  // The entity that it fights; 0 is nobody.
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
  // The player who moves it in place of the server. If that is the user's own, his client tells the server
  // where it is.
  uint32_t delegateEid() const { return told.delegateEid; }
  void SetDelegateEid(uint32_t newDelegate);
  bool isClientControlServerEntity = false;

  bool inAttackState() const { return isAttacking; }
  void SetInAttackState(bool state);
  // A row of the table of monsters. A monster or dummy gets its type and its size from there.
  int32_t monsterId() const { return monster; }
  void SetMonsterId(int32_t newMonster);

  // Battle attributes go by the ids of `battle_attri_config`. One that the creature lacks is 0.
  float GetBattleAttribute(int32_t attribute) const;
  const std::map<int32_t, float>& GetBattleAttributes() const { return battleAttributes; }
  void SetBattleAttribute(int32_t attribute, float value);
  // Sets also the hit points, as far as they are among the attributes.
  void SetBattleAttributes(const std::vector<int32_t>& keys, const std::vector<float>& values);
  void ResetHPMPAndRage();
  virtual float GetAttribute(int32_t /*attribute*/) const { return 0; }  // the servers tell none

  // The entities whose hit points are shown to it, and until when, in seconds of real time. That of its
  // target has no end, which is -1. The list has the same entities in the order of their coming.
  std::unordered_map<uint32_t, double> showEntityDict;
  platform::LiveList<uint32_t> showEntityList;

  // ---- Its model ----

  Ref<ACTActor> actor;                 // null until it has come
  int32_t actorID = 0;                 // of the model that it shall have; 0 is none
  Ref<ACTActor> controlActor() const;  // the model that moves: that of its mount, if it rides

  // The creature's own body, also while it rides. Mind that `ACTActor::GetTransform` gives a rider's mount.
  Transform* GetTransform() const override;

  void SetActor(int32_t newActorID);
  void CreateActor();
  bool IsDefaultModel() const { return actorID == default_model_id; }
  virtual void OnActorLoaded();
  // The model stays as a body, goes to its pool, or ends.
  void DestroyActor();
  // Somebody else has the model from now on.
  void ForgetActor();
  Ref<ActorDeathController> actorDeathController() const { return deathController; }

  // Loads the animations that fit its class and place.
  void ResetCityState();
  void SetCityState(bool isInCity);
  void RefreshCustomAnimatorControl();
  void SetActorMode(int32_t mode);   // 0 at ease, 1 in a fight, 2 in a safe area
  std::string customControllerPath;  // in place of those of its class
  bool inCity = true;

  CrowdMember crowd{*this};

  bool isCellAttached = false;             // the player has a place in the world
  bool isInit = false;                     // the buffs with which it came have begun
  void CheckCellAttachedAndActorLoaded();  // begins them, if it is time for that

  bool isDramaEntity = false;  // it plays in a cut scene, so its model doesn't wait for its turn
  uint32_t peri_eid = 0;       // its spirit, which ends with it
  bool initFabao = false;      // its treasure hangs on its model

  // ---- Its fights ----

  // Gives the seconds that the common cooldown takes, 0 if nothing was cast, and -1 after a failure.
  float PlaySkillByPos(SkillSlot slot);
  void BreakCurSkill();
  // Lets the scripts hear of each cast of that skill, or of any skill for 0.
  void TriggerPlaySkillEvent(bool isOn, int32_t skillId) { watchedCasts = {isOn, skillId}; }
  bool IsTriggerPlaySkillEvent(int32_t skillId) const;

  bool CanSearch() const;      // be found as a target
  bool CanActiveMove() const;  // walk by itself
  bool CanMove() const;
  bool CanTurn() const;
  bool CanAttack() const;
  bool InState(int32_t state) const;

  // Adds a buff of the client's own. False if the creature refuses it. `BufferManager` tells of the duration.
  bool AddBuffer(int32_t bufferId, float duration);

  // Mounts that model; 0 dismounts. A scale of -1 is the mount's own size.
  void SetRide(int32_t modelId, float modelScale);
  bool IsRiding() const;       // true also before its mount has come
  bool IsRidingValid() const;  // true once it has

  uint8_t realCamp() const;
  bool NeedHitFly() const;  // a blow can throw it
  bool CanExitMap() const;  // it hasn't fought for a while
  void OnHit() {}
  void OnChangeHp(uint32_t casterId, int64_t oldHp, int64_t newHp, int32_t attackType);
  void OnEnterDistance();  // when the player comes near

  double hitOrBeHitTime = 0;  // in seconds of real time
  int32_t superArmorLevel = 0;
  bool isTeleportSing = false;  // it charges a teleport
  VisualFXPriority visualFXPriority = VisualFXPriority::L;
  static constexpr int32_t qualitySettingValue = 0;  // added to the quality of its effects

  // Called as its states begin and end.
  void OnDeath();
  void OnRelive();
  void OnEnterGhost();
  void OnLeaveGhost() {}
  virtual void OnEnterTransform() {}
  virtual void OnLeaveTransform() {}
  bool isAlive() const { return isLiving; }
  // Does nothing if a model is there or on its way, or if there is none of that id.
  void LoadMissingActor();
  bool clearTarget() const;  // true once it has been dead for so long that nobody keeps it as his target
  platform::Event<> OnDeathEvent;

  // ---- How it is shown ----

  // What its states allow. `show` alone hides nothing: a change of it only applies `visible` anew.
  void SetVisible(bool isVisible);
  void SetShow(bool isShown);
  bool CanDisplay() const { return visible; }
  // What the player's settings allow.
  bool actorVisible() const { return isActorVisible; }
  void SetActorVisible(bool isVisible);
  void RefreshActorVisible();

  bool collidable() const { return isCollidable; }
  void SetCollidable(bool newCollidable);

  void RefreshActorFxShow(bool isShown);

  ModelScale scale{*this};

  // Without a model these are 0 and false.
  float GetGroundHigh() const;  // of the ground below it
  bool IsMoving() const;
  bool IsOnAir() const;

  // From now on real shadows fall around this creature, and nowhere else.
  void BecomeShadowTarget(float size, bool ignoreDefaultLayer);
  CreaturePreviews previews{*this};
  // From now on the user can touch its model, and so choose it.
  void SetSelectTrigger();
  void OnTouchEntity(uint32_t touched);  // an entity's id, which all creatures hear
  NpcIcon npcIcon{*this};
  // The music comes from an object, which this hangs below `target`. Null stands for the creature's model.
  void SetBMGSlot(Ref<Transform> target);
  Ref<Transform> bgmSlot;  // that object

 protected:
  virtual bool CheckVisibleChanged(bool newVisible, bool newShow) const;
  bool IsShown() const { return show; }
  virtual void OnLanded() {}
  // Lets the user hear sounds from where its model is.
  void ListenHere();

  // The two steps of `OnLeaveWorld`. In between the managers are still there, but do nothing any more.
  void Leave();
  void ForgetManagers();

 private:
  friend class ActorSetup;

  // What the servers tell, and more follows from.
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

  void ChooseActor(int32_t ownActorID);
  void OnActorArrived(int32_t arrivedID, Ref<ACTActor> model);
  void TakeActor(ACTActor& model);
  void RefreshActorCollidable();
  void WearFabao(EntityCreature& fabao);
  void LetFabaoGo();
  static void StopListening(ACTActor& model);
  void OnControllerLoaded();
  void OnFootEvent(int32_t event);
  void OnEvent(std::string event);
  void HearAnimations();

  void AddBuffOnEnterWorld(const std::string& buffs);

  void HideDeadPet();
  void OnGroundChange(bool isOnGround);
  void OnAirChange(bool isOnAir);
  void CastGlideLandingSkill();

  Told told;
  bool isAttacking = false;
  int32_t monster = 0;
  std::map<int32_t, float> battleAttributes;
  WatchedCasts watchedCasts;

  ActorWish actorWish;
  int32_t replacedActorID = 0;  // of its own model, while it is one too many
  int32_t unknownActorID = 0;   // of the last model that couldn't be had
  Ref<ActorDeathController> deathController;

  bool visible = true, show = true;  // by its states
  bool isActorVisible = true;        // by the player's settings
  bool isCollidable = true;
  bool hearsTouches = false;

  bool isLiving = true;
  double clearTargetTime = 0;  // in seconds of real time
};
