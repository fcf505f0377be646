#pragma once

#include "foundation/log/log_text.h"
#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

// Writes the lines of the action system.
class IACTLogger {
 public:
  using LogText = foundation::LogText;

  virtual ~IACTLogger() = default;
  virtual void Info(const LogText& message) = 0;
  virtual void Error(const LogText& message) = 0;
  virtual void Warning(const LogText& message) = 0;
};

// The log of the action system. The lines go to the logger of `ACTSystemDriver` or, without a driver, to the
// engine's log.
struct ACTLogger {
  using LogText = foundation::LogText;

  static ACTLogger& Instance() { return platform::Singleton<ACTLogger>(); }

  static void Info(const LogText& message);
  static void Error(const LogText& message);
  static void Warning(const LogText& message);

  bool EquipLogFlag = false;  // missing bones and meshes are logged
};

// Writes to the engine's log, but only in the editor. Previews use this logger.
class ACTSimpleLogger final : public IACTLogger {
 public:
  void Info(const LogText& message) override;
  void Error(const LogText& message) override;
  void Warning(const LogText& message) override;

  bool isDebugMode = false;  // writes outside the editor, too

 private:
  void Write(platform::LogKind kind, const LogText& message) const;
};

// Writes to the game's log, with the name of the calling function.
class ACTRunTimeLogger final : public IACTLogger {
 public:
  void Info(const LogText& message) override;
  void Error(const LogText& message) override;
  void Warning(const LogText& message) override;
};
