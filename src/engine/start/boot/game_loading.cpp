#include "engine/start/boot/game_loading.h"

#include <algorithm>
#include <array>

#include "engine/start/boot/code_library.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/progress_bar.h"
#include "platform/types/type_registry.h"

namespace engine {
namespace {
using namespace platform;

constexpr float ProgressWithLibraries = 0.3f;

struct Libraries : foundation::Names<Libraries> {
  const std::string ENGINE_DLL = Text(11294);
  const std::string GAME_LOGIC_DLL = Text(11295);
  const std::array<std::string, 7> GeneratedLibs = {Text(11297), Text(11298), Text(11299), Text(11300),
                                                    Text(11302), Text(11303), Text(11304)};
  // Among the loose ones, a name with this prefix lies in a folder of its own.
  const std::string GeneratedPrefix = Text(629);
  const std::string GeneratedFolder = Text(630);

  const std::string EngineClassName = Text(628);
  const std::string CLIENT_CLASS_NAME = Text(11296);
};

struct LogTitles : foundation::Names<LogTitles> {
  const std::string Android = Text(631);
  const std::string IPhone = Text(632);
  const std::string Release = Text(11279);
};

const Type* LinkedEngine() { return FindLinkedClass("EngineDriver"); }

const Type* LoadLibsFromFileSystem() {
  const Libraries& names = Libraries::Instance();
  for (const std::string& name : names.GeneratedLibs) CodeLibrary::FromPackage(name);
  ProgressBar::Instance()->UpdateProgress(ProgressWithLibraries, true);
  const std::optional<CodeLibrary> library = CodeLibrary::FromPackage(names.ENGINE_DLL);
  return library ? library->GetClass(names.EngineClassName) : nullptr;
}

const Type* LoadLibsFromLocal() {
  const Libraries& names = Libraries::Instance();
  const std::string& folder = SystemConfig::Instance().DllPath;
  for (const std::string& name : names.GeneratedLibs) {
    CodeLibrary::FromFile(folder + (name.starts_with(names.GeneratedPrefix) ? names.GeneratedFolder : "") +
                          name);
  }
  return CodeLibrary::FromFile(folder + names.ENGINE_DLL).GetClass(names.EngineClassName);
}

template <auto Title> const Type* ReleasedClient() {
  LoggerHelper::Info("[{0}][LoadClient] 加载主程序:{1}[Start]", LogTitles::Instance().*Title,
                     Libraries::Instance().GAME_LOGIC_DLL);
  ConfirmBox::Instance()->Close();
  return FindLinkedClass("Main");
}

const Type* TestClient() {
  LoggerHelper::Info("[IphoneTest] 加载主程序");
  return FindLinkedClass(Libraries::Instance().CLIENT_CLASS_NAME);
}

const Type* LocalClient() {
  const std::string path = SystemConfig::Instance().DllPath + Libraries::Instance().GAME_LOGIC_DLL;
  LoggerHelper::Info("[开发模式] 加载主程序代码库:{0}[Start]", path);
  return CodeLibrary::FromFile(path).GetClass(Libraries::Instance().CLIENT_CLASS_NAME);
}

struct Road {
  StartMode mode;
  std::string_view engineTitle;
  const Type* (*findEngine)();
  const Type* (*findClient)();
};

constexpr Road Roads[] = {
    {StartMode::IPhone, "[IPhone发布模式]", LinkedEngine, ReleasedClient<&LogTitles::IPhone>},
    {StartMode::Android, "[Android发布模式]", LinkedEngine, ReleasedClient<&LogTitles::Android>},
    {StartMode::IphoneTest, "[IphoneTest模式]", LinkedEngine, TestClient},
    {StartMode::Release, "[开发模式下--发布模式]", LoadLibsFromFileSystem,
     ReleasedClient<&LogTitles::Release>},
    {StartMode::Development, "开发模式", LoadLibsFromLocal, LocalClient},
};

const Road* FindRoad() {
  const Road* road = std::ranges::find(Roads, GetStartMode(), &Road::mode);
  return road == std::end(Roads) ? nullptr : road;
}
}  // namespace

StartMode GetStartMode() {
  switch (EnginePropUtils::Instance().Platform) {
    case RuntimePlatform::IPhone: return StartMode::IPhone;
    case RuntimePlatform::Android: return StartMode::Android;
    case RuntimePlatform::MacEditor:
    case RuntimePlatform::WindowsEditor:
    case RuntimePlatform::WindowsPlayer:
      if (SystemConfig::Instance().isIphoneTest) return StartMode::IphoneTest;
      return SystemConfig::Instance().ReleaseMode ? StartMode::Release : StartMode::Development;
    default: return StartMode::None;
  }
}

void AddEngineDriver(SceneObject& driverObject) {
  const Road* road = FindRoad();
  if (!road) return;
  LoggerHelper::Info("{0}[LoadEngine] 加载引擎库[Start]", road->engineTitle);
  if (const Type* type = road->findEngine())
    driverObject.Add(*type, TypeRegistry::Instance().Get(typeid(Component)));
}

std::unique_ptr<Object> CreateClient() {
  const Road* road = FindRoad();
  const Type* type = road ? road->findClient() : nullptr;
  if (!type) return nullptr;
  if (!type->make) throw Error("{} cannot be made without arguments", type->name);
  return type->make();
}
}  // namespace engine
