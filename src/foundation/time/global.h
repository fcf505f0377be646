#pragma once

#include <cstdint>

// The client's copy of the server's clock, and the two time zones. Stamps count milliseconds since 1970 and
// run on with real time. Main thread only.
class Global {
 public:
  static Global& Instance();

  // For each time that the server sends.
  static void SetServerTimeStamp(uint64_t stamp);

  // Runs on from the latest server time. 0 before the first.
  static uint64_t serverTimeStamp();
  static uint32_t serverTimeStampSecond();

  // Runs on from one server time, its anchor, and so never jumps. 0 without an anchor. The very first server
  // time is not taken for one; the second is.
  static uint64_t localTimeStamp();
  // Drops the anchor. The next server time is the new one.
  static void RefreshLocalTimeStamp();

  // Seconds since the start.
  static double GetRealTime();

  int32_t currentSecond = 0;  // of the server's day
  float Scale = 0;
  int32_t localTimeZone = 8;    // hours that the device is ahead of UTC
  int32_t serverTimeZone = -8;  // hours that UTC is ahead of the server

 private:
  struct Reading {
    uint64_t Now() const;

    uint64_t stamp = 0;   // 0: none
    double realTime = 0;  // when it came
  };

  Reading latest;
  Reading anchor;
  bool isFirstSync = true;
};
