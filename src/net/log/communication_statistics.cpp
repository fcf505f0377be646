/*
 * Sums the sizes of messages by function name, in the maps of one shared object.
 */
#include "net/log/communication_statistics.h"

#include "platform/core/singleton.h"

CommunicationStatistics& CommunicationStatistics::Instance() {
  return platform::Singleton<CommunicationStatistics>();
}

void CommunicationStatistics::Add(Totals& totals, std::string_view funcName, std::string_view message) {
  // Makes sure that the entry exists, since the result of `Find` is dereferenced unchecked.
  totals.Add(funcName, 0);
  *totals.Find(funcName) += static_cast<int64_t>(message.size());
}
