#pragma once

#include <string_view>

// Hears the complaints of one decode after the other, each between its begin and its end.
class ILogHelper {
 public:
  virtual ~ILogHelper() = default;

  virtual void BeginSaveLog(std::string_view name) = 0;
  virtual void Log(std::string_view content) = 0;
  virtual void LogError(std::string_view content) = 0;
  virtual void EndSaveLog() = 0;
};
