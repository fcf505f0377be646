#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// DES in CBC mode with PKCS #7 padding; the key is also the initialisation vector. Stored files are in this
// form. It keeps off the curious, not an attacker. Any thread may call.
class DESCrypto {
 public:
  // A key of another length raises. Weak keys are taken like any other.
  static constexpr size_t KeySize = 8;

  // The result is 1 to 8 bytes longer.
  static std::string Encrypt(std::string_view plain, std::string_view key);
  // Raises unless it gets whole blocks that end in a padding. A wrong key or damage can pass unnoticed.
  static std::string Decrypt(std::string_view enciphered, std::string_view key);

  // ASCII characters, control characters among them, from the system's random source.
  static std::string GenerateKey();
};
