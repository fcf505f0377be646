#pragma once

#include <cstdint>
#include <string>

#include "act/equip/avatar_model_data.h"
#include "combat/managers/pooled_manager.h"

// Keeps the look of a creature, and dresses its model in it.
//
// Most creatures look as their attribute `facade` says, which is the server's. The scripts dress the player,
// his copy in previews and characters that are being created. Their wishes count once there is a model, and
// the server hears of the player's look when it has stayed the same for a while.
class EquipManager final : public PooledManager {
 public:
  void SetOwner(EntityCreature& creature) override;
  void Release() override;

  // The creature has got a model.
  void OnActorLoaded();

  // A wish of the scripts. An empty place shows the default of the creature's class, if there is one. Hair
  // and second weapons are passed over.
  void SetCurEquip(ACTEquipmentType kind, const AvatarEquipInfo& wish);
  void ResetDefaultEquip(ACTEquipmentType kind) { SetCurEquip(kind, {}); }
  // The same, in the place where such a piece belongs. A piece without a record is passed over.
  void AddEquip(const AvatarEquipInfo& wish);

  // Puts on the whole look again.
  void ReloadEquip();

  // The player has hidden a piece, or shows it again: the server hears of that.
  void HideDataSynInfoToServer();
  // Gives the player's copy his present look, but for the guard.
  static void SyncShowPlayerFacade();

 private:
  void OnFacadeChange();
  bool TakeFacade();
  void RefreshEquip(bool isModelNew = false);
  bool TakeWishes();

  void CheckSynInfoToServer();
  void SynInfoToServer();
  std::string GetEquipInfoStr(bool isForCopy = false) const;

  bool IsNpc() const;
  bool IsDressedByScripts() const;
  bool IsTransformed() const;

  std::string curEquipInfo;       // the last `facade` that counted
  AvatarModelData wished, shown;  // by the scripts, and on the model
  bool isUntold = false;          // the server may not know yet what the player shows
  uint32_t synTimerID = 0;
};
