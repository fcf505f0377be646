#include "foundation/log/driver_logger.h"

#include "platform/core/singleton.h"

namespace {
struct DriverLog {
  foundation::Logger logger{LogWriter::Options::OfDriver()};
};
}  // namespace

void DriverLogger::WriteWaiting() {
  if (const DriverLog* log = platform::SingletonIfMade<DriverLog>()) log->logger.writer.WriteWaiting();
}

foundation::Logger& DriverLogger::Instance() { return platform::Singleton<DriverLog>().logger; }
