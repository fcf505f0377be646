/*
 * Finishes the files that go out below "server": it packs folders into single files, and fills
 * marks in XML with the digests and sizes of other served files. Both change the set of files in
 * place. Folders must be packed before the marks are filled, since a mark can only name a file
 * that is already in the set.
 */
#include "tools/content_builder/served.h"

#include <map>
#include <string_view>

#include "foundation/crypto/md5_utils.h"
#include "platform/core/error.h"
#include "platform/data/zip_writer.h"

namespace builder {
namespace {
constexpr std::string_view Served = "server";

struct Mark {
  std::string_view opening;
  std::string (*valueOf)(const std::string& bytes);
};

constexpr Mark ServedMarks[] = {
    {"${md5 ", [](const std::string& bytes) { return MD5Utils::CreateMD5(bytes); }},
    {"${size ", [](const std::string& bytes) { return std::to_string(bytes.size()); }},
};

void Fill(const Mark& mark, const std::string& name, std::string& text, const FileSet& built) {
  // Searches from the start again after each replacement, until no mark is left. "${size /a.pkg}"
  // looks up "server/a.pkg", and becomes "12" if that has 12 bytes.
  for (size_t start; (start = text.find(mark.opening)) != text.npos;) {
    const size_t pathStart = start + mark.opening.size();
    const size_t end = text.find('}', pathStart);
    const std::string path = text.substr(pathStart, end - pathStart);
    const auto file = built.find(std::string(Served) + path);
    if (file == built.end()) throw platform::Error("content/{}: no file {} is served", name, path);
    text.replace(start, end + 1 - start, mark.valueOf(file->second));
  }
}
}  // namespace

void PackFolders(const std::string& suffix, std::string (*pack)(const FileSet& files), FileSet& built) {
  std::map<std::string, FileSet> folders;
  for (const auto& [path, bytes] : built) {
    // Takes the first match, so a folder with the suffix inside another one is packed as part of
    // the outer.
    const size_t end = path.find(suffix + '/');
    if (end == path.npos || !path.starts_with(Served)) continue;
    const size_t nameEnd = end + suffix.size();
    folders[path.substr(0, nameEnd)].emplace(path.substr(nameEnd + 1), bytes);
  }
  // A second pass, because the first one still iterates over the files that are erased here.
  for (const auto& [folder, files] : folders) {
    for (const auto& [name, bytes] : files) built.erase(folder + '/' + name);
    built.emplace(folder, pack(files));
  }
}

std::string Stored(const FileSet& files) {
  platform::ZipWriter zip({}, 0);
  for (const auto& [name, bytes] : files) zip.Add(name, bytes);
  return zip.Finish();
}

void FillDigests(FileSet& built) {
  // Only the texts change, never the keys, so looking up files in the same map meanwhile is fine.
  for (auto& [path, text] : built) {
    if (!path.starts_with(Served) || !path.ends_with(".xml")) continue;
    for (const Mark& mark : ServedMarks) Fill(mark, path, text, built);
  }
}
}  // namespace builder
