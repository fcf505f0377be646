#pragma once

#include "foundation/log/log_text.h"
#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

// Who writes the lines of the action system. They tell who has logged them.
class IACTLogger {
 public:
  using LogText = foundation::LogText;

  virtual ~IACTLogger() = default;
  virtual void Info(const LogText& message) = 0;
  virtual void Error(const LogText& message) = 0;
  virtual void Warning(const LogText& message) = 0;
};

// The log of the action system. `ACTSystemDriver` has the logger behind it; without a driver it is the
// engine's log.
struct ACTLogger {
  using LogText = foundation::LogText;

  static ACTLogger& Instance() { return platform::Singleton<ACTLogger>(); }

  static void Info(const LogText& message);
  static void Error(const LogText& message);
  static void Warning(const LogText& message);

  bool EquipLogFlag = false;  // missing bones and meshes are logged
};

// Into the engine's log, for previews. Players hear nothing.
class ACTSimpleLogger final : public IACTLogger {
 public:
  void Info(const LogText& message) override;
  void Error(const LogText& message) override;
  void Warning(const LogText& message) override;

  bool isDebugMode = false;  // players hear it, too

 private:
  void Write(platform::LogKind kind, const LogText& message) const;
};

// Into the game's log.
class ACTRunTimeLogger final : public IACTLogger {
 public:
  void Info(const LogText& message) override;
  void Error(const LogText& message) override;
  void Warning(const LogText& message) override;
};
