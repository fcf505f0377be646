#pragma once

#include <atomic>
#include <forward_list>
#include <memory>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/data/ordered_map.h"

namespace foundation {
// What stands behind `a10001` and `DefaultLanguage`: texts by key from an XML file, of which one copy is
// built in and one is stored. It logs through `DriverLogger` alone. `Key` is `int32_t` or `std::string`.
template <class Key> class TextTable {
 public:
  using Entries = platform::OrderedMap<Key, std::string>;

  struct Options {
    std::string_view name;  // for log lines
    std::string builtIn;
    std::string path;
    bool logsFailedCallbacks;  // after a download; else the failure goes to the downloader
  };

  explicit TextTable(Options options) : options(std::move(options)) {}

  const std::string& GetPath() const { return options.path; }

  void LoadLocal();
  void SetData(std::string_view xml);
  void CheckUpdate(std::string_view url, std::string_view md5, platform::Action<> callback);

  // Any thread may ask. The text stays good to the end of the world, whatever is loaded later.
  const std::string& GetString(typename Entries::KeyView key) const {
    const std::string* text = present.load(std::memory_order_acquire)->Find(key);
    return text ? *text : nothing;
  }

 private:
  void Take(Entries entries);
  bool TakeStored();
  bool IsStoredOutdated() const;
  void EndDownload(bool isDone);
  void TakeDownload();
  std::string DownloadPath() const { return options.path + ".download"; }

  const Options options;
  const std::string nothing;
  std::forward_list<Entries> loaded{Entries()};  // the latest first; a run sees two or three
  std::atomic<const Entries*> present = &loaded.front();
  platform::Action<> initCallback;
  std::string announcedMd5;                         // of the last check
  std::unique_ptr<platform::Object> downloadOwner;  // made on the main thread, which first use may not be
};
}  // namespace foundation
