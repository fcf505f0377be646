/*
 * Splits a version at its dots into integers and compares two versions number by number.
 */
#include "foundation/text/version_code_info.h"

#include <algorithm>

#include "foundation/text/number_text.h"
#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"

VersionCodeInfo::VersionCodeInfo(std::string_view version) {
  if (version.empty()) return;
  for (const std::string_view part : foundation::Split(version, '.')) {
    tags.push_back(foundation::TryParseNumber<int32_t>(part).value_or(0));
  }
}

int VersionCodeInfo::Compare(const VersionCodeInfo& other) const {
  // Stops at the first difference or at the end of the shorter version. 1.10 is greater than 1.9,
  // since 10 and 9 are compared as numbers.
  const auto [own, others] = std::ranges::mismatch(tags, other.tags);
  if (own == tags.end() || others == other.tags.end()) return 0;
  return *own > *others ? 1 : -1;
}

std::string VersionCodeInfo::ToString() const { return CommonUtils::PackList(tags, '.'); }
