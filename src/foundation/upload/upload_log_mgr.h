#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/ordered_map.h"

// The operations log: tells the operator of start-up and game events. Main thread only.
class UploadLogMgr {
 public:
  using Fields = platform::OrderedMap<std::string, std::string>;

  static UploadLogMgr& GetInstance();
  UploadLogMgr();

  // Sends one event, given as key, value, key, value. A value of the head gives way to one of the same key.
  // Nothing is sent while the cfg names no address.
  void UploadLog(const std::vector<std::string>& data) const;

  // What each event tells of its sender, made anew by this call. Events carry it as it was last made.
  const Fields& logHead();
  void InitLogHead();

  // Fills the server into the cfg's address.
  void UpdateUrl(std::string_view server);
  std::string ContentHead = "0|";  // between the address and the event

 private:
  std::string urlPath;
  Fields head;
};
