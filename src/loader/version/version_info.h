#pragma once

#include <string>
#include <string_view>

#include "loader/version/versions.h"
#include "platform/core/routine.h"

// The record of what is installed, and the installing of the first package: the one that the program ships
// with. Wherever the client is stopped, the version file claims no more than the package in place holds.
class VersionInfo : public loader::Versions {
 public:
  // Points the packed file system at `firstPkgOutputPath`.
  VersionInfo();

  // Await these two; the record must outlive them. Where a package is needed and cannot be had, they show the
  // confirm box, and go on only after a "try" that succeeds.
  //
  // Reads the version file. What was unpacked from an older program is discarded, and a package that is
  // missing is installed. Raises for a damaged file, before it changes anything.
  platform::Routine<> LoadLocalFile();
  // Installs the package whether or not one is there; when the client runs in memory, into memory.
  platform::Routine<> CopyFirstPkg();

  // Takes each version that is greater than its own, and saves if there was one or `isStrongSave` is set.
  void ParserXML(const platform::XmlElement& root, bool isStrongSave);
  void ReadFromXml(std::string_view xml, bool isStrongSave);
  // A client that runs in memory deletes the file.
  void Save() const { Store(*this); }

  // Whether `version` is greater than the record's.
  bool CompareProgramVersion(const VersionCodeInfo& version) const;
  bool CompareResourceVersion(const VersionCodeInfo& version) const;
  bool CompareProgressBarBgVersion(const VersionCodeInfo& version) const;

  const std::string verOutputPath;             // the version file
  const std::string firstPkgStreamAssetsPath;  // a URL; the zip's is this and its suffix
  std::string firstPkgOutputPath;              // the package in place

 private:
  void ReadVersionFile();
  void DiscardOutdated(const platform::XmlElement& shipped) const;
  void DeleteReousrcesDirAndFirstPkgFile() const;

  platform::Routine<bool> TryToInstall(VersionCodeInfo shipped, bool isInMemory);
  void LowerResourceVersion(const VersionCodeInfo& shipped);
  platform::Routine<bool> CopyFirstPkgFromStream();
  bool HasPackage() const;

  void Adopt(const Versions& shipped, bool isStrongSave);
  void Merge(const Versions& other, bool isStrongSave);
  void Store(const Versions& versions) const;
  bool CompareGameLoaderVersion(const VersionCodeInfo& version) const;
};
