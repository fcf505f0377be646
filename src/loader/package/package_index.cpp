/*
 * Keeps a package's index in memory: the live entries by normalized name, and the deleted ones in
 * a list. `Load` fills both from the package's last bytes, and `Tail` writes them back in the same
 * form, encrypted records followed by the trailer. In between, `Enter` and `Delete` change the
 * entries; pages that lose their owner stay on record as deleted.
 */
#include "loader/package/package_index.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/files/io_utils.h"
#include "loader/package/encode_decoder.h"
#include "platform/core/error.h"

namespace loader {
namespace {
using platform::Error;

constexpr size_t TrailerSize = PackageInfo::GetPackageSize();

bool LiesIn(uint32_t dataSize, const IndexInfo& record) {
  // The sum is made in 64 bits. In 32 bits an offset of 4294967295 with 2 bytes of pages would
  // wrap to 1 and seem to lie inside.
  return record.Length <= std::min(record.PageLength, PackageIndex::MaxEntryLength) &&
         uint64_t{record.Offset} + record.PageLength <= dataSize;
}
}  // namespace

PackageInfo PackageIndex::GetPackageInfo(std::string_view tail) {
  if (tail.size() < TrailerSize) return {};
  size_t position = tail.size() - TrailerSize;
  return {EncodeDecoder::DecodeUInt32(tail, position)};
}

void PackageIndex::Load(std::string_view tail, uint64_t packageSize) {
  // Everything is read into a new index that replaces this one at the end, so an exception on the
  // way leaves the current entries as they were.
  PackageIndex loaded(ignoresCase);
  loaded.trailer = GetPackageInfo(tail);
  const uint32_t dataSize = loaded.trailer.IndexOffset;
  if (dataSize > packageSize) throw Error("the data ends at {}, the package at {}", dataSize, packageSize);

  if (dataSize > 0 && tail.size() > TrailerSize) {
    // What stands before the trailer is taken as the encrypted records in full, so `tail` must
    // begin exactly where they do.
    tail.remove_suffix(TrailerSize);
    const std::string records = DESCrypto::Decrypt(tail, KeyUtils::GetIndexNumber());
    // `Decode` moves `position` on by one record; the loop ends when the decrypted bytes are used
    // up.
    for (size_t position = 0; position < records.size();) loaded.Take(IndexInfo::Decode(records, position));
  }
  *this = std::move(loaded);
}

void PackageIndex::Take(IndexInfo record) {
  // Deleted records have no name to be found by, and skip the check of their pages.
  if (record.Deleted) {
    deleted.push_back(std::move(record));
    return;
  }
  // No name in the message: in a damaged record it may be any bytes.
  if (!LiesIn(trailer.IndexOffset, record))
    throw Error("the entry at {} leaves its pages or the data area", record.Offset);
  // The key is made first, because the next line moves the record away.
  const std::string key = PathNormalize(record.Id);
  live.Set(key, std::move(record));
}

std::string PackageIndex::Tail() const {
  std::string records;
  for (const IndexInfo& record : std::views::values(live)) records += record.GetEncodeData();
  for (const IndexInfo& record : deleted) records += record.GetEncodeData();
  // Without records the tail is the trailer alone, which `Load` recognizes by its size and doesn't
  // try to decrypt.
  if (!records.empty()) records = DESCrypto::Encrypt(records, KeyUtils::GetIndexNumber());
  return records + EncodeDecoder::EncodeUInt32(trailer.IndexOffset);
}

std::string PackageIndex::PathNormalize(std::string_view name) const {
  // With case kept, only the separators change: "Ui\A.txt" becomes "Ui/A.txt".
  if (ignoresCase) return IOUtils::PathNormalize(name);
  std::string key(name);
  std::ranges::replace(key, '\\', '/');
  return key;
}

const IndexInfo* PackageIndex::FindAsSpelled(std::string_view name) const {
  // The keys hold '/', so a name with '\' finds nothing when looked up unchanged. The next line
  // keeps that rule where case is ignored and `Find` would normalize it.
  if (!ignoresCase) return live.Find(name);
  return name.find('\\') == name.npos ? Find(name) : nullptr;
}

void PackageIndex::Enter(const IndexInfo& record) {
  const std::string key = PathNormalize(record.Id);
  const IndexInfo* old = live.Find(key);
  // A new entry lies elsewhere, so the old one's pages must be noted before `Set` replaces it. One
  // rewritten in its own pages still owns them, and noting them would list them twice.
  if (old && record.FileState == IndexInfo::State::New) KeepAsDeleted(*old);
  live.Set(key, record);
}

void PackageIndex::Delete(std::string_view name) {
  const std::string key = PathNormalize(name);
  // The record is copied before `Remove`, which ends what the pointer refers to.
  if (const IndexInfo* record = live.Find(key)) KeepAsDeleted(*record);
  live.Remove(key);
}

void PackageIndex::KeepAsDeleted(IndexInfo record) {
  // Only the name goes; `Offset` and `PageLength` remain and tell which bytes the entry held.
  record.Id.clear();
  record.Deleted = true;
  deleted.push_back(std::move(record));
}
}  // namespace loader
