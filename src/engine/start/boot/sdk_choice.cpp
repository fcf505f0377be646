#include "engine/start/boot/sdk_choice.h"

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "platform/scene/scene_object.h"

namespace engine {
namespace {
using namespace platform;
using enum RuntimePlatform;

struct Choice {
  RuntimePlatform platform;
  std::string_view language;  // empty for any
  std::string_view className;
  std::string_view logLine;
};

constexpr std::string_view WithoutSdk = "PlatformSdkMgr";

// The first that fits decides.
constexpr Choice Choices[] = {
    {Android, SystemConfig::LANG_KR, WithoutSdk, "[AddPlatformSdk] 添加AndroidKoreaSdkMgr[OK]"},
    {Android, SystemConfig::LANG_US, "AndroidUsSdkMgr", "[AddPlatformSdk] 添加US AndroidSdkMgr[OK]"},
    {Android, "", "AndroidSdkMgr", "[AddPlatformSdk] 添加AndroidSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_CN, WithoutSdk, "[AddIOSSdk] 添加IOSSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_US, WithoutSdk, "[AddIOSSdk] 添加US IOSSdkMgr[OK]"},
    {IPhone, SystemConfig::LANG_TW, WithoutSdk, "[AddIOSSdk] 添加TW IOSSdkMgr[OK]"},
    {IPhone, "", WithoutSdk, ""},
};
constexpr Choice NoChoice = {{}, "", WithoutSdk, "[AddPlatformSdk] 添加PlatformSdkMgr[OK]"};

const Choice& Choose() {
  const SystemConfig& config = SystemConfig::Instance();
  const Choice* choice = std::ranges::find_if(Choices, [&](const Choice& row) {
    return row.platform == EnginePropUtils::Instance().Platform &&
           (row.language.empty() || row.language == config.Language);
  });
  return config.IsUsePlatformSdk && choice != std::end(Choices) ? *choice : NoChoice;
}
}  // namespace

void AddPlatformSdk(SceneObject& driverObject) {
  const Choice& choice = Choose();
  driverObject.Add(choice.className);
  if (!choice.logLine.empty()) LoggerHelper::Info(choice.logLine);
}
}  // namespace engine
