#include "platform/data/zip_writer.h"

#include <sys/stat.h>

#include <cerrno>
#include <deque>
#include <new>
#include <optional>

#include "platform/core/error.h"
#include "platform/data/zip_source.h"
#include "platform/files/file.h"
#include "platform/files/file_error.h"

namespace platform {
namespace {
constexpr int HighestLevel = 9;
constexpr uint32_t FileAttributes = uint32_t{S_IFREG | 0644} << 16;
constexpr uint32_t FolderAttributes = uint32_t{S_IFDIR | 0755} << 16;

// The closing record alone. Without entries the library writes nothing at all.
std::string EmptyZip() { return std::string("PK\5\6").append(18, '\0'); }

File OpenExisting(std::string_view path) {
  std::optional<File> file = File::OpenToRead(path);
  if (!file) throw FileError({"read", path}, ENOENT);
  return std::move(*file);
}

std::string BytesOf(zip_source_t* buffer) {
  zip_stat_t status;
  if (zip_source_stat(buffer, &status) != 0 || zip_source_open(buffer) != 0) throw std::bad_alloc();
  std::string bytes(status.size, '\0');
  zip_source_read(buffer, bytes.data(), bytes.size());
  zip_source_close(buffer);
  return bytes;
}
}  // namespace

struct ZipWriter::Archive {
  Archive(std::string_view password, int level);

  void Add(const std::string& name, detail::ZipSource& source);
  const File& Opened(const std::string& path);

  const std::string password;
  const int level;
  std::deque<std::string> contents;
  std::deque<detail::ZipSource> sources;
  std::optional<File> lastFile;  // only one is open at a time, however many are packed
  const detail::SourceHandle output{zip_source_buffer_create(nullptr, 0, 0, nullptr)};
  detail::ZipHandle zip;
};

ZipWriter::Archive::Archive(std::string_view password, int level) : password(password), level(level) {
  if (level < 0 || level > HighestLevel) throw Error("a zip has no level {}", level);
  zip.reset(zip_open_from_source(output.get(), ZIP_TRUNCATE, nullptr));
  if (!zip) throw std::bad_alloc();
  zip_source_keep(output.get());  // for after the zip is closed
}

void ZipWriter::Archive::Add(const std::string& name, detail::ZipSource& source) {
  const auto check = [&](zip_int64_t result) {
    if (result < 0) throw Error("cannot add {:?} to a zip: {}", name, zip_strerror(zip.get()));
  };
  detail::SourceHandle handle = source.MakeHandle();
  const zip_int64_t index = zip_file_add(zip.get(), name.c_str(), handle.get(), ZIP_FL_ENC_GUESS);
  check(index);
  handle.release();  // the source belongs to the zip now

  const bool isFolder = name.ends_with('/');
  const bool isStored = isFolder || level == 0;
  check(zip_set_file_compression(zip.get(), index, isStored ? ZIP_CM_STORE : ZIP_CM_DEFLATE, level));
  check(zip_file_set_external_attributes(zip.get(), index, 0, ZIP_OPSYS_UNIX,
                                         isFolder ? FolderAttributes : FileAttributes));
  if (!isFolder && !password.empty())
    check(zip_file_set_encryption(zip.get(), index, ZIP_EM_TRAD_PKWARE, password.c_str()));
}

const File& ZipWriter::Archive::Opened(const std::string& path) {
  if (!lastFile || lastFile->Path() != path) lastFile = OpenExisting(path);
  return *lastFile;
}

ZipWriter::ZipWriter(std::string_view password, int level)
    : archive(std::make_unique<Archive>(password, level)) {}

ZipWriter::~ZipWriter() = default;

void ZipWriter::Add(std::string_view name, std::string bytes) {
  const std::string& kept = archive->contents.emplace_back(std::move(bytes));
  archive->Add(std::string(name), archive->sources.emplace_back(kept));
}

void ZipWriter::AddFile(std::string_view name, std::string_view path) {
  const auto read = [&owner = *archive, path = std::string(path)](uint64_t at, std::span<char> part) {
    return owner.Opened(path).ReadAt(at, part);
  };
  archive->Add(std::string(name), archive->sources.emplace_back(OpenExisting(path).Size(), read));
}

std::string ZipWriter::Finish() {
  if (zip_get_num_entries(archive->zip.get(), 0) == 0) return EmptyZip();

  if (zip_close(archive->zip.get()) != 0) {
    for (detail::ZipSource& source : archive->sources) source.RaiseReadFailure();
    throw Error("cannot write a zip: {}", zip_strerror(archive->zip.get()));
  }
  archive->zip.release();  // closing has freed it
  return BytesOf(archive->output.get());
}
}  // namespace platform
