#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "combat/managers/pooled_manager.h"

class BufferSubject;
struct BufferData;
struct PbBuffList;

// Where a buff comes from, and what may become of it.
struct BufferSource {
  bool isClient = false;           // the client's own, and not the server's
  bool conditionCreate = true;     // with others that are there it may make new ones
  bool canReplaceByServer = true;  // the server may put the same one in its place
};

// The buffs that a creature has, one of each kind. Their effects may do anything, also add and remove buffs
// and take the creature out of the world.
class BufferManager final : public PooledManager {
 public:
  // In milliseconds. Above 0 the buff lasts so long.
  static constexpr float TableTime = 0, WithoutEnd = -1, Remove = -2;

  BufferManager();
  ~BufferManager() override;

  void SetOwner(EntityCreature& creature) override;
  // All buffs go, without their end effects.
  void Release() override;

  // False if it is refused: by another buff, or because the tables don't have it as they should, which is
  // logged.
  bool AddBuffer(int32_t bufferID, float duration, const BufferSource& source);
  void RemoveBuffer(int32_t bufferID);

  // Meanwhile nobody gets a new one.
  void ClearBufferSubjects();
  void ClearAllClientBuffers();
  void ClearAllServerBuffer();  // but for that of the angel's shape
  void RemoveBuffsOnDeath();    // those of the client that say so
  // All that the server knows, in place of all that there are.
  void ResetServerBuffList(const PbBuffList& buffList);

  // What one sees of the buffs comes and goes with the creature's model.
  void OnActorLoaded();
  void OnActorBeDestroyed();
  void PlaySpecialFX();  // the creature was hit

  bool ContainsBuffer(int32_t bufferID) const { return Find(bufferID); }
  bool IsClientBuff(int32_t bufferID) const;
  // The first to come is the first in the list.
  std::vector<int32_t> GetCurBufferIDList() const;
  // In seconds. 0 for one that it lacks, and 0 or less for one without an end.
  float GetBufferRemainTime(int32_t bufferID) const;

 private:
  void Update() override;
  bool Add(const BufferData& data, float duration, const BufferSource& source);
  bool CanAddBuffer(const BufferData& data);
  void CheckReplaceBuffer(const BufferData& data);
  bool CreateBuffersByCondition(const BufferData& data, float duration);
  bool TryRemoveOldBuffer(int32_t bufferID, bool isClient);

  BufferSubject* Find(int32_t bufferID) const;
  // Calls `visit` with each that is still there when its turn comes, the newest first. It ends, and gives
  // false, when that does or when the creature has gone.
  template <class Visit> bool Walk(const Visit& visit);
  template <class Filter> void RemoveAll(const Filter& filter);
  template <class Filter> void Clear(const Filter& filter);
  void ForShown(void (BufferSubject::*show)());
  void TellOfChange(int32_t bufferID) const;

  std::vector<std::unique_ptr<BufferSubject>> subjects;  // the newest last
  std::vector<int32_t> due;                              // in this frame
  bool isClearing = false;
};
