#pragma once

#include <string>
#include <string_view>

class IOUtils {
 public:
  // The URL, for a web request, of a file in the read-only package folder.
  static std::string GetStreamPath(std::string_view fileName);

  // These three give a name that lacks the separator or the '.' as it is.
  static std::string GetFileName(std::string_view path, char separator = '/');
  static std::string GetFilePathWithoutExtention(std::string_view path);
  static std::string GetFileNameWithoutExtention(std::string_view path, char separator = '/');

  // The path with A to Z in lower case, and '/' for each backslash.
  static std::string PathNormalize(std::string_view path);
};
