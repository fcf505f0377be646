#include "foundation/crypto/key_utils.h"

#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/secrets.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"

namespace {
std::string ReadKey(std::string_view name) {
  std::string key = foundation::Secrets::Get(name);
  if (key.size() != DESCrypto::KeySize) {
    throw platform::Error("the secret \"{}\" is not {} bytes long", name, DESCrypto::KeySize);
  }
  return key;
}
}  // namespace

const KeyUtils& KeyUtils::Instance() { return platform::Singleton<KeyUtils>(); }

KeyUtils::KeyUtils()
    : downloadKey(ReadKey("downloadKey")), resBytes(ReadKey("resBytes")), indexBytes(ReadKey("indexBytes")) {}

std::string KeyUtils::Decrypt(std::string_view toDecrypt, std::string_view key) {
  return DESCrypto::Decrypt(toDecrypt, key);
}
