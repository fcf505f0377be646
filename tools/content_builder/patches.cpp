/*
 * Turns changed files that lie in one folder per version into a chain of zips, with an XML list
 * that tells the client about them. The files are first grouped by folder and put in order of
 * version. Then each group is checked against the version reached so far, zipped and listed, and
 * its own version becomes the start of the next.
 */
#include "tools/content_builder/patches.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <vector>

#include "foundation/crypto/key_utils.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/text/packing.h"
#include "foundation/text/version_code_info.h"
#include "platform/core/error.h"
#include "platform/data/xml.h"
#include "platform/data/zip_writer.h"

namespace builder {
namespace {
using platform::Error, platform::XmlElement;

struct Patch {
  std::string version;
  FileSet files;
};

std::vector<Patch> InOrder(const FileSet& changed) {
  std::map<std::string, FileSet> byVersion;
  for (const auto& [path, bytes] : changed) {
    const size_t slash = path.find('/');
    if (slash == path.npos) throw Error("{} lies in no version's folder", path);
    byVersion[path.substr(0, slash)].emplace(path.substr(slash + 1), bytes);
  }
  std::vector<Patch> patches;
  for (auto& [version, files] : byVersion) patches.push_back({version, std::move(files)});
  std::ranges::sort(patches, [](const Patch& patch, const Patch& other) {
    return VersionCodeInfo(patch.version).Compare(VersionCodeInfo(other.version)) < 0;
  });
  return patches;
}

// The client compares only the parts that both versions have.
void CheckFollows(const std::string& version, const std::string& before) {
  const VersionCodeInfo code(version);
  // A folder's name must come back unchanged from VersionCodeInfo, since it also becomes part of
  // the package's name.
  if (code.ToString() != version) throw Error("the patch {} is no version", version);
  if (code.Compare(VersionCodeInfo(before)) != 1)
    throw Error("the patch {} does not follow {}", version, before);
}
}  // namespace

std::string ZippedWithPassword(const FileSet& files) {
  platform::ZipWriter zip(CommonUtils::PackArray(KeyUtils::GetResNumber()));
  for (const auto& [name, bytes] : files) zip.Add(name, bytes);
  return zip.Finish();
}

std::vector<std::string> ListVersions(const FileSet& files) {
  std::vector<std::string> versions;
  for (Patch& patch : InOrder(files)) versions.push_back(std::move(patch.version));
  return versions;
}

Patches BuildPatches(const FileSet& changed, std::string_view installed, std::string_view suffix) {
  Patches built{.version = std::string(installed)};
  XmlElement list{"packages"};
  for (const auto& [version, files] : InOrder(changed)) {
    CheckFollows(version, built.version);
    const std::string name = fmt::format("package{}-{}{}", built.version, version, suffix);
    // The digest, the size and the stored package must all come from this one zip, as zipping
    // again gives other bytes.
    const std::string zip = ZippedWithPassword(files);
    XmlElement row{"package", MD5Utils::CreateMD5(zip)};
    row.attributes = {{"n", name}, {"s", std::to_string(zip.size())}, {"c", std::to_string(files.size())}};
    list.children.push_back(std::move(row));
    built.packages.emplace(name, zip);
    built.version = version;
  }
  built.list = list.ToString();
  return built;
}
}  // namespace builder
