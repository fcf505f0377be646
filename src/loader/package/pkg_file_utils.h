#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stop_token>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/files/file.h"

// The zips in which resources arrive, on any thread. An unpacked file appears whole, once its checksum has
// held. An entry whose name leads out of the target folder is skipped with a warning.
class PkgFileUtils {
 public:
  // Called on the unpacking thread after each entry that was written, with its place in the zip, from 1.
  using Progress = platform::Action<int64_t>;
  // A progress that ends the unpacking after the entry in hand, once `stop` is asked for: it raises.
  static Progress EndIfStopped(std::stop_token stop);

  // The operations up to `GetEntityCount` read with the client's password. A missing zip gives an error line
  // and nothing else; a damaged one or a wrong password raises.

  // A patch: bundles and manifests become loose files, the loader's library is skipped, and all else goes
  // into the package. After a failure the index of a package on disk is the one from before.
  static void DecompressToVornFileAndDirectory(std::string_view targetPath, std::string_view zipPath,
                                               const Progress& progress = {});
  static void DecompressToVornFile(std::string_view zipPath);
  static void DecompressToDirectory(std::string_view targetPath, std::string_view zipPath,
                                    const Progress& progress, bool overwrite);
  static void DecompressToDirectory(std::span<const std::byte> zipBytes, std::string_view targetPath,
                                    const Progress& progress, bool overwrite);
  // The number of entries, folders among them.
  static int64_t GetEntityCount(std::string_view zipPath);
  static int64_t GetEntityCount(std::span<const std::byte> zipBytes);

  // The next two know no password.

  // The bytes of all files, joined. Raises if they are out of all proportion to the zip.
  static std::string UnpackMemory(std::string_view zipBytes);
  // A failure is logged.
  static bool UnpackFiles(std::string_view zipPath, std::string_view targetPath);

  // Packs all folders below the source, then all files. The level runs from 0 to 9.
  static void CompressDirectory(std::string_view sourcePath, std::string_view zipPath, int level,
                                bool usePassword);
  static void CompressDirectory(platform::File target, std::string_view sourcePath, int level,
                                bool usePassword);
  // Packs what lies directly in the source: the files in whose names the regular expression finds a match, in
  // any letter case, and the empty folders. No password. A failure is logged.
  static void PackFiles(std::string_view zipPath, std::string_view sourcePath, std::string_view fileFilter);
};
