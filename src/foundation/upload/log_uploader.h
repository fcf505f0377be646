#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/device.h"
#include "platform/scene/component.h"

// Reports errors to the operator. Main thread only.
class LogUploader {
 public:
  static LogUploader& GetInstance();
  // Unix time, in seconds.
  static uint64_t GetTimestamp();

  // Nothing is sent while it is switched off or lacks its address or its driver, and no report that holds a
  // text of the white list. The sending itself is not built yet, and says so.
  void UploadBug(std::string_view message) const;

  std::string UploadLogUrl;
  bool NeedUploadLog = true;
  std::vector<std::string> WhiteList;
  uint32_t UploadLogTimeGap = 1000;                   // milliseconds between two reports
  int32_t ErrorCounter = 0;                           // uploads that have failed
  platform::Ref<platform::Component> DriverInstance;  // runs the routines

  // What a report tells of its sender.
  std::string BundleName = platform::Device::Instance().applicationId;
  std::string ServerId = "0";
  std::string Account;
  std::string AvatarName;
  std::string SceneId;
  std::string Paras;
};
