#pragma once

#include <set>
#include <string>
#include <string_view>

#include "platform/core/singleton.h"

// Where bundles come from: the folder of copies, that of unpacked resource packs, a remote address, and the
// read-only folder, in this order. On the disk and in addresses their names are in small letters.
class BundleSource {
 public:
  struct Location {
    std::string url;  // or a path, unless it takes a request
    bool takesRequest;
    bool isScrambled = false;
  };

  static BundleSource& Instance() { return platform::Singleton<BundleSource>(); }

  // Notes the copies that are there.
  void InitExternalExistsFilesDict();

  // Raises for a path that is no plain file name. A copy that has come since is noted.
  Location GetAssetUrl(std::string_view physicalPath);

  // Whether the folder of copies has the bundle.
  bool IsStored(std::string_view physicalPath) const;
  // Keeps a copy of a download, if that is allowed. A failure costs a line.
  void SaveToExternal(std::string_view physicalPath, std::string_view bytes);

  // An empty address changes nothing.
  void SetRemoteURL(std::string_view address);

  std::set<std::string> StreamingAssetsFilesInfo;  // what the read-only folder has
  bool canSaveToExternal = false;

 private:
  std::string remoteUrl;  // with a '/' at its end
  std::set<std::string, std::less<>> externalExistsFiles;
};
