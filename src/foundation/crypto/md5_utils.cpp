#include "foundation/crypto/md5_utils.h"

#include <nettle/md5.h>

#include <vector>

#include "foundation/log/driver_logger.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/files/file.h"

namespace {
class RunningDigest {
 public:
  RunningDigest() { md5_init(&state); }

  void Add(std::span<const std::byte> data) {
    if (!data.empty()) md5_update(&state, data.size(), reinterpret_cast<const uint8_t*>(data.data()));
  }
  MD5Utils::Digest Finish() {
    MD5Utils::Digest digest;
    md5_digest(&state, digest.size(), reinterpret_cast<uint8_t*>(digest.data()));
    return digest;
  }

 private:
  md5_ctx state;
};
}  // namespace

MD5Utils::Digest MD5Utils::CreateMD5(std::span<const std::byte> data) {
  RunningDigest digest;
  digest.Add(data);
  return digest.Finish();
}

std::string MD5Utils::FormatMD5(std::span<const std::byte> data) {
  std::string text;
  for (const std::byte byte : data) text += fmt::format("{:02x}", std::to_integer<int>(byte));
  return text;
}

std::string MD5Utils::CreateMD5(std::string_view text) {
  return FormatMD5(CreateMD5(foundation::AsBytes(text)));
}

std::string MD5Utils::BuildFileMd5(std::string_view filePath) try {
  std::optional<platform::File> file = platform::File::OpenToRead(filePath);
  if (!file) throw platform::Error("there is no such file");

  RunningDigest digest;
  std::vector<char> piece(64 * 1024);
  while (const size_t size = file->Read(piece)) digest.Add(foundation::AsBytes({piece.data(), size}));
  return FormatMD5(digest.Finish());
} catch (const std::exception& error) {
  DriverLogger::Error("文件:{0} 生成Md5值[Fail],reason:{1}", filePath, foundation::Describe(error));
  return {};
}
