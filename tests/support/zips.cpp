/*
 * Writes entries into a zip with a password, in the container's order or in the order given.
 */
#include "support/zips.h"

#include "foundation/crypto/key_utils.h"
#include "platform/data/zip_writer.h"

namespace test {
std::string ZipOf(const Entries& entries, std::string_view password) {
  return ZipInOrder({entries.begin(), entries.end()}, password);
}

std::string ZipInOrder(const OrderedEntries& entries, std::string_view password) {
  platform::ZipWriter zip(password);
  for (const auto& [name, bytes] : entries) zip.Add(name, bytes);
  return zip.Finish();
}

std::string ZipPassword() {
  std::string password;
  // The bytes 1, 20 and 255 give "1,20,255,", and the last comma goes after the loop. There must
  // be at least one byte, since `pop_back` needs a text that is not empty.
  for (const unsigned char byte : KeyUtils::GetResNumber()) password += std::to_string(byte) + ',';
  password.pop_back();
  return password;
}
}  // namespace test
