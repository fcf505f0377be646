#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "config/reload/hot_list.h"
#include "platform/core/delegate.h"
#include "platform/core/event.h"
#include "platform/core/routine_scheduler.h"

// Changes config tables from XML while the client runs: whole tables from a local folder, or rows by a hot
// update from the server. Main thread only.
class ReloadXmlManager {
 public:
  static ReloadXmlManager& GetInstance();

  // Rebuilds each table whose file lies in the local folder, which only editors have. If there is any,
  // `Reloaded` follows.
  void ReloadFromLocal();
  void OnReloadFromLocal() { Reloaded.Raise(); }

  // Fetches the server's list, and the files that are new or changed in it. It keeps them in the hot folder
  // and patches them over their tables, for this run. A file that did not arrive or is no table is fetched
  // again next time. `Reloaded` follows if the last list that arrived names any file.
  void CheckHotUpdate();
  // Likewise, but it keeps no file, remembers no patch and tells nobody.
  void CheckHotUpdateForWeb();
  // While this is true, the two checks do nothing. They log their failures and never raise.
  bool IsHotUpdating() const { return isStarting || !update.IsDone(); }

  // `onDone` runs even if no list has come; without a URL, it runs inside the call.
  void DownloadHotUpdateInfoFromRemote(platform::Action<> onDone);
  // Deletes the files that the last list lacks, or has in another version. Before a list has arrived, it
  // deletes none.
  void DeleteOldFiles();
  // Makes the missing folders. After a failure the old file is unchanged.
  static void SaveBytes(std::string_view path, std::string_view bytes);

  // Rows may have changed: whoever keeps something made from them drops it.
  platform::Event<> Reloaded;

 private:
  struct RemoteList {
    std::string bytes;
    config::HotInfo files;  // without the names that are refused
  };

  void Start(platform::Routine<> steps);
  platform::Routine<> HotUpdate();
  platform::Routine<> HotUpdateForWeb();

  void LoadCurHotInfo();
  platform::Routine<bool> DownloadList();
  platform::Routine<> DownloadListThen(platform::Action<> onDone);
  config::HotInfo NewFiles() const;
  void ReloadDataFromDownload(const config::HotInfo& files);
  void TellListeners();
  void SaveUpdateFilesSetting(std::string_view listBytes) const;
  void DeleteUnapplied(const config::HotInfo& files) const;

  config::HotInfo curHotInfo;        // the files that count as applied
  std::optional<RemoteList> remote;  // the last that arrived
  platform::RoutineHandle update;
  bool isStarting = false;  // the first step of an update runs before there is a handle
};
