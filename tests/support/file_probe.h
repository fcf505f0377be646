#pragma once

#include <mutex>
#include <optional>
#include <ostream>
#include <string>
#include <vector>

#include "platform/files/file_gate.h"

namespace test {
enum class FileFault {
  DiskFull,       // this one operation fails
  Locked,         // likewise
  DiskStaysFull,  // this one and all later ones fail
  // As if the process had ended: this operation and all later ones change nothing. They raise, so that the
  // code that still runs never takes them for done.
  Stop,
};

// The fault's name as it is written above, for failures and the names of tests.
void PrintTo(FileFault fault, std::ostream* out);

// While a probe lives, through restarts too, it records each change of the disk on any thread, and can make
// one go wrong. There is one probe at a time.
class FileProbe final : platform::FileGate::Keeper {
 public:
  // Changes of and in `exemptFolder` are neither recorded nor disturbed.
  explicit FileProbe(std::string exemptFolder = {});
  ~FileProbe();

  // The next operation has the number 1.
  void Arm(FileFault fault, size_t number = 1);

  // All operations in order, those that were refused included: "write /data/a".
  std::vector<std::string> Operations() const;
  // The operation at which the fault struck, once it has.
  std::optional<std::string> Victim() const;

 private:
  void Admit(const platform::FileOperation& change) override;
  bool IsExempt(std::string_view path) const;

  const std::string exemptFolder;
  mutable std::mutex mutex;
  std::vector<std::string> operations;
  std::optional<FileFault> fault;
  size_t victimIndex = 0;
};
}  // namespace test
