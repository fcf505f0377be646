#pragma once

#include "platform/files/file_error.h"

namespace platform {
// Every single change of the disk passes here first, whatever its thread. Only tests put a keeper in.
class FileGate {
 public:
  class Keeper {
   public:
    // Raises a `FileError` to keep the change from being made. Hears of one change at a time.
    virtual void Admit(const FileOperation& change) = 0;

   protected:
    ~Keeper() = default;
  };

  // Like the disk itself, the keeper is no part of the world: it stays through shut-down and restart, until
  // null is set. After that no thread is inside it.
  static void SetKeeper(Keeper* keeper);

  static void Pass(const FileOperation& change);
};
}  // namespace platform
