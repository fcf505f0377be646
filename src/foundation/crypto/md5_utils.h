#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>

// Digests are compared and sent as 32 lower-case hexadecimal digits. Any thread may make one.
class MD5Utils {
 public:
  using Digest = std::array<std::byte, 16>;

  static Digest CreateMD5(std::span<const std::byte> data);
  static std::string FormatMD5(std::span<const std::byte> data);
  // The digest of a text as these digits.
  static std::string CreateMD5(std::string_view text);

  // A file that cannot be read is logged, and gives the empty text, which matches no digest.
  static std::string BuildFileMd5(std::string_view filePath);
};
