#pragma once

#include "foundation/log/logger.h"

// The log of start-up, in "driver_yyyyMMdd.txt". It needs neither text table nor configuration, so all that
// runs before those stand logs here. It has `Info`, `Warning`, `Error`, `Except` and `Release`, and no gates.
class DriverLogger : public foundation::LogOperations<DriverLogger> {
 public:
  // Returns when all lines so far are written and echoed. It makes no logger.
  static void WriteWaiting();
  // The file of this run.
  static const std::string& LogFilePath() { return Instance().writer.LogFilePath(); }

 private:
  friend LogOperations;
  static foundation::Logger& Instance();
};
