#include "act/system/act_logger.h"

#include "act/system/act_system_driver.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"

using platform::EngineLog, platform::LogKind;

namespace {
void Log(void (IACTLogger::*operation)(const foundation::LogText&), LogKind kind,
         const foundation::LogText& message) {
  const platform::Ref<ACTSystemDriver> driver = ACTSystemDriver::GetInstance();
  if (!driver) return EngineLog::Write(kind, message.text);
  (driver->Logger.get()->*operation)(message);
}
}  // namespace

void ACTLogger::Info(const LogText& message) { Log(&IACTLogger::Info, LogKind::Info, message); }
void ACTLogger::Error(const LogText& message) { Log(&IACTLogger::Error, LogKind::Error, message); }
void ACTLogger::Warning(const LogText& message) { Log(&IACTLogger::Warning, LogKind::Warning, message); }

void ACTSimpleLogger::Info(const LogText& message) { Write(LogKind::Info, message); }
void ACTSimpleLogger::Error(const LogText& message) { Write(LogKind::Error, message); }
void ACTSimpleLogger::Warning(const LogText& message) { Write(LogKind::Warning, message); }

void ACTSimpleLogger::Write(LogKind kind, const LogText& message) const {
  if (EnginePropUtils::Instance().IsEditor || isDebugMode) EngineLog::Write(kind, message.text);
}

void ACTRunTimeLogger::Info(const LogText& message) { LoggerHelper::Info(message); }
void ACTRunTimeLogger::Error(const LogText& message) { LoggerHelper::Error(message); }
void ACTRunTimeLogger::Warning(const LogText& message) { LoggerHelper::Warning(message); }
