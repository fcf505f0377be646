#include "loader/update/digest_check.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/text_utils.h"
#include "platform/core/pool_job.h"
#include "platform/files/files.h"

using namespace platform;

namespace loader {
namespace {
// A wrong file that stays behind fails again at the next check.
void Discard(std::string_view path) try { Files::Delete(path); } catch (const Error& error) {
  LoggerHelper::Except(error);
}
}  // namespace

Routine<bool> HasDigest(std::string path, std::string md5, std::string_view complaint, std::string name) {
  const std::string wanted = foundation::LowerCased(foundation::Trim(md5));
  const PoolJob digest([path] { return MD5Utils::BuildFileMd5(path); });
  const std::string found = co_await digest;
  if (!wanted.empty() && found == wanted) co_return true;
  Discard(path);
  LoggerHelper::Error(complaint, name, wanted, found);
  co_return false;
}
}  // namespace loader
