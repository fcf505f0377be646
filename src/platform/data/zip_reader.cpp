#include "platform/data/zip_reader.h"

#include <optional>

#include "platform/core/error.h"
#include "platform/data/zip_source.h"

namespace platform {
namespace {
constexpr size_t PieceSize = 64 * 1024;

using EntryHandle = std::unique_ptr<zip_file_t, detail::Releaser<zip_fclose>>;

// The library refuses an unknown one, too, but leaks memory as it does.
bool HasOtherCipher(zip_t* zip, size_t index) {
  zip_stat_t status;
  return zip_stat_index(zip, index, 0, &status) == 0 && status.encryption_method != ZIP_EM_NONE &&
         status.encryption_method != ZIP_EM_TRAD_PKWARE;
}
}  // namespace

struct ZipReader::Archive {
  explicit Archive(std::string_view bytes) : title("the zip"), source(bytes) {}
  explicit Archive(File zipFile)
      : title("the zip " + zipFile.Path()),
        file(std::move(zipFile)),
        source(file->Size(), [this](uint64_t at, std::span<char> part) { return file->ReadAt(at, part); }) {}

  std::vector<ZipEntry> Open(const std::string& password);
  [[noreturn]] void Fail(std::string_view action, std::string_view reason);

  const std::string title;
  const std::optional<File> file;
  detail::ZipSource source;
  detail::ZipHandle zip;
  std::string buffer = std::string(PieceSize, '\0');
};

std::vector<ZipEntry> ZipReader::Archive::Open(const std::string& password) {
  // The library would take it for a zip without entries.
  if (source.Size() == 0) Fail("open", "It is empty");

  detail::ZipError error;
  detail::SourceHandle handle = source.MakeHandle();
  zip.reset(zip_open_from_source(handle.get(), ZIP_RDONLY, error.Get()));
  if (!zip) Fail("open", zip_error_strerror(error.Get()));
  handle.release();  // the source belongs to the zip now
  if (!password.empty()) zip_set_default_password(zip.get(), password.c_str());

  std::vector<ZipEntry> found;
  const size_t count = zip_get_num_entries(zip.get(), 0);
  for (size_t index = 0; index < count; ++index) {
    zip_stat_t status;
    if (zip_stat_index(zip.get(), index, 0, &status) != 0) Fail("list", zip_strerror(zip.get()));
    found.push_back({index, status.name, status.size});
  }
  return found;
}

void ZipReader::Archive::Fail(std::string_view action, std::string_view reason) {
  source.RaiseReadFailure();
  throw Error("cannot {} {}: {}", action, title, reason);
}

ZipReader::ZipReader(std::string_view bytes, std::string_view password)
    : archive(std::make_unique<Archive>(bytes)), entries(archive->Open(std::string(password))) {}

ZipReader::ZipReader(File file, std::string_view password)
    : archive(std::make_unique<Archive>(std::move(file))), entries(archive->Open(std::string(password))) {}

ZipReader::~ZipReader() = default;

void ZipReader::Read(const ZipEntry& entry, const PieceTaker& take) {
  const auto fail = [&](std::string_view reason) {
    archive->Fail(fmt::format("read {:?} of", entry.name), reason);
  };
  if (HasOtherCipher(archive->zip.get(), entry.index)) fail("Its cipher is not the traditional one");
  const EntryHandle handle(zip_fopen_index(archive->zip.get(), entry.index, 0));
  if (!handle) fail(zip_strerror(archive->zip.get()));

  // Only a read that gives nothing is the end, and only there is the checksum compared.
  std::string& buffer = archive->buffer;
  uint64_t left = entry.size;
  while (const zip_int64_t count = zip_fread(handle.get(), buffer.data(), buffer.size())) {
    if (count < 0) fail(zip_file_strerror(handle.get()));
    if (static_cast<uint64_t>(count) > left) fail("It is longer than declared");
    left -= count;
    take({buffer.data(), static_cast<size_t>(count)});
  }
  if (left > 0) fail("It is shorter than declared");
}
}  // namespace platform
