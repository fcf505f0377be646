#include "engine/start/game/logo.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

namespace engine {
namespace {
using namespace platform;

void TellLoaded(std::string_view /*url*/) { EventDispatcher::TriggerEvent("OnLogoLoaded"); }
}  // namespace

void OnGetLogo() {
  const std::string path = Folders::Instance().data + ConstString::Instance().LogoPath;
  const std::string url = SystemConfig::GetValueInCfg("LogoUrl");
  if (url.empty()) {
    Files::Delete(path);
    return;
  }
  if (Files::Exists(path) && MD5Utils::BuildFileMd5(path) == SystemConfig::GetValueInCfg("LogoMd5")) return;
  HttpWrappr::Instance()->LoadWwwFile(url, path, false, {}, Action<std::string_view>::Of<&TellLoaded>(), {});
}
}  // namespace engine
