#include "loader/update/pkg_info.h"

#include "foundation/files/safe_path.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "loader/version/version_names.h"
#include "loader/version/versions.h"
#include "platform/core/error.h"
#include "platform/data/xml.h"

using namespace foundation;
using platform::Error, platform::XmlElement;

namespace {
constexpr std::string_view Prefix = "package";
constexpr int64_t DefaultFileCount = 100;

struct PatchNames : Names<PatchNames> {
  const std::string Suffix = Text(110030);
};

std::string AttributeOf(const XmlElement& row, std::string_view name) {
  const std::string* value = row.attributes.Find(name);
  return value ? *value : "";
}

PkgInfo ReadRow(const XmlElement& row) {
  const std::string fileName = AttributeOf(row, "n");
  const std::string versions =
      ReplaceAll(ReplaceAll(fileName, Prefix, ""), PatchNames::Instance().Suffix, "");
  const std::vector<std::string_view> parts = Split(versions, '-');
  if (parts.size() < 2) throw Error("the row {:?} of the patch list names no two versions", fileName);

  const int64_t count = TryParseNumber<int64_t>(AttributeOf(row, "c")).value_or(0);
  return {.lowVersion = VersionCodeInfo(parts[0]),
          .hightVersion = VersionCodeInfo(parts[1]),
          .md5 = row.text,
          .fileName = fileName,
          .strHightVersion = std::string(parts[1]),
          .fileSize = TryParseNumber<int64_t>(AttributeOf(row, "s")).value_or(0),
          .fileCount = count > 0 ? count : DefaultFileCount};
}

bool NamesFile(const PkgInfo& row) try {
  SafePath::JoinName({}, row.fileName);
  return true;
} catch (const Error& error) {
  LoggerHelper::Error("A patch is left out: {0}", error.what());
  return false;
}
}  // namespace

std::string PkgInfo::httpUrl() const { return SystemConfig::Instance().PackageUrl + fileName; }

std::string PkgInfo::localSavePath() const {
  const std::string folder =
      SystemConfig::Instance().RuntimeResourcePath + loader::VersionNames::Instance().PatchesFolder;
  return SafePath::JoinName(folder, fileName);
}

std::vector<PkgInfo> loader::ChoosePatches(std::string_view list, const VersionCodeInfo& from,
                                           const VersionCodeInfo& to) {
  std::vector<PkgInfo> chosen;
  for (const XmlElement& element : XmlElement::Parse(list).children) {
    PkgInfo row = ReadRow(element);
    if (!NamesFile(row) || IsGreater(from, row.lowVersion) || IsGreater(row.hightVersion, to)) continue;
    chosen.push_back(std::move(row));
  }
  return chosen;
}
