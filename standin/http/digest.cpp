#include "standin/http/digest.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <nettle/md5.h>

namespace standin {
std::string Md5(std::string_view text) {
  md5_ctx context;
  md5_init(&context);
  md5_update(&context, text.size(), reinterpret_cast<const uint8_t*>(text.data()));
  uint8_t digest[MD5_DIGEST_SIZE];
  md5_digest(&context, sizeof digest, digest);
  return fmt::format("{:02x}", fmt::join(digest, ""));
}
}  // namespace standin
