#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "loader/package/index_info.h"
#include "loader/package/package_info.h"
#include "platform/data/ordered_map.h"

namespace loader {
// The records of a package, by name. Stored, they are its tail: the enciphered index and the trailer. A
// backup is a copy of the tail.
class PackageIndex {
 public:
  using Records = platform::OrderedMap<std::string, IndexInfo>;

  static constexpr uint32_t MaxEntryLength = INT32_MAX;

  // Reads the trailer at the end of `tail`. Too few bytes count as a trailer of 0.
  static PackageInfo GetPackageInfo(std::string_view tail);

  explicit PackageIndex(bool ignoresCase) : ignoresCase(ignoresCase) {}

  // Raises and changes nothing unless each live entry fits its pages, these lie in the data area, and that
  // lies in a package of this size.
  void Load(std::string_view tail, uint64_t packageSize);
  std::string Tail() const;
  void Clear() { *this = PackageIndex(ignoresCase); }

  std::string PathNormalize(std::string_view name) const;
  const IndexInfo* Find(std::string_view name) const { return live.Find(PathNormalize(name)); }
  // A backslash is not taken for a '/'.
  const IndexInfo* FindAsSpelled(std::string_view name) const;
  const Records& Live() const { return live; }
  const std::vector<IndexInfo>& Deleted() const { return deleted; }

  // Puts the record in place of the live one of that name. If the new one has other pages, the old record is
  // kept as deleted.
  void Enter(const IndexInfo& record);
  void Delete(std::string_view name);

  PackageInfo trailer;

 private:
  void Take(IndexInfo record);
  void KeepAsDeleted(IndexInfo record);

  bool ignoresCase;
  Records live;
  std::vector<IndexInfo> deleted;
};
}  // namespace loader
