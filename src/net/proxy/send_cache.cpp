#include "net/proxy/send_cache.h"

#include "foundation/log/logger_helper.h"
#include "platform/core/error.h"

namespace {
size_t PagesFor(size_t length) {
  return (length + SendCache::CACHE_PAGE_LEN - 1) / SendCache::CACHE_PAGE_LEN;
}

size_t PageAfter(size_t page, size_t count) { return (page + count) % SendCache::CACHE_PACKAGE_COUNT_MAX; }
}  // namespace

SendCache::SendCache() : ring(CACHE_BUFF_LEN, '\0') { lengths.reserve(CACHE_PACKAGE_COUNT_MAX); }

void SendCache::CacheSendData(std::string_view data) {
  ++cacheSendDataIndex;
  const size_t pages = PagesFor(data.size());
  while (!lengths.empty() && usedPages + pages > CACHE_PACKAGE_COUNT_MAX) ReleaseOldest();
  if (pages > CACHE_PACKAGE_COUNT_MAX)
    throw platform::Error("a message of {} bytes is too long to be sent again", data.size());

  const size_t start = PageAfter(firstPage, usedPages) * CACHE_PAGE_LEN;
  const std::string_view head = data.substr(0, CACHE_BUFF_LEN - start);
  head.copy(ring.data() + start, head.size());
  data.substr(head.size()).copy(ring.data(), data.size());
  usedPages += pages;
  lengths.push_back(data.size());
}

bool SendCache::HasIndex(uint32_t idx) const { return !lengths.empty() && idx >= OldestIndex(); }

void SendCache::ClearBefore(uint32_t idx) {
  while (!lengths.empty() && OldestIndex() < idx) ReleaseOldest();
}

void SendCache::ClearAllCache() {
  cacheSendDataIndex = 0;
  usedPages = 0;
  lengths.clear();
}

std::vector<std::string> SendCache::GetSendDataFrom() const {
  std::vector<std::string> messages;
  size_t page = firstPage;
  for (const size_t length : lengths) {
    std::string& message = messages.emplace_back(ring, page * CACHE_PAGE_LEN, length);
    message.append(ring, 0, length - message.size());
    page = PageAfter(page, PagesFor(length));
  }
  return messages;
}

void SendCache::Print() const {
  LoggerHelper::Info("_cacheSendDataIndex: {0} : {1} : {2} : {3}", cacheSendDataIndex,
                     CACHE_PACKAGE_COUNT_MAX - usedPages, lengths.size(),
                     lengths.empty() ? 0 : OldestIndex());
}

void SendCache::ReleaseOldest() {
  const size_t pages = PagesFor(lengths.front());
  firstPage = PageAfter(firstPage, pages);
  usedPages -= pages;
  lengths.erase(lengths.begin());
}
