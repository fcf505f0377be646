#include "loader/update/platform_update_callback.h"

#include "foundation/log/logger_helper.h"
#include "loader/update/version_manager.h"
#include "platform/core/application.h"

namespace {
using platform::Application;

void GoOn() { VersionManager::Instance()->CheckPkgVersion(); }

constexpr PlatformUpdateCallback::Answer Table[] = {
    {"OnNotNewVersion", "[OnNotNewVersion] result:", GoOn},
    {"OnNotSDCard", "[OnNotSDCard] resp:"},
    {"OnCancelNormalUpdate", "[OnCancelNormalUpdate] resp:", Application::Quit},
    {"OnCheckVersionFailure", "[OnCheckVersionFailure] resp:"},
    {"OnForceUpdateLoading", "[OnForceUpdateLoading] resp:"},
    {"OnNormalUpdateLoading", "[OnNormalUpdateLoading] resp:"},
    {"OnNetWorkError", "[OnNetWorkError] resp:"},
    {"OnUpdateException", "[OnUpdateException] resp:"},
    {"OnCancelForceUpdate", "[OnCancelForceUpdate] resp:", Application::Quit},
};
}  // namespace

constinit const std::span<const PlatformUpdateCallback::Answer> PlatformUpdateCallback::Answers = Table;

void PlatformUpdateCallback::Answer::Take(std::string_view text) const {
  LoggerHelper::Info("{0}{1}", logLine, text);
  if (react) react();
}
