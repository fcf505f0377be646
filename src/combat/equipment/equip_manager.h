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
  // In the place of its kind. A piece without a record is passed over.
  void AddEquip(const AvatarEquipInfo& wish);

  // Puts on the whole look again.
  void ReloadEquip();

  // The player hides a piece, or shows it again. He sees it himself all the same.
  void HideDataSynInfoToServer();
  // His copy looks like him from now on, but for the guard.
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
  AvatarModelData wished, shown;  // the second is what the model wears
  bool isUntold = false;          // the server may not know yet what the player shows
  uint32_t synTimerID = 0;
};
