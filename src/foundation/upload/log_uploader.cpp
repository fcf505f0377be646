#include "foundation/upload/log_uploader.h"

#include <algorithm>

#include "foundation/crypto/key_utils.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/crypto/secrets.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/one_line.h"
#include "foundation/text/packing.h"
#include "platform/core/clock.h"
#include "platform/core/singleton.h"
#include "platform/core/waits.h"
#include "platform/net/web_request.h"

using namespace platform;
using namespace foundation;

namespace {
struct FormTexts : Names<FormTexts> {
  const std::string bundleName = Text(641);
  const std::string playerInfo = Text(642);
  const std::string bug = Text(644);
  const std::string force = Text(645);
  const std::string time = Text(646);
  const std::string verify = Text(647);

  const std::string PlayerFormat = Text(643);
};
}  // namespace

LogUploader& LogUploader::GetInstance() { return Singleton<LogUploader>(); }

uint64_t LogUploader::GetTimestamp() {
  return std::chrono::floor<std::chrono::seconds>(WallClock::UtcNow()).time_since_epoch().count();
}

std::string LogUploader::BuiltInUrl() {
  const std::string host = Secrets::Find("errorHost").value_or("");
  return host.empty() ? host : host + "/uploadlog/common.php";
}

void LogUploader::UploadBug(std::string_view message) {
  if (!NeedUploadLog || UploadLogUrl.empty() || !DriverInstance || IsOnWhiteList(message)) return;
  DriverInstance->Start(DoUploadBug(std::string(message)));
}

void LogUploader::SetWhiteList(std::vector<std::string> texts) {
  const std::lock_guard lock(mutex);
  whiteList = std::move(texts);
}

bool LogUploader::IsOnWhiteList(std::string_view message) const {
  const std::lock_guard lock(mutex);
  return std::ranges::any_of(whiteList, [&](const auto& text) { return message.find(text) != message.npos; });
}

// Whatever fails here is logged and so becomes a report of its own. Only the counter ends that.
Routine<> LogUploader::DoUploadBug(std::string report) {
  co_await EndOfFrame();
  std::string failure;
  try {
    const std::shared_ptr<WebRequest> request = WebRequest::PostForm(UploadLogUrl, MakeForm(report));
    if (!co_await Done(request)) co_return;
    failure = request->GetError();
    if (failure.empty()) EngineLog::Info("upload log:" + OneLine(request->GetText()));
  } catch (const Error& error) {
    failure = error.what();
  }
  if (failure.empty()) co_return;
  EngineLog::Error("upload log error:" + failure);
  if (++ErrorCounter >= MostFailures) NeedUploadLog = false;
}

WebRequest::Form LogUploader::MakeForm(const std::string& report) const {
  constexpr std::string_view Force = "1";
  const FormTexts& texts = FormTexts::Instance();
  const std::string time = ToText(GetTimestamp());
  return {{texts.bundleName, BundleName},
          {texts.playerInfo, Format(texts.PlayerFormat, ServerId, Account, AvatarName, SceneId, Paras)},
          {texts.bug, report},
          {texts.force, std::string(Force)},
          {texts.time, time},
          {texts.verify,
           MD5Utils::CreateMD5(fmt::format("{}{}{}{}", BundleName, Force, time,
                                           CommonUtils::PackArray(KeyUtils::Instance().downloadKey)))}};
}
