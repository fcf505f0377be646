/*
 * Keeps two readings of the server's clock, each a stamp with the real time at which it was set,
 * and lets them run on by the real time passed since. A stamp of 0 stands for no reading, and the
 * answer is then 0.
 */
#include "foundation/time/global.h"

#include "platform/core/clock.h"
#include "platform/core/singleton.h"

using platform::Clock;

Global& Global::Instance() { return platform::Singleton<Global>(); }

void Global::SetServerTimeStamp(uint64_t stamp) {
  Global& global = Instance();
  global.latest = {stamp, Clock::RealTime()};
  // A sync made while isFirstSync holds sets no anchor. Once set, the anchor ignores later syncs
  // until RefreshLocalTimeStamp clears it.
  if (global.anchor.stamp == 0 && !global.isFirstSync) global.anchor = global.latest;
  global.isFirstSync = false;
}

uint64_t Global::serverTimeStamp() { return Instance().latest.Now(); }

uint32_t Global::serverTimeStampSecond() { return static_cast<uint32_t>(serverTimeStamp() / 1000); }

uint64_t Global::localTimeStamp() { return Instance().anchor.Now(); }

void Global::RefreshLocalTimeStamp() { Instance().anchor = {}; }

double Global::GetRealTime() { return Clock::RealTime(); }

uint64_t Global::Reading::Now() const {
  if (stamp == 0) return 0;
  return stamp + Clock::WholeMs(Clock::RealTime() - realTime);
}
