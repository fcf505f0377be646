#include "loader/package/pkg_file_utils.h"

#include <algorithm>
#include <cerrno>
#include <functional>
#include <optional>
#include <vector>

#include "foundation/crypto/key_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"
#include "loader/package/vorn_file_system.h"
#include "platform/data/regex.h"
#include "platform/data/zip_reader.h"
#include "platform/data/zip_writer.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/replacement.h"

using namespace foundation;
using namespace platform;
using Progress = PkgFileUtils::Progress;

namespace {
// A zip may fill this much memory, or this many times its own size. Real content stays far below both.
constexpr uint64_t AlwaysUnpacked = 16 << 20;
constexpr uint64_t MaxGrowth = 100;

constexpr std::string_view MissingPatch = "Zip file not exist: ";
constexpr std::string_view MissingZip = "Zip不存在: ";

// What a patch calls the resources folder and the main manifest, and what they are called on disk.
struct PatchNames : Names<PatchNames> {
  const std::string PatchResources = Text(110035);
  const std::string Resources = Text(110023);
  const std::string PackedManifest = Text(110036);
  const std::string Manifest = Text(110024);
};

// Does with an entry what is to be done. True if it was written.
using Rule = std::function<bool(ZipReader& zip, const ZipEntry& entry)>;

std::string Password() { return CommonUtils::PackArray(KeyUtils::GetResNumber(), ','); }

std::optional<File> OpenOrLog(std::string_view zipPath, std::string_view complaint) {
  std::optional<File> file = File::OpenToRead(zipPath);
  if (!file) LoggerHelper::Error("{0}{1}", complaint, zipPath);
  return file;
}

void Walk(ZipReader& zip, const Rule& rule, const Progress& progress = {}) {
  for (const ZipEntry& entry : zip.Entries()) {
    if (rule(zip, entry)) progress(static_cast<int64_t>(entry.index) + 1);
  }
}

std::optional<std::string> PathOrWarning(std::string_view folder, std::string_view name) try {
  if (StringExternsions::FileName(name) == ".") throw Error("{:?} names no file", name);
  return SafePath::Join(folder, name);
} catch (const Error& error) {
  LoggerHelper::Warning("An entry of a zip is skipped: {0}", error.what());
  return std::nullopt;
}

void UnpackFile(ZipReader& zip, const ZipEntry& entry, const std::string& path) {
  if (const std::string folder = FileUtils::GetDirectoryName(path); !folder.empty())
    Files::MakeFolders(folder);
  Replacement file(path);
  zip.Read(entry, [&](std::string_view piece) { file.Write(piece); });
  file.Commit();
}

Rule IntoFolder(std::string_view folder, bool overwrite) {
  return [=](ZipReader& zip, const ZipEntry& entry) {
    std::string_view name = entry.name;
    if (entry.IsFolder() && name.starts_with('\\')) name.remove_prefix(1);
    const std::optional<std::string> path = PathOrWarning(folder, name);
    if (!path) return false;

    if (entry.IsFolder()) {
      Files::MakeFolders(*path);
      return false;
    }
    if (!overwrite && Files::Exists(*path)) return false;
    UnpackFile(zip, entry, *path);
    return true;
  };
}

bool IsFile(const ZipEntry& entry) { return !entry.name.empty() && !entry.IsFolder(); }

// Some packers begin all names with "./", and nobody would find such an entry in the package.
std::string_view WithoutDotSteps(std::string_view name) {
  while (name.starts_with("./")) name.remove_prefix(2);
  return name;
}

bool IntoPackage(ZipReader& zip, const ZipEntry& entry) {
  if (!IsFile(entry) || !PathOrWarning({}, entry.name)) return false;

  VornFileSystem& package = VornFileSystem::Instance();
  IndexInfo record = package.BeginSaveFile(WithoutDotSteps(entry.name), static_cast<int64_t>(entry.size));
  zip.Read(entry, [&](std::string_view piece) { package.WriteFile(record, piece); });
  package.EndSaveFile(record);
  return true;
}

// The name of an entry that becomes a loose file; none for what belongs in the package.
std::optional<std::string> LooseNameOf(std::string_view name) {
  const bool isManifest = name.ends_with(ConstString::Instance().MK_SUFFIX);
  if (!isManifest && !name.ends_with(ConstString::Instance().U_SUFFIX)) return std::nullopt;

  const PatchNames& names = PatchNames::Instance();
  const std::string loose = ReplaceAll(name, names.PatchResources, names.Resources);
  return isManifest ? ReplaceAll(loose, names.PackedManifest, names.Manifest) : loose;
}

Rule AsPatch(std::string_view folder) {
  return [=](ZipReader& zip, const ZipEntry& entry) {
    if (!IsFile(entry)) return false;
    if (entry.name.find(ConstString::Instance().GAME_LOADER_DLL) != std::string::npos) {
      LoggerHelper::Info("[自更新] GameLoader.dll有更新将跳过,路径:{0}", entry.name);
      return false;
    }
    const std::optional<std::string> looseName = LooseNameOf(entry.name);
    if (!looseName) return IntoPackage(zip, entry);

    const std::optional<std::string> path = PathOrWarning(folder, *looseName);
    if (path) UnpackFile(zip, entry, *path);
    return path.has_value();
  };
}

bool OnlyCheck(ZipReader& zip, const ZipEntry& entry) {
  if (IsFile(entry)) zip.Read(entry, [](std::string_view) {});
  return false;
}

bool IsWorkingCopy(const VornFileSystem& package) {
  const std::string name = StringExternsions::FileName(package.FileFullName());
  return !name.empty() && name != VornFileSystem::FILE_NAME();
}

// Takes the entries of the backup, so that this run reads what the next one will.
void ForgetNewEntries(VornFileSystem& package) try { package.GetAndBackUpIndexInfo(); } catch (const Error&) {
  // The failure that matters is the one that brought us here.
}

void UpdatePackage(File file, const Rule& rule, const Progress& progress = {}) {
  ZipReader zip(std::move(file), Password());
  VornFileSystem& package = VornFileSystem::Instance();
  package.Open();
  // No backup brings back an entry that was rewritten in its own pages, so the whole zip must prove sound
  // first. A working copy is spared the second reading: after a failure nobody uses it.
  if (!IsWorkingCopy(package)) Walk(zip, OnlyCheck);

  package.GetAndBackUpIndexInfo();
  try {
    Walk(zip, rule, progress);
    package.SaveIndexInfo();
    package.CleanBackUpIndex();
  } catch (...) {
    ForgetNewEntries(package);
    throw;
  }
  package.Close();
}

// The declared sizes will do: no entry gets beyond its own.
void CheckProportion(const ZipReader& zip, uint64_t zipSize) {
  const uint64_t limit = std::max(AlwaysUnpacked, MaxGrowth * zipSize);
  uint64_t left = limit;
  for (const ZipEntry& entry : zip.Entries()) {
    if (entry.size > left) throw Error("a zip of {} bytes would unpack to more than {}", zipSize, limit);
    left -= entry.size;
  }
}

// Names below one folder. Those of folders end in '/'.
struct Listing {
  std::vector<std::string> folders;
  std::vector<std::string> files;
};

std::string PathBelow(std::string_view folder, std::string_view name) {
  return fmt::format("{}/{}", folder, name);
}

Listing ListLevel(std::string_view root, const std::string& folder = {}) {
  if (!Files::IsFolder(root)) throw FileError({"list", root}, ENOENT);
  Listing level;
  for (const std::string& name : Files::List(PathBelow(root, folder))) {
    if (Files::IsFolder(PathBelow(root, folder + name))) {
      level.folders.push_back(folder + name + '/');
    } else {
      level.files.push_back(folder + name);
    }
  }
  return level;
}

Listing ListTree(std::string_view root) {
  Listing tree = ListLevel(root);
  for (size_t next = 0; next < tree.folders.size(); ++next) {
    const Listing level = ListLevel(root, tree.folders[next]);
    tree.folders.insert(tree.folders.end(), level.folders.begin(), level.folders.end());
    tree.files.insert(tree.files.end(), level.files.begin(), level.files.end());
  }
  return tree;
}

std::string Pack(ZipWriter zip, std::string_view root, const Listing& listing) {
  for (const std::string& name : listing.folders) zip.Add(ReplaceAll(name, "\\", "/"));
  for (const std::string& name : listing.files)
    zip.AddFile(ReplaceAll(name, "\\", "/"), PathBelow(root, name));
  return zip.Finish();
}

std::string PackTree(std::string_view root, int level, bool usePassword) {
  return Pack(ZipWriter(usePassword ? Password() : "", level), root, ListTree(root));
}
}  // namespace

PkgFileUtils::Progress PkgFileUtils::EndIfStopped(std::stop_token stop) {
  return Progress::Unowned([stop = std::move(stop)](int64_t) {
    if (stop.stop_requested()) throw Error("the unpacking was stopped");
  });
}

void PkgFileUtils::DecompressToVornFileAndDirectory(std::string_view targetPath, std::string_view zipPath,
                                                    const Progress& progress) {
  std::optional<File> file = OpenOrLog(zipPath, MissingPatch);
  if (!file) return;
  LoggerHelper::Info("[DecompressToVornFileAndDirectory] targetPath:{0},fileFullName:{1}", targetPath,
                     VornFileSystem::Instance().FileFullName());
  UpdatePackage(std::move(*file), AsPatch(targetPath), progress);
}

void PkgFileUtils::DecompressToVornFile(std::string_view zipPath) {
  std::optional<File> file = OpenOrLog(zipPath, MissingPatch);
  if (!file) return;
  LoggerHelper::Info("生成pkg文件前zip文件：{0},字节数：{1}", zipPath, file->Size());
  UpdatePackage(std::move(*file), IntoPackage);
}

void PkgFileUtils::DecompressToDirectory(std::string_view targetPath, std::string_view zipPath,
                                         const Progress& progress, bool overwrite) {
  std::optional<File> file = OpenOrLog(zipPath, MissingZip);
  if (!file) return;
  ZipReader zip(std::move(*file), Password());
  Walk(zip, IntoFolder(targetPath, overwrite), progress);
}

void PkgFileUtils::DecompressToDirectory(std::span<const std::byte> zipBytes, std::string_view targetPath,
                                         const Progress& progress, bool overwrite) {
  ZipReader zip(AsText(zipBytes), Password());
  Walk(zip, IntoFolder(targetPath, overwrite), progress);
}

int64_t PkgFileUtils::GetEntityCount(std::string_view zipPath) {
  std::optional<File> file = OpenOrLog(zipPath, MissingZip);
  return file ? std::ssize(ZipReader(std::move(*file)).Entries()) : 0;
}

int64_t PkgFileUtils::GetEntityCount(std::span<const std::byte> zipBytes) {
  return std::ssize(ZipReader(AsText(zipBytes)).Entries());
}

std::string PkgFileUtils::UnpackMemory(std::string_view zipBytes) {
  ZipReader zip(zipBytes);
  CheckProportion(zip, zipBytes.size());
  std::string joined;
  Walk(zip, [&](ZipReader&, const ZipEntry& entry) {
    if (IsFile(entry)) zip.Read(entry, [&](std::string_view piece) { joined += piece; });
    return IsFile(entry);
  });
  return joined;
}

bool PkgFileUtils::UnpackFiles(std::string_view zipPath, std::string_view targetPath) try {
  Files::MakeFolders(targetPath);
  std::optional<File> file = File::OpenToRead(zipPath);
  if (!file) throw FileError({"read", zipPath}, ENOENT);
  ZipReader zip(std::move(*file));
  Walk(zip, IntoFolder(targetPath, true));
  return true;
} catch (const std::exception& error) {
  LoggerHelper::Except(error);
  return false;
}

void PkgFileUtils::CompressDirectory(std::string_view sourcePath, std::string_view zipPath, int level,
                                     bool usePassword) {
  Files::Replace(zipPath, PackTree(sourcePath, level, usePassword));
}

void PkgFileUtils::CompressDirectory(File target, std::string_view sourcePath, int level, bool usePassword) {
  target.Write(PackTree(sourcePath, level, usePassword));
}

void PkgFileUtils::PackFiles(std::string_view zipPath, std::string_view sourcePath,
                             std::string_view fileFilter) try {
  const Regex filter(fileFilter, Regex::Case::Ignored);
  Listing chosen = ListLevel(sourcePath);
  std::erase_if(chosen.files, [&](const std::string& name) { return !filter.IsMatch(name); });
  std::erase_if(chosen.folders,
                [&](const std::string& name) { return !Files::List(PathBelow(sourcePath, name)).empty(); });
  Files::Replace(zipPath, Pack(ZipWriter(), sourcePath, chosen));
} catch (const std::exception& error) {
  LoggerHelper::Except(error);
}
