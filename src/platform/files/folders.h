#pragma once

#include <string>
#include <string_view>

namespace platform {
// The client sets these as it starts, each an absolute path without a '/' at its end. From then on any thread
// may read them.
struct Folders {
  // On Android this stands before the real path of whatever lies in the package.
  static constexpr std::string_view PackageScheme = "package://";

  static Folders& Instance();

  // The package folder as the game knows it: on Android its URL, in which no file operation finds anything;
  // elsewhere its path.
  std::string PackageLocation() const;
  // For the web request. Nothing in it is escaped.
  std::string PackageUrl() const;

  std::string data;  // writable
  std::string application;
  std::string package;  // read-only

  // The folder of files that the game names without one: the working directory, unless whoever runs the
  // client wants none of its files there.
  std::string working = ".";
};
}  // namespace platform
