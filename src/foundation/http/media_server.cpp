#include "foundation/http/media_server.h"

#include "foundation/crypto/base64.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/crypto/secrets.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/pool_job.h"
#include "platform/core/waits.h"
#include "platform/net/web_request.h"

namespace foundation::media_server {
namespace {
using namespace platform;
using Answer = std::optional<std::string>;

struct Upload {
  std::string body, signature;
};

std::string Sign(std::string_view salt, std::string_view subject) {
  return MD5Utils::CreateMD5(Secrets::Get(salt).append(subject));
}

Routine<Answer> Post(std::string url, std::string body) {
  const auto request = WebRequest::PostBytes(url, std::move(body));
  const bool isDone = co_await Done(request);
  if (!isDone) co_return std::nullopt;
  if (request->GetError().empty()) co_return request->GetBytes();
  LoggerHelper::Except(Error("{}: {}", url, request->GetError()));
  co_return std::nullopt;
}
}  // namespace

Routine<Answer> Put(std::string endpoint, std::string bytes, std::string parameters) {
  PoolJob encode([bytes = std::move(bytes)] {
    Upload upload{ToBase64(bytes), {}};
    upload.signature = SignUpload(upload.body);
    return upload;
  });
  Upload upload = co_await encode;
  co_return co_await Post(endpoint + "action=put&md5=" + upload.signature + parameters,
                          std::move(upload.body));
}

std::string SignUpload(std::string_view text) { return Sign("mediaUploadSalt", text); }

PutReply PutReply::Read(std::string_view reply) {
  const std::vector<std::string_view> fields = Split(reply, ',');
  if (fields.size() != 2) return {fields[0], {}, {}};
  return {fields[0], fields[1], TryParseNumber<int32_t>(fields[0])};
}

Routine<Answer> Ask(std::string endpoint, std::string action, std::string subject, std::string parameters) {
  constexpr size_t EmptyBody = 5;  // bytes of 0, since the servers refuse a request without any
  const std::string signature = Sign("mediaDownloadSalt", subject);
  co_return co_await Post(endpoint + "action=" + action + "&md5=" + signature + parameters,
                          std::string(EmptyBody, '\0'));
}
}  // namespace foundation::media_server
