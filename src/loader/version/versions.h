#pragma once

#include <string>
#include <string_view>

#include "foundation/text/version_code_info.h"

namespace platform {
struct XmlElement;
}

namespace loader {
inline bool IsGreater(const VersionCodeInfo& version, const VersionCodeInfo& other) {
  return version.Compare(other) == 1;
}

// What a version file holds.
struct Versions {
  static constexpr std::string_view ProgramTag = "ProgramVersion";
  static constexpr std::string_view ResourceTag = "ResourceVersion";
  static constexpr std::string_view GameLoaderTag = "GameLoaderVersion";

  // The versions of a client that has read no record yet.
  Versions();
  // A record without a program version gives the lowest versions. A record with one raises unless the other
  // three are there, too.
  explicit Versions(const platform::XmlElement& root);

  // Takes each version of `other` that is greater. False if there was none.
  bool RaiseTo(const Versions& other);

  // The record's text, without the last line break.
  std::string ToXml() const;
  std::string ToString() const;

  VersionCodeInfo ProgramVersion;
  VersionCodeInfo ResourceVersion;
  VersionCodeInfo GameLoaderVersion;
  VersionCodeInfo ProgressBarBgVersion;
};
}  // namespace loader
