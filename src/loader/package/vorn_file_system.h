#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/crypto/bit_cryto.h"
#include "loader/package/index_info.h"
#include "loader/package/package_index.h"
#include "loader/package/package_store.h"

// The package: one file with all that is read by name. It holds the scrambled entries in pages of 512 bytes,
// then the enciphered index, then the trailer. A backslash in a name counts as a '/'.
//
// An update is `Open`, `GetAndBackUpIndexInfo`, the entries, `SaveIndexInfo`, `CleanBackUpIndex`, `Close`.
// New entries run over the stored index. Until the backup is gone it counts in place of that, so an update
// that is cut short leaves the old entries, except for those that it rewrote in their own pages.
//
// Any thread may call, and reads may run during an update. Damage and failures of the disk raise.
class VornFileSystem {
 public:
  enum class Variant {
    Local,   // a file
    Remote,  // an image in memory, which cannot grow, has no backup and ignores the case of names
  };
  using Pairs = std::vector<std::pair<std::string, std::string>>;

  // The client's package, at first a local one. The reference stays good when the variant changes.
  static VornFileSystem& Instance();
  // `Instance` forgets all, and waits for an image.
  static void SetVornFileSystemRemote();

  static const std::string& FILE_NAME();
  static const std::string& BACK_UP();
  // The path of the package's backup, beside it: `BACK_UP` for a package called `FILE_NAME`, and a name of
  // its own for any other.
  static std::string BackUpPathOf(std::string_view packagePath);
  // Call it after a package is deleted and before another is put there, which the backup would not fit.
  static void DeleteBackUpOf(std::string_view packagePath);

  // The bytes of a package with these entries. It needs the keys, but neither disk, log nor text table.
  static std::string Pack(const std::map<std::string, std::string>& entries);

  explicit VornFileSystem(Variant variant = Variant::Local);

  // While it is empty, `Init` and `Open` set it to `FILE_NAME` in the runtime folder.
  std::string FileFullName() const;
  // A file that is open under another path is closed. The index in memory stays.
  void SetFileFullName(std::string_view path);

  // Local: reads the index afresh, and leaves the file closed until the first read.
  void Init();
  // Local: opens this file and reads its index, unless a file is open. A missing file is created empty.
  void Init(std::string_view fileName);
  // Remote: takes the image, unless there is one.
  void Init(std::span<const std::byte> image);
  // Local: opens the file again. A failure is only logged, and reads then find nothing.
  void Open();

  bool IsFileExist(std::string_view name) const;
  // The full names of the entries that lie directly in the folder.
  std::vector<std::string> GetFilesByDirectory(std::string_view folder) const;
  std::optional<std::string> LoadFile(std::string_view name);
  // In this name a backslash is no '/'. Raises for a block that leaves its entry.
  std::optional<std::string> LoadFileBlock(std::string_view name, uint32_t offset, int32_t length);
  // From keys and names to keys and bytes. What is missing is logged and left out.
  Pairs LoadFiles(const Pairs& keysAndNames);
  // Empty for a missing entry.
  std::string LoadTextFile(std::string_view name);

  // Reads the index afresh and writes the backup. A backup that is there already is loaded and kept.
  void GetAndBackUpIndexInfo();
  // Begins an entry, and gives up any that is unfinished. If `size` fits the pages of the old entry, that is
  // rewritten there and reads as far as it has come. Otherwise, or with a negative size, the old entry counts
  // until `EndSaveFile`.
  IndexInfo BeginSaveFile(std::string_view name, int64_t size);
  // Writes the next piece, of any length. Raises before a rewrite leaves its pages, or an entry the format's
  // limits.
  void WriteFile(IndexInfo& record, std::string_view piece);
  void EndSaveFile(IndexInfo& record);
  // Local: the three steps for a file on disk, if it is there. Its path is the entry's name.
  void SaveFile(std::string_view path);
  // The pages of a deleted entry are never used again.
  void DeleteFile(std::string_view name);
  void SaveIndexInfo();
  void CleanBackUpIndex();

  // A remote package loses its image.
  void Close();
  // As `Close`, and forgets the index and clears the cache of downloaded bundles.
  void Clear();
  // False only from `Init` with a file name until `Close`.
  bool IsClosed() const;

  // Copies of the records, in the order of the index.
  std::vector<IndexInfo> FileIndexs() const;
  std::vector<IndexInfo> DeletedIndexes() const;

 private:
  bool IsLocal() const { return variant == Variant::Local; }
  void SetDefaultFullName();
  loader::PackageStore& OpenStore() const;
  std::string Label() const;

  bool CheckBackUpIndex(const loader::PackageStore& package);
  std::string GetIndexInfo(const loader::PackageStore& package);
  void LoadIndexInfo(std::string_view tail, uint64_t packageSize, std::string_view source);

  std::optional<std::string> DoLoadFile(std::string_view name);
  std::string DoLoadFileBlock(const IndexInfo& record, uint32_t offset, uint32_t length);
  void CheckIsUnfinished(const IndexInfo& record) const;

  mutable std::recursive_mutex mutex;  // of all below
  Variant variant;
  std::string fileFullName;
  std::unique_ptr<loader::PackageStore> store;  // null while closed
  loader::PackageIndex index;
  BitCryto scrambler;
  std::optional<std::string> unfinishedId;  // of the entry that is being written
  bool isClosed = true;
};
