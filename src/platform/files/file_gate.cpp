#include "platform/files/file_gate.h"

#include <atomic>
#include <cassert>
#include <mutex>

namespace platform {
namespace {
// Not in a singleton: the destructors of older ones would write past it.
constinit std::mutex mutex;
constinit std::atomic<FileGate::Keeper*> presentKeeper = nullptr;
}  // namespace

void FileGate::SetKeeper(Keeper* keeper) {
  const std::lock_guard lock(mutex);
  assert(!(keeper && presentKeeper) && "the gate has a keeper already");
  presentKeeper = keeper;
}

void FileGate::Pass(const FileOperation& change) {
  if (!presentKeeper) return;
  const std::lock_guard lock(mutex);
  if (Keeper* keeper = presentKeeper) keeper->Admit(change);
}
}  // namespace platform
