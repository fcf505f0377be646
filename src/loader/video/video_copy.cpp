#include "loader/video/video_copy.h"

#include "foundation/files/file_utils.h"
#include "foundation/text/const_string.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/net/web_request.h"

namespace loader {
using namespace platform;

Routine<> CopyVideo(std::string url, std::string path) {
  if (Files::Exists(path)) co_return;
  const std::shared_ptr<WebRequest> request = WebRequest::Get(url);
  const bool isDone = co_await Done(request);
  if (!isDone) co_return;
  if (!request->GetError().empty()) throw Error("{} is not copied: {}", url, request->GetError());
  FileUtils::SaveBytes(path, request->GetBytes());
}

void TakeNewerVideo(const std::string& path) {
  const std::string newer = path + ConstString::Instance().U_SUFFIX;
  if (Files::Exists(newer)) Files::Rename(newer, path);
}
}  // namespace loader
