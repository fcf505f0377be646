/*
 * Brings the loader's library and the first package into the form in which they ship. Library rows
 * become a set of file names and class lists; each list is zipped, then enciphered, and joins the
 * package's entries before all are packed and zipped. The loader's library is enciphered without a
 * zip and goes into a bundle. Both use the same key.
 */
#include "tools/content_builder/packing.h"

#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/text/text_utils.h"
#include "loader/package/vorn_file_system.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/error.h"
#include "platform/data/zip_writer.h"
#include "tools/content_builder/tab_table.h"

namespace builder {
namespace {
using platform::Error;

constexpr std::string_view PackageNameId = "110028";
constexpr std::string_view LibraryFolderId = "11293";

std::string Enciphered(std::string_view bytes) { return DESCrypto::Encrypt(bytes, KeyUtils::GetResNumber()); }
}  // namespace

std::string Zipped(std::string_view name, std::string bytes) {
  platform::ZipWriter zip;
  zip.Add(name, std::move(bytes));
  return zip.Finish();
}

FileSet ReadLibraries(std::string_view table) {
  FileSet libraries;
  ForEachRow(table, "library\tclasses", [&](Cells cells) {
    // "A,B" becomes "A" and "B", each with a line end after it. A library without classes stays
    // empty instead of getting one blank line.
    const std::string classes = cells[1].empty() ? "" : foundation::ReplaceAll(cells[1], ",", "\n") + '\n';
    if (!libraries.emplace(cells[0], classes).second) throw Error("the library {} is there twice", cells[0]);
  });
  return libraries;
}

std::string LoaderBundle(const std::string& library) {
  return platform::BundleWriter().AddText("loader", Enciphered(library)).Write();
}

std::string ZippedPackage(FileSet entries, const FileSet& libraries, const TextTable& texts) {
  for (const auto& [name, classes] : libraries) {
    const std::string entry = texts.Get(LibraryFolderId) + name;
    // `emplace` leaves an entry that is already there as it is, so a clash is raised here instead
    // of one silently hiding the other.
    if (!entries.emplace(entry, Enciphered(Zipped(name, classes))).second)
      throw Error("the entry {} is made twice", entry);
  }
  return Zipped(texts.Get(PackageNameId), VornFileSystem::Pack(entries));
}
}  // namespace builder
