#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/device.h"
#include "platform/core/routine_scheduler.h"

// Posts the logs of earlier days, for accounts that the cfg names. Main thread only.
class FullLogUploader {
 public:
  static FullLogUploader& GetInstance();

  // Sends what no run has sent yet, one file after the other, the latest day first. While that goes on,
  // another call only renews the settings.
  void CheckUpload();

  // What a log tells of its sender.
  std::string BundleName = platform::Device::Instance().applicationId;
  std::string ServerId = "0";
  std::string Account;

 private:
  struct Log {
    std::string name;
    std::string text;
  };

  bool ReadSettings();
  std::optional<Log> FindNextLog() const;

  platform::Routine<> DoUpload();
  platform::Routine<bool> DoUploadFile(std::string fileName, std::string content);
  platform::Routine<bool> PostFragment(std::string fileName, int number, std::string content);
  platform::Routine<bool> DoUploadLog(std::string fileName, std::string content);

  std::string uploadLogUrl;
  int32_t uploadCount = 100;  // the most files that one run starts
  int32_t startedCount = 0;
  bool needUploadLog = true;  // the fifth failed post ends it
  int32_t errorCounter = 0;
  std::vector<std::string> uploadedFiles;  // by any run
  platform::RoutineHandle upload;
};
