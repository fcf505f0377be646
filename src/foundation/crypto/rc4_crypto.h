#pragma once

#include <string>
#include <string_view>

// The RC4 stream cipher, from the first byte of its stream on. Key and data are texts or bytes alike. An
// empty key raises. Any thread may call.
class RC4Crypto {
 public:
  static std::string Encrypt(std::string_view pwd, std::string_view data);
  static std::string Decrypt(std::string_view pwd, std::string_view data) { return Encrypt(pwd, data); }
};
