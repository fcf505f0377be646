#include "loader/package/vorn_file_system.h"

#include <ranges>

#include "foundation/crypto/key_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "loader/package/encode_decoder.h"
#include "platform/assets/bundle.h"
#include "platform/core/clock.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/files/files.h"

namespace {
using loader::FileStore, loader::MemoryStore, loader::PackageIndex, loader::PackageStore;
using platform::Error, platform::File, platform::Files;

constexpr uint32_t PageSize = 512;
constexpr size_t TrailerSize = PackageInfo::GetPackageSize();
constexpr size_t CopyPieceSize = 64 * 1024;

struct FileNames : foundation::Names<FileNames> {
  const std::string first_pkg = Text(110028);
  const std::string BackUp = Text(299);
};

uint64_t InWholePages(uint64_t length) { return (length + PageSize - 1) / PageSize * PageSize; }

BitCryto MakeScrambler() {
  std::vector<int16_t> key;
  for (const uint8_t byte : KeyUtils::GetIndexNumber()) key.push_back(byte);
  return BitCryto(key);
}
}  // namespace

VornFileSystem& VornFileSystem::Instance() { return platform::Singleton<VornFileSystem>(); }

void VornFileSystem::SetVornFileSystemRemote() {
  VornFileSystem& package = Instance();
  const std::lock_guard lock(package.mutex);
  package.Close();
  package.variant = Variant::Remote;
  package.fileFullName.clear();
  package.index = PackageIndex(true);
}

const std::string& VornFileSystem::FILE_NAME() { return FileNames::Instance().first_pkg; }
const std::string& VornFileSystem::BACK_UP() { return FileNames::Instance().BackUp; }

std::string VornFileSystem::BackUpPathOf(std::string_view packagePath) {
  const std::string path = foundation::ReplaceAll(packagePath, "\\", "/");
  if (StringExternsions::FileName(path) != FILE_NAME()) return path + '.' + BACK_UP();
  return path.substr(0, path.size() - FILE_NAME().size()) + BACK_UP();
}

void VornFileSystem::DeleteBackUpOf(std::string_view packagePath) {
  Files::Delete(BackUpPathOf(packagePath));
}

std::string VornFileSystem::Pack(const std::map<std::string, std::string>& entries) {
  VornFileSystem package;
  package.store = std::make_unique<MemoryStore>("", UINT64_MAX);
  for (const auto& [name, bytes] : entries) {
    IndexInfo record = package.BeginSaveFile(name, std::ssize(bytes));
    package.WriteFile(record, bytes);
    package.EndSaveFile(record);
  }
  package.SaveIndexInfo();
  return package.store->Read(0, package.store->Size());
}

VornFileSystem::VornFileSystem(Variant variant)
    : variant(variant), index(variant == Variant::Remote), scrambler(MakeScrambler()) {}

std::string VornFileSystem::FileFullName() const {
  const std::lock_guard lock(mutex);
  return fileFullName;
}

void VornFileSystem::SetFileFullName(std::string_view path) {
  const std::lock_guard lock(mutex);
  if (IsLocal() && path != fileFullName) Close();
  fileFullName = path;
}

void VornFileSystem::SetDefaultFullName() {
  if (fileFullName.empty()) fileFullName = SystemConfig::Instance().RuntimeResourcePath + FILE_NAME();
}

void VornFileSystem::Init() {
  const std::lock_guard lock(mutex);
  if (!IsLocal()) return;
  const auto watch = platform::Stopwatch::StartNew();
  SetDefaultFullName();
  LoggerHelper::Info("Init VornFileSystem:{0} [Start]", fileFullName);
  Close();  // an early read has opened the file without its index
  Init(FileFullName());
  LoggerHelper::Info("Init VornFileSystem [OK] fileIndex.count:{0} cost:{1}ms", index.Live().Count(),
                     watch.ElapsedMs());
  Close();
}

void VornFileSystem::Init(std::string_view fileName) {
  const std::lock_guard lock(mutex);
  if (!IsLocal() || store) return;
  fileFullName = fileName;
  index.Clear();
  if (Files::Exists(fileFullName)) {
    LoggerHelper::Info("[FileSystem] File exist:{0}", fileFullName);
    auto file = std::make_unique<FileStore>(fileFullName);
    if (!CheckBackUpIndex(*file)) GetIndexInfo(*file);
    store = std::move(file);
  } else {
    LoggerHelper::Info("[FileSystem] File not exist:{0}", fileFullName);
    DeleteBackUpOf(fileFullName);
    FileUtils::SaveBytes(fileFullName, "");
    store = std::make_unique<FileStore>(fileFullName);
  }
  isClosed = false;
}

void VornFileSystem::Init(std::span<const std::byte> image) {
  const std::lock_guard lock(mutex);
  if (IsLocal() || store) return;
  index.Clear();
  auto memory = std::make_unique<MemoryStore>(foundation::AsText(image), image.size());
  GetIndexInfo(*memory);
  store = std::move(memory);
}

void VornFileSystem::Open() {
  const std::lock_guard lock(mutex);
  if (!IsLocal() || store) return;
  SetDefaultFullName();
  try {
    if (!Files::Exists(fileFullName)) throw Error("there is no such file");
    store = std::make_unique<FileStore>(fileFullName);
  } catch (const Error& error) {
    LoggerHelper::Error("[FileSystem] 文件:{0} 打开[Fail],reason:{1}", fileFullName,
                        foundation::Describe(error));
  }
}

PackageStore& VornFileSystem::OpenStore() const {
  if (!store) throw Error("{} is not open", Label());
  return *store;
}

std::string VornFileSystem::Label() const {
  return IsLocal() ? "the package " + fileFullName : "the package in memory";
}

// True if there is a backup. Then its index counts, whatever the package's tail holds.
bool VornFileSystem::CheckBackUpIndex(const PackageStore& package) {
  const std::string path = BackUpPathOf(fileFullName);
  const std::optional<std::string> tail = Files::Read(path);
  if (tail) LoadIndexInfo(*tail, package.Size(), "the backup " + path);
  return tail.has_value();
}

// Loads the package's own tail, and gives it as it is stored. Without entries that is a trailer of 0.
std::string VornFileSystem::GetIndexInfo(const PackageStore& package) {
  const uint64_t size = package.Size();
  std::string tail =
      size < TrailerSize ? EncodeDecoder::EncodeUInt32(0) : package.Read(size - TrailerSize, TrailerSize);
  const uint32_t offset = PackageIndex::GetPackageInfo(tail).IndexOffset;
  if (IsLocal()) LoggerHelper::Info("==== packageSize:{0},IndexOffeset:{1}", TrailerSize, offset);

  if (offset > 0) {
    const int64_t indexSize = static_cast<int64_t>(size - TrailerSize) - offset;
    if (IsLocal()) {
      LoggerHelper::Info("==== fileSize:{0},packageSize:{1},IndexOffeset:{2},indexSize:{3}", size,
                         TrailerSize, offset, indexSize);
    }
    if (indexSize < 0) throw Error("the index of {} is damaged: the trailer points past the end", Label());
    tail = package.Read(offset, size - offset);
  }
  LoadIndexInfo(tail, size, Label());
  return tail;
}

void VornFileSystem::LoadIndexInfo(std::string_view tail, uint64_t packageSize, std::string_view source) {
  try {
    index.Load(tail, packageSize);
  } catch (const Error& error) {
    throw Error("the index of {} is damaged: {}", source, error.what());
  }
}

bool VornFileSystem::IsFileExist(std::string_view name) const {
  const std::lock_guard lock(mutex);
  return index.Find(name) != nullptr;
}

std::vector<std::string> VornFileSystem::GetFilesByDirectory(std::string_view folder) const {
  const std::lock_guard lock(mutex);
  const std::string wanted = index.PathNormalize(folder);
  std::vector<std::string> names;
  for (const IndexInfo& record : std::views::values(index.Live())) {
    if (index.PathNormalize(record.Path) == wanted) names.push_back(record.Id);
  }
  return names;
}

std::optional<std::string> VornFileSystem::LoadFile(std::string_view name) {
  const std::lock_guard lock(mutex);
  Open();
  return DoLoadFile(name);
}

std::optional<std::string> VornFileSystem::LoadFileBlock(std::string_view name, uint32_t offset,
                                                         int32_t length) {
  const std::lock_guard lock(mutex);
  Open();
  const IndexInfo* record = index.FindAsSpelled(name);
  if (!store || !record) return std::nullopt;
  if (length < 0 || int64_t{offset} + length > record->Length)
    throw Error("{} has {} bytes, and no block of {} at {}", name, record->Length, length, offset);
  return DoLoadFileBlock(*record, offset, length);
}

VornFileSystem::Pairs VornFileSystem::LoadFiles(const Pairs& keysAndNames) {
  const std::lock_guard lock(mutex);
  Open();
  Pairs found;
  for (const auto& [key, name] : keysAndNames) {
    if (std::optional<std::string> bytes = DoLoadFile(name)) {
      found.emplace_back(key, std::move(*bytes));
    } else {
      LoggerHelper::Error("File not exist in VornFileSystem: " + fileFullName);
    }
  }
  return found;
}

std::string VornFileSystem::LoadTextFile(std::string_view name) { return LoadFile(name).value_or(""); }

std::optional<std::string> VornFileSystem::DoLoadFile(std::string_view name) {
  const IndexInfo* record = index.Find(name);
  if (!store || !record) return std::nullopt;
  return DoLoadFileBlock(*record, 0, record->Length);
}

std::string VornFileSystem::DoLoadFileBlock(const IndexInfo& record, uint32_t offset, uint32_t length) {
  std::string bytes = store->Read(uint64_t{record.Offset} + offset, length);
  scrambler.Reset(offset);
  scrambler.Decode(bytes);
  return bytes;
}

void VornFileSystem::GetAndBackUpIndexInfo() {
  const std::lock_guard lock(mutex);
  const PackageStore& package = OpenStore();
  unfinishedId.reset();
  if (IsLocal() && CheckBackUpIndex(package)) return;
  const std::string tail = GetIndexInfo(package);
  // The backup is written even without entries: after a stop, the end of the first new entry would pass for a
  // trailer.
  if (IsLocal()) Files::Replace(BackUpPathOf(fileFullName), tail);
}

IndexInfo VornFileSystem::BeginSaveFile(std::string_view name, int64_t size) {
  const std::lock_guard lock(mutex);
  OpenStore();
  const std::string id = index.PathNormalize(name);
  if (id.size() > UINT16_MAX) throw Error("a name of {} bytes is too long for {}", id.size(), Label());

  const IndexInfo* old = index.Find(id);
  IndexInfo record = old ? *old
                         : IndexInfo{.Id = id,
                                     .FileName = StringExternsions::FileName(id),
                                     .Path = StringExternsions::GetDirectoryName(id)};
  record.Length = 0;
  if (old && size >= 0 && InWholePages(size) <= old->PageLength) {
    record.FileState = IndexInfo::State::Modify;
    index.Enter(record);
  } else {
    record.FileState = IndexInfo::State::New;
    record.Offset = index.trailer.IndexOffset;
    record.PageLength = 0;
  }
  unfinishedId = record.Id;
  return record;
}

void VornFileSystem::WriteFile(IndexInfo& record, std::string_view piece) {
  const std::lock_guard lock(mutex);
  CheckIsUnfinished(record);
  const bool isRewrite = record.FileState == IndexInfo::State::Modify;
  const uint64_t length = record.Length + piece.size();
  if (isRewrite && InWholePages(length) > record.PageLength)
    throw Error("{} is longer than declared, and would leave its pages in {}", record.Id, Label());
  if (length > PackageIndex::MaxEntryLength || record.Offset + InWholePages(length) > UINT32_MAX)
    throw Error("{} is too large for {}", record.Id, Label());

  std::string scrambled(piece);
  scrambler.Reset(record.Length);
  scrambler.Encode(scrambled);
  store->Write(record.Offset + record.Length, scrambled);
  record.Length = static_cast<uint32_t>(length);
  if (isRewrite) index.Enter(record);
}

void VornFileSystem::EndSaveFile(IndexInfo& record) {
  const std::lock_guard lock(mutex);
  CheckIsUnfinished(record);
  const auto pageLength = static_cast<uint32_t>(InWholePages(record.Length));
  store->Write(record.Offset + record.Length, std::string(pageLength - record.Length, '\0'));
  record.PageLength = pageLength;
  if (record.FileState == IndexInfo::State::New) index.trailer.IndexOffset = record.Offset + pageLength;
  index.Enter(record);
  unfinishedId.reset();
}

// The place of an entry that was given up may belong to another by now.
void VornFileSystem::CheckIsUnfinished(const IndexInfo& record) const {
  if (record.Id != unfinishedId) throw Error("{} is not being written to {}", record.Id, Label());
}

void VornFileSystem::SaveFile(std::string_view path) {
  const std::lock_guard lock(mutex);
  std::optional<File> file = IsLocal() ? File::OpenToRead(path) : std::nullopt;
  if (!file) return;
  IndexInfo record = BeginSaveFile(path, static_cast<int64_t>(file->Size()));
  std::string piece(CopyPieceSize, '\0');
  while (const size_t count = file->Read(piece)) WriteFile(record, {piece.data(), count});
  EndSaveFile(record);
}

void VornFileSystem::DeleteFile(std::string_view name) {
  const std::lock_guard lock(mutex);
  if (const IndexInfo* record = index.Find(name); record && record->Id == unfinishedId) unfinishedId.reset();
  index.Delete(name);
}

void VornFileSystem::SaveIndexInfo() {
  const std::lock_guard lock(mutex);
  PackageStore& package = OpenStore();
  unfinishedId.reset();
  uint32_t& offset = index.trailer.IndexOffset;
  // All entries are empty. A trailer of 0 would hide them.
  if (offset == 0 && !index.Live().IsEmpty()) {
    package.Write(0, std::string(PageSize, '\0'));
    offset = PageSize;
  }
  const std::string tail = index.Tail();
  package.Write(offset, tail);
  package.Finish(offset + tail.size());
}

void VornFileSystem::CleanBackUpIndex() {
  const std::lock_guard lock(mutex);
  if (IsLocal()) DeleteBackUpOf(fileFullName);
}

void VornFileSystem::Close() {
  const std::lock_guard lock(mutex);
  store.reset();
  unfinishedId.reset();
  isClosed = true;
}

void VornFileSystem::Clear() {
  const std::lock_guard lock(mutex);
  index.Clear();
  Close();
  platform::Bundle::ClearDownloadCache();
}

bool VornFileSystem::IsClosed() const {
  const std::lock_guard lock(mutex);
  return isClosed;
}

std::vector<IndexInfo> VornFileSystem::FileIndexs() const {
  const std::lock_guard lock(mutex);
  const auto records = std::views::values(index.Live());
  return {records.begin(), records.end()};
}

std::vector<IndexInfo> VornFileSystem::DeletedIndexes() const {
  const std::lock_guard lock(mutex);
  return index.Deleted();
}
