#pragma once

#include <string>

#include "foundation/text/version_code_info.h"

namespace platform {
struct XmlElement;
}

namespace loader {
// What a version file holds.
struct Versions {
  // Those of a client that has read no record yet.
  Versions();
  // Without a program version, all are the lowest. With one, it raises unless the other three are there, too.
  explicit Versions(const platform::XmlElement& root);

  // Takes each version of `other` that is greater. False if there was none.
  bool RaiseTo(const Versions& other);

  // Without the last line break.
  std::string ToXml() const;
  std::string ToString() const;

  VersionCodeInfo ProgramVersion;
  VersionCodeInfo ResourceVersion;
  VersionCodeInfo GameLoaderVersion;
  VersionCodeInfo ProgressBarBgVersion;
};
}  // namespace loader
