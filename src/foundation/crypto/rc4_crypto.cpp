#include "foundation/crypto/rc4_crypto.h"

#include <nettle/arcfour.h>

#include <algorithm>
#include <cstdint>

#include "platform/core/error.h"

std::string RC4Crypto::Encrypt(std::string_view pwd, std::string_view data) {
  if (pwd.empty()) throw platform::Error("an RC4 key needs at least one byte");
  arcfour_ctx stream;
  // The cipher never looks further into a key, but nettle would abort.
  const size_t keySize = std::min<size_t>(pwd.size(), ARCFOUR_MAX_KEY_SIZE);
  arcfour_set_key(&stream, keySize, reinterpret_cast<const uint8_t*>(pwd.data()));

  std::string result(data);
  auto* bytes = reinterpret_cast<uint8_t*>(result.data());
  arcfour_crypt(&stream, result.size(), bytes, bytes);
  return result;
}
