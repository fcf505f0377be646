#include "foundation/crypto/des_crypto.h"

#include <nettle/cbc.h>
#include <nettle/des.h>

#include <cstdint>
#include <random>

#include "platform/core/error.h"

namespace {
using platform::Error;

constexpr size_t BlockSize = DES_BLOCK_SIZE;
constexpr unsigned AsciiMask = 0x7F;

using Chain = struct CBC_CTX(des_ctx, BlockSize);

Chain StartChain(std::string_view key) {
  if (key.size() != DESCrypto::KeySize) {
    throw Error("a DES key has {} bytes, not {}", DESCrypto::KeySize, key.size());
  }
  const auto* keyBytes = reinterpret_cast<const uint8_t*>(key.data());
  Chain chain;
  des_set_key(&chain.ctx, keyBytes);  // answers 0 for a weak key, but sets it all the same
  CBC_SET_IV(&chain, keyBytes);
  return chain;
}

uint8_t* BytesOf(std::string& data) { return reinterpret_cast<uint8_t*>(data.data()); }

// Each byte of a padding holds its length.
std::string Padding(size_t length) { return std::string(length, static_cast<char>(length)); }
}  // namespace

std::string DESCrypto::Encrypt(std::string_view plain, std::string_view key) {
  Chain chain = StartChain(key);
  std::string data = std::string(plain) + Padding(BlockSize - plain.size() % BlockSize);
  CBC_ENCRYPT(&chain, des_encrypt, data.size(), BytesOf(data), BytesOf(data));
  return data;
}

std::string DESCrypto::Decrypt(std::string_view enciphered, std::string_view key) {
  Chain chain = StartChain(key);
  if (enciphered.empty() || enciphered.size() % BlockSize != 0) {
    throw Error("cannot decipher {} bytes: DES needs whole blocks of {}", enciphered.size(), BlockSize);
  }
  std::string data(enciphered);
  CBC_DECRYPT(&chain, des_decrypt, data.size(), BytesOf(data), BytesOf(data));

  const size_t padding = static_cast<uint8_t>(data.back());
  if (padding == 0 || padding > BlockSize || !data.ends_with(Padding(padding))) {
    throw Error("the deciphered data has a wrong padding: it is damaged, or the key is another");
  }
  data.erase(data.size() - padding);
  return data;
}

std::string DESCrypto::GenerateKey() {
  std::random_device source;
  std::string key(KeySize, '\0');
  for (char& byte : key) byte = static_cast<char>(source() & AsciiMask);
  return key;
}
