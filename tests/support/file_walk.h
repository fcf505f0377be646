#pragma once

#include <functional>
#include <string>
#include <vector>

#include "support/file_probe.h"
#include "support/world_test.h"

namespace test {
// Lets each file operation of `act` go wrong in turn, and those of the shut-down after it, until a run gets
// through undisturbed. A failure names the fault and the operation.
//   FileWalk{.prepare = SaveOld, .act = SaveNew, .check = ExpectOldOrNew}.Run(*this);
struct FileWalk {
  void Run(WorldTest& world) const;

  // Runs before `act`, in a new world with an empty data folder.
  std::function<void()> prepare = [] {};
  // Once the fault has struck, `act` may raise and log what it likes.
  std::function<void()> act;
  // Runs after a restart on what `act` left, with a sound disk. Also after the undisturbed run.
  std::function<void()> check;

  std::vector<FileFault> faults = {FileFault::Stop, FileFault::DiskFull, FileFault::Locked};
  std::string exemptFolder = {};  // by default that of the logs, whose lines are written at no fixed time
};
}  // namespace test
