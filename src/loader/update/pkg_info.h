#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/version_code_info.h"

// A row of the patch list: the zip that leads from one resource version to another.
struct PkgInfo {
  std::string httpUrl() const;
  std::string localSavePath() const;

  VersionCodeInfo lowVersion;
  VersionCodeInfo hightVersion;
  std::string md5;
  std::string fileName;
  std::string strHightVersion;
  int64_t fileSize;
  int64_t fileCount;
};

namespace loader {
// The rows that lie between the two versions, in the order of the list. One whose file name is none is left
// out, with an error line. Raises for what is no patch list.
std::vector<PkgInfo> ChoosePatches(std::string_view list, const VersionCodeInfo& from,
                                   const VersionCodeInfo& to);
}  // namespace loader
