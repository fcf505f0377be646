#pragma once

#include <functional>
#include <memory>

#include "loader/package/pkg_file_utils.h"
#include "platform/core/routine.h"

namespace loader {
// The unpacking of an update on the pool, which can be ended before what it writes to is deleted. Main thread
// only.
//   const auto unpack = [=](const auto& progress) { FileAccessManager::DecompressFile(zip, progress); };
//   co_await unpacking.Run(unpack);
class Unpacking {
 public:
  Unpacking();

  // It hands `progress` on to the routine that unpacks, and owns all that it captures.
  using Work = std::function<void(const PkgFileUtils::Progress& progress)>;

  // Raises what `work` raises.
  platform::Routine<> Run(Work work);
  // Returns once the entry in hand is written. No other follows, and no later `Run` does anything.
  void Stop();

 private:
  struct State;
  const std::shared_ptr<State> state;
};
}  // namespace loader
