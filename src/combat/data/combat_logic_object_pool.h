#pragma once

#include <cstdint>
#include <memory>

class BufferSubject;
struct BufferData;

// Reads each record of a fight once, and keeps the objects of fights for the next one.
class CombatLogicObjectPool {
 public:
  // Raises for a buff that its table lacks, or has with a malformed cell.
  static std::shared_ptr<BufferData> GetBufferData(int32_t bufferID);

  static std::unique_ptr<BufferSubject> CreateBufferSubject(int32_t bufferID);
  static void ReleaseBufferSubject(std::unique_ptr<BufferSubject> buffer);

  // All records are read anew.
  static void ClearAllData();
};
