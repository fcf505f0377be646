#include "engine/start/boot/sdk_choice.h"

#include <algorithm>

#include "engine/start/boot/code_library.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "platform/types/type_registry.h"
#include "sdk/platform_sdk_mgr.h"

namespace engine {
namespace {
using namespace platform;
using enum RuntimePlatform;

struct Choice {
  RuntimePlatform platform;
  std::string_view language;   // empty for any
  std::string_view className;  // empty for the base
  std::string_view logLine;
};

// The first that fits decides.
constexpr Choice Choices[] = {
    {Android, SystemConfig::LANG_KR, "", "[AddPlatformSdk] 添加AndroidKoreaSdkMgr[OK]"},
    {Android, SystemConfig::LANG_US, "AndroidUsSdkMgr", "[AddPlatformSdk] 添加US AndroidSdkMgr[OK]"},
    {Android, "", "AndroidSdkMgr", "[AddPlatformSdk] 添加AndroidSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_CN, "", "[AddIOSSdk] 添加IOSSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_US, "", "[AddIOSSdk] 添加US IOSSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_TW, "", "[AddIOSSdk] 添加TW IOSSdkMgr[OK]"},
    {IPhone, "", "", ""},
};
constexpr Choice WithoutSdk = {{}, "", "", "[AddPlatformSdk] 添加PlatformSdkMgr[OK]"};

const Choice& Choose() {
  const SystemConfig& config = SystemConfig::Instance();
  const Choice* choice = std::ranges::find_if(Choices, [&](const Choice& row) {
    return row.platform == EnginePropUtils::Instance().Platform &&
           (row.language.empty() || row.language == config.Language);
  });
  return config.IsUsePlatformSdk && choice != std::end(Choices) ? *choice : WithoutSdk;
}
}  // namespace

void AddPlatformSdk(SceneObject& driverObject) {
  const Choice& choice = Choose();
  const Type& base = TypeRegistry::Instance().Get(typeid(PlatformSdkMgr));
  const Type* type = choice.className.empty() ? nullptr : FindLinkedClass(choice.className);
  driverObject.Add(type ? *type : base, base);
  if (!choice.logLine.empty()) LoggerHelper::Info(choice.logLine);
}
}  // namespace engine
