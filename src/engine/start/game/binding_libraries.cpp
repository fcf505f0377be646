#include "engine/start/game/binding_libraries.h"

#include "engine/start/boot/code_library.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"

namespace engine {
namespace {
constexpr std::string_view BindingLibraries[] = {"LuaRuntime.dll", "LuaWrappers.dll"};

void LoadFromFile(const std::string& path) try {
  CodeLibrary::FromFile(path);
} catch (const platform::Error& error) {
  LoggerHelper::Error("代码库文件:{0},{1}", path, error.what());
}
}  // namespace

void LoadBindingLibraries() {
  const SystemConfig& config = SystemConfig::Instance();
  for (const std::string_view name : BindingLibraries) {
    if (config.ReleaseMode) {
      CodeLibrary::FromPackage(name, LogLevel::ERROR);
    } else {
      LoadFromFile(fmt::format("{}{}", config.DllPath, name));
    }
  }
}
}  // namespace engine
