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
  bool conditionCreate = true;     // it may create others, as `BufferCreateData` tells
  bool canReplaceByServer = true;  // the server may put its own of that kind in its place
};

// The buffs that a creature has, one of each kind. Their effects may do anything, also add and remove buffs
// and take the creature out of the world.
class BufferManager final : public PooledManager {
 public:
  // Durations with a meaning. Above 0 a buff lasts so many milliseconds.
  static constexpr float TableTime = 0, WithoutEnd = -1, Remove = -2;

  BufferManager();
  ~BufferManager() override;

  void SetOwner(EntityCreature& creature) override;
  // All buffs go, without their end effects.
  void Release() override;

  // False if the buff is refused: by another one, or because its row is missing or malformed, which is
  // logged.
  bool AddBuffer(int32_t bufferID, float duration, const BufferSource& source);
  void RemoveBuffer(int32_t bufferID);

  // While the first two run, all new buffs are refused.
  void ClearBufferSubjects();
  void ClearAllClientBuffers();
  void ClearAllServerBuffer();  // but for that of the angel's shape
  void RemoveBuffsOnDeath();    // those of the client that say so
  // Puts the buffs that the server knows in the place of all others.
  void ResetServerBuffList(const PbBuffList& buffList);

  // What one sees of the buffs comes and goes with the creature's model. What is there already goes on, so
  // `PlayBuffFX` also brings back what somebody else has ended.
  void PlayBuffFX();
  void StopBuffFX();
  void PlaySpecialFX();  // the creature was hit

  bool ContainsBuffer(int32_t bufferID) const { return Find(bufferID); }
  bool IsClientBuff(int32_t bufferID) const;
  // The oldest comes first.
  std::vector<int32_t> GetCurBufferIDList() const;
  // In seconds. 0 for a buff that the creature lacks, and 0 or less for one without an end.
  float GetBufferRemainTime(int32_t bufferID) const;

 private:
  void Update() override;
  bool Add(const BufferData& data, float duration, const BufferSource& source);
  bool CanAddBuffer(const BufferData& data);
  void CheckReplaceBuffer(const BufferData& data);
  bool CreateBuffersByCondition(const BufferData& data, float duration);
  bool TryRemoveOldBuffer(int32_t bufferID, bool isClient);

  BufferSubject* Find(int32_t bufferID) const;
  // Calls `visit` with each buff that is still there when its turn comes, the newest first. Ends and gives
  // false once `visit` does, and when the creature has gone.
  template <class Visit> bool Walk(const Visit& visit);
  template <class Filter> void RemoveAll(const Filter& filter);
  template <class Filter> void Clear(const Filter& filter);
  void ForShown(void (BufferSubject::*show)());
  void TellOfChange(int32_t bufferID) const;

  std::vector<std::unique_ptr<BufferSubject>> subjects;  // the newest last
  std::vector<int32_t> due;                              // which have something to do in this frame
  bool isClearing = false;
};
