#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

class PlayerLockTargetManager;

// The hostile players around, up to three, for the scripts to show: those who have hit the player first. Each
// stays as long as the player could fight him.
class EnemyAvatars {
 public:
  explicit EnemyAvatars(const PlayerLockTargetManager& lock) : lock(lock) {}

  // Drops those who are no enemies any more, and looks for new ones.
  void CheckEnemyAvatar();
  // That enemy has hit the player.
  void RefreshEnemyAvatarAttackState(uint32_t eid);
  void ResetEnemyAvatarList();

 private:
  static constexpr size_t SlotCount = 3;
  static constexpr uint32_t Nobody = 0;

  struct EnemyAvatar {
    uint32_t eid = Nobody;
    bool attackState = false;
    bool operator==(const EnemyAvatar&) const = default;
  };

  bool LetGo();
  bool IsEnemyAvatarTarget(uint32_t eid) const;
  std::vector<uint32_t> FindNew();
  // Null for somebody who has no slot. `Nobody` gives an empty one.
  EnemyAvatar* GetSlotOf(uint32_t eid);
  void SortEnemyAvatar();
  EnemyAvatar GetRanked(size_t place) const;
  void Show(size_t slot, const EnemyAvatar& enemy);

  const PlayerLockTargetManager& lock;
  std::array<EnemyAvatar, SlotCount> found;  // each stays in his slot
  std::array<EnemyAvatar, SlotCount> shown;  // as the scripts know them
};
