/*
 * Describes the device, its system, network and SDK ids as ordered key and value pairs, the head,
 * and sends it with the pairs of an event as JSON at the end of a GET address. The constructor
 * makes the head first and then the address from the config. UploadLog works on a copy of the head
 * as it was last made and does not refresh it, so a change of network shows only after InitLogHead
 * or logHead has run again. A failed request is logged and not repeated here.
 */
#include "foundation/upload/upload_log_mgr.h"

#include "foundation/http/http_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/running_platform.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "foundation/text/json_text.h"
#include "foundation/text/text_utils.h"
#include "foundation/upload/hooks.h"
#include "platform/core/singleton.h"
#include "platform/net/http_error.h"
#include "platform/net/url.h"
#include "platform/types/conversion.h"

using namespace platform;
using namespace foundation;

namespace {
constexpr const char* Unknown = "unknow";

// Keys of the head, read by number from the text table. LogVersion is the exception: it is the
// value that goes under log_version.
struct HeadTexts : Names<HeadTexts> {
  const std::string LogVersion = Text(255);

  const std::string device_name = Text(256);
  const std::string os_name = Text(257);
  const std::string os_version = Text(258);
  const std::string device_id = Text(259);
  const std::string user_id = Text(260);
  const std::string channel_id = Text(261);
  const std::string game_id = Text(262);
  const std::string log_version = Text(263);
  const std::string platform = Text(264);
  const std::string sdk_channel = Text(265);
};

// Takes the first IPv4 address of the first interface that has one. Interfaces without any are
// passed over.
std::string FirstAddress() {
  for (const NetworkInterface& network : Device::Instance().interfaces) {
    if (!network.ipv4Addresses.empty()) return network.ipv4Addresses.front();
  }
  return "0.0.0.0";
}

// "Android OS 9 " of "Android OS 9 / API-28"
std::string SystemName(const std::string& system) {
  // Without a slash, find gives npos and substr keeps the whole text. A slash in front would leave
  // nothing, so the text is then kept as it is.
  const size_t slash = system.find('/');
  return slash == 0 ? system : system.substr(0, slash);
}

std::string NameOf(Reachability reachability) {
  switch (reachability) {
    case Reachability::Carrier: return "3G/4G";
    case Reachability::Lan: return "WIFI";
    default: return "unknow network";
  }
}

// Everything that is neither Android nor iPhone, the editor included, counts as "3".
std::string CodeOf(RuntimePlatform platform) {
  if (platform == RuntimePlatform::Android) return "2";
  return platform == RuntimePlatform::IPhone ? "1" : "3";
}

void TellFailure(int32_t status) {
  // A status without a known phrase is logged as its number. Otherwise the blanks go, so "Not
  // Found" becomes "NotFound".
  const std::string_view phrase = ReasonPhrase(status);
  LoggerHelper::Info("UploadLogMgr UploadLog statusCode:{0}",
                     phrase.empty() ? ToText(status) : ReplaceAll(phrase, " ", ""));
}
}  // namespace

UploadLogMgr& UploadLogMgr::GetInstance() { return Singleton<UploadLogMgr>(); }

UploadLogMgr::UploadLogMgr() {
  InitLogHead();
  UpdateUrl(SystemConfig::Instance().UploadYunYingLogServer);
}

void UploadLogMgr::InitLogHead() {
  const EnginePropUtils& engine = EnginePropUtils::Instance();
  const bool isPhone = IsOnPhone();
  const std::optional<SdkIds> sdk = isPhone ? GetSdkIds() : std::nullopt;
  // Off the phone, or when the SDK gives no ids, all four ids read Unknown, so the head has the
  // same keys everywhere.
  const SdkIds ids = sdk.value_or(SdkIds{Unknown, Unknown, Unknown, Unknown});
  const HeadTexts& texts = HeadTexts::Instance();

  const std::pair<std::string_view, std::string> fields[] = {
      {"ip", FirstAddress()},
      {texts.device_name, engine.DeviceModel},
      {texts.os_name, SystemName(engine.OperatingSystem)},
      {texts.os_version, isPhone ? engine.OperatingSystem : Device::Instance().runtimeVersion},
      {texts.device_id, isPhone ? engine.DeviceUniqueIdentifier : Unknown},
      {texts.user_id, ids.userId},
      {texts.channel_id, ids.channelId},
      {texts.game_id, ids.gameId},
      {"app_id", ids.appId},
      {"network", NameOf(Device::Instance().reachability)},
      {texts.log_version, texts.LogVersion},
      {texts.platform, CodeOf(engine.Platform)},
      {texts.sdk_channel, ids.channelId},
  };
  head.Clear();
  for (const auto& [key, value] : fields) head.Set(key, value);
}

// The result refers to the member itself, so the next InitLogHead changes what the caller holds.
const UploadLogMgr::Fields& UploadLogMgr::logHead() {
  InitLogHead();
  return head;
}

// Start-up comes by here, and goes on without events if the address is no format.
void UploadLogMgr::UpdateUrl(std::string_view server) {
  const std::string& format = SystemConfig::Instance().UploadYunYingLogUrl;
  if (format.empty()) return;
  // Cleared before formatting, so that after a failure UploadLog finds no address and sends
  // nothing, rather than using the former one.
  urlPath.clear();
  try {
    urlPath = Format(format, server);
    LoggerHelper::Info("UploadLog m_urlPath: {0}", urlPath);
  } catch (const Error& error) {
    LoggerHelper::Error("no event is uploaded: {0}", error.what());
  }
}

void UploadLogMgr::UploadLog(const std::vector<std::string>& data) const {
  if (data.size() % 2 != 0) return LoggerHelper::Error("UploadLogMgr UploadLog:data.Length % 2 != 0");
  if (SystemConfig::Instance().UploadYunYingLogUrl.empty() || urlPath.empty()) return;

  // A copy, so that the pairs of this event do not stay in the head for the next one.
  Fields event = head;
  // For "activate_game_time" the caller's value is ignored and the current active time is sent. If
  // a key comes twice, the later pair wins.
  for (size_t i = 0; i < data.size(); i += 2)
    event.Set(data[i], data[i] == "activate_game_time" ? GetActiveTime() : data[i + 1]);
  // Encoded whole, since "#", "&" or "%" in a value would change what the server reads.
  HttpUtils::Get(urlPath + ContentHead + EncodeFormText(JsonText(ToValue(event))), nullptr,
                 HttpUtils::FailAction::Of<&TellFailure>());
}
