#pragma once

#include <string>
#include <string_view>

// The client's three keys of 8 bytes, copied at first use from the secrets of the same names. That raises if
// one is missing or of another length. Any thread may read them; none may log them.
struct KeyUtils {
  static const KeyUtils& Instance();
  KeyUtils();

  static std::string_view GetResNumber() { return Instance().resBytes; }
  static std::string_view GetIndexNumber() { return Instance().indexBytes; }

  // The same as `DESCrypto::Decrypt`.
  static std::string Decrypt(std::string_view toDecrypt, std::string_view key);

  std::string downloadKey;  // signs error uploads
  std::string resBytes;     // enciphers code libraries, and gives the password of zip packages
  std::string indexBytes;   // enciphers the index of the packed file, and scrambles its entries
};
