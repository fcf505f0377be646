#include "support/file_probe.h"

#include <cerrno>
#include <utility>

namespace test {
void PrintTo(FileFault fault, std::ostream* out) {
  switch (fault) {
    case FileFault::DiskFull: *out << "DiskFull"; break;
    case FileFault::Locked: *out << "Locked"; break;
    case FileFault::DiskStaysFull: *out << "DiskStaysFull"; break;
    case FileFault::Stop: *out << "Stop"; break;
  }
}

FileProbe::FileProbe(std::string exemptFolder) : exemptFolder(std::move(exemptFolder)) {
  platform::FileGate::SetKeeper(this);
}

FileProbe::~FileProbe() { platform::FileGate::SetKeeper(nullptr); }

void FileProbe::Arm(FileFault newFault, size_t number) {
  const std::lock_guard lock(mutex);
  fault = newFault;
  victimIndex = operations.size() + number - 1;
}

std::vector<std::string> FileProbe::Operations() const {
  const std::lock_guard lock(mutex);
  return operations;
}

std::optional<std::string> FileProbe::Victim() const {
  const std::lock_guard lock(mutex);
  if (!fault || victimIndex >= operations.size()) return std::nullopt;
  return operations[victimIndex];
}

void FileProbe::Admit(const platform::FileOperation& change) {
  if (IsExempt(change.path) && (change.newPath.empty() || IsExempt(change.newPath))) return;

  const std::lock_guard lock(mutex);
  const size_t index = operations.size();
  operations.push_back(change.Text());
  if (fault == FileFault::DiskFull && index == victimIndex) throw platform::FileError(change, ENOSPC);
  if (fault == FileFault::DiskStaysFull && index >= victimIndex) throw platform::FileError(change, ENOSPC);
  if (fault == FileFault::Locked && index == victimIndex) throw platform::FileError(change, EBUSY);
  if (fault == FileFault::Stop && index >= victimIndex) throw platform::FileError(change, ECANCELED);
}

bool FileProbe::IsExempt(std::string_view path) const {
  return !exemptFolder.empty() && (path == exemptFolder || path.starts_with(exemptFolder + '/'));
}
}  // namespace test
