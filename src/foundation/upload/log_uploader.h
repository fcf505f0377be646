#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/device.h"
#include "platform/net/web_request.h"
#include "platform/scene/component.h"

// Posts errors to the operator, each as a signed form. Main thread only, but for the white list.
class LogUploader {
 public:
  static LogUploader& GetInstance();
  // Unix time, in seconds.
  static uint64_t GetTimestamp();

  // Sends the message at the end of the frame, unless it is on the white list. Nothing is sent while
  // `NeedUploadLog` is off, or while `UploadLogUrl` or `DriverInstance` is missing.
  void UploadBug(std::string_view message);

  // A message that holds one of these texts is on the white list. Every message holds the empty text.
  void SetWhiteList(std::vector<std::string> texts);
  bool IsOnWhiteList(std::string_view message) const;

  std::string UploadLogUrl = BuiltInUrl();
  bool NeedUploadLog = true;  // goes off after `MostFailures`
  static constexpr int32_t MostFailures = 5;
  uint32_t UploadLogTimeGap = 1000;                   // milliseconds between two lines of the game's log
  int32_t ErrorCounter = 0;                           // uploads that have failed
  platform::Ref<platform::Component> DriverInstance;  // runs the routines

  // What a report tells of its sender.
  std::string BundleName = platform::Device::Instance().applicationId;
  std::string ServerId = "0";
  std::string Account;
  std::string AvatarName;
  std::string SceneId;
  std::string Paras;

 private:
  // Empty while the secrets name no host.
  static std::string BuiltInUrl();

  platform::Routine<> DoUploadBug(std::string report);
  platform::WebRequest::Form MakeForm(const std::string& report) const;

  mutable std::mutex mutex;
  std::vector<std::string> whiteList;
};
