#pragma once

#include <cstdint>
#include <memory>

class BufferSubject;
class SkillAction;
class SkillActionServer;
class SkillSubject;
class SkillSubjectServer;
struct BufferData;
struct SkillActionData;
struct SkillData;
struct ThrowObjectData;
struct TrapData;
enum class SkillSlot : int32_t;

// Reads each record of a fight once, and keeps the objects of fights for the next one.
class CombatLogicObjectPool {
 public:
  // Raises for a malformed cell. An id that the table lacks gives a record without anything.
  static std::shared_ptr<SkillData> GetSkillData(int32_t skillID);
  // Null for a malformed cell, which is logged.
  static std::shared_ptr<SkillActionData> GetSkillActionData(int32_t actionID);
  // Both are null for an id that the table lacks, and for a malformed cell, which is logged.
  static std::shared_ptr<ThrowObjectData> GetThrowObjectData(int32_t throwObjectID);
  static std::shared_ptr<TrapData> GetTrapObjectData(int32_t trapID);
  // Raises for an id that the table lacks, and for a malformed cell.
  static std::shared_ptr<BufferData> GetBufferData(int32_t bufferID);

  // Null for an unknown skill.
  static std::unique_ptr<SkillSubject> CreateSkillSubject(int32_t skillID, SkillSlot slot);
  static std::unique_ptr<SkillSubjectServer> CreateSkillSubjectServer(int32_t skillID, SkillSlot slot);

  // Null for an id that the table lacks, and for a malformed cell.
  static std::unique_ptr<SkillAction> CreateSkillAction(int32_t actionID);
  static std::unique_ptr<SkillActionServer> CreateSkillActionServer(int32_t actionID);

  static std::unique_ptr<BufferSubject> CreateBufferSubject(int32_t bufferID);

  // For any of these.
  template <class T> static void Release(std::unique_ptr<T> object);
  static constexpr auto ReleaseSkillSubject = &Release<SkillSubject>;
  static constexpr auto ReleaseSkillSubjectServer = &Release<SkillSubjectServer>;
  static constexpr auto ReleaseSkillAction = &Release<SkillAction>;
  static constexpr auto ReleaseSkillActionServer = &Release<SkillActionServer>;
  static constexpr auto ReleaseBufferSubject = &Release<BufferSubject>;

  // From now on all records are read anew.
  static void ClearAllData();
};
