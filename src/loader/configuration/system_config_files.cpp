#include "loader/configuration/system_config_files.h"

#include <string>
#include <utility>

#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "loader/configuration/setting_forms.h"
#include "loader/files/res_loader.h"
#include "platform/data/xml.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

namespace loader {
namespace {
using namespace platform;
using namespace forms;

constexpr std::string_view EditorSection = "editorSetting";

// In the editor, a path that begins with "../" begins at the application folder.
template <auto Field> void FixedPath(std::string_view path) {
  Text<Field>(path.starts_with("../") ? fmt::format("{}/{}", Folders::Instance().application, path) : path);
}

void TakeVersionCheck(std::string_view value) {
  Flag<&SystemConfig::IsOpenVersionCheck>(value);
  LoggerHelper::Debug("[SystemConfig] IsOpenVersionCheck:{0},str:{1}",
                      SystemConfig::Instance().IsOpenVersionCheck, value);
}

void TakeLogFilter(std::string_view value) {
  Text<&SystemConfig::logFilter>(value);
  LoggerHelper::SetRegEx(value);
}

std::string_view Optional(const XmlElement& element, std::string_view attribute) {
  const std::string* value = element.attributes.Find(attribute);
  return value ? *value : std::string_view();
}

std::string_view Required(const XmlElement& element, std::string_view attribute) {
  if (!element.attributes.Contains(attribute)) throw Error("<{}> lacks \"{}\"", element.tag, attribute);
  return Optional(element, attribute);
}

constexpr std::pair<std::string_view, LogLevel> LogLevels[] = {
    {"DEBUG", LogLevel::DEBUG}, {"INFO", LogLevel::INFO},     {"WARNING", LogLevel::WARNING},
    {"ERROR", LogLevel::ERROR}, {"EXCEPT", LogLevel::EXCEPT}, {"CRITICAL", LogLevel::CRITICAL},
};

void TakeLogLevels(const XmlElement& section) {
  LogLevel levels = LogLevel::NONE;
  for (const XmlElement& item : section.children) {
    if (item.tag != "item" || Required(item, "state") != "1") continue;
    for (const auto& [name, level] : LogLevels) {
      if (name == Optional(item, "logLevel")) levels = levels | level;
    }
  }
  LoggerHelper::Instance().CurrentLogLevels = levels;
}

struct Setting {
  std::string_view section;
  std::string_view attribute;
  Form take = nullptr;
  decltype(&Optional) read = Optional;
  void (*takeChildren)(const XmlElement& section) = nullptr;
};

// In the order in which they are read: a fault keeps what stands above it.
constexpr Setting Settings[] = {
    {"mode", "releaseMode", Flag<&SystemConfig::ReleaseMode>, Required},
    {"mode", "isLocalUpdateVersion", TakeVersionCheck},
    {"cfg", "url", Text<&SystemConfig::CfgUrl>},
    {"link", "defaultAccount", Text<&SystemConfig::DefaultAccount>},
    {"link", "defaultServer", Text<&SystemConfig::DefaultServer>},
    {"logSetting", "filter", TakeLogFilter, Optional, TakeLogLevels},
    {"logSetting", "IsRecordRPCMsg", FlagThatStays<&SystemConfig::IsRecordRPCMsg>},
    {"logSetting", "IsLogForSP", FlagThatStays<&SystemConfig::IsLogForSP>},
    {"profilerSetting", "beginSample", Flag<&SystemConfig::canProfilerBeginSample>, Required},
    {EditorSection, "dllPath", FixedPath<&SystemConfig::DllPath>},
    {EditorSection, "resPath", FixedPath<&SystemConfig::ResPath>},
    {EditorSection, "online", Flag<&SystemConfig::ONLINE>, Required},
};

void TakeSettings(const XmlElement& root) {
  if (root.tag != "config") throw Error("its root is <{}>, not <config>", root.tag);
  for (const Setting& setting : Settings) {
    const XmlElement* section = root.FindChild(setting.section);
    if (!section || (setting.section == EditorSection && !EnginePropUtils::Instance().IsEditor)) continue;
    setting.take(setting.read(*section, setting.attribute));
    if (setting.takeChildren) setting.takeChildren(*section);
  }
}

void LoadSystemConfigForPlatform(std::string_view fileName,
                                 std::string load(std::string_view) = ResLoader::LoadStringFromSystem) try {
  TakeSettings(XmlElement::Parse(load(fileName)));
} catch (const Error& error) {
  LoggerHelper::Error("文件:{0} Load[Fail],reson:{1}", fileName, foundation::Describe(error));
}

void SetRuntimeFolder(std::string folder) {
  SystemConfig& config = SystemConfig::Instance();
  config.ResourcesPath = folder + ConstString::Instance().ResourcesPath + '/';
  config.RuntimeResourcePath = std::move(folder);
}

void LoadForEditor() {
  SystemConfig& config = SystemConfig::Instance();
  const ConstString& names = ConstString::Instance();
  const std::string& application = Folders::Instance().application;
  config.isDevelopeMode = true;

  const std::string overlay = application + '/' + names.ResourcesPath + names.SystemConfigExFile;
  const auto load = [](std::string_view path) { return FileUtils::LoadFile(path).value_or(""); };
  if (Files::Exists(overlay)) LoadSystemConfigForPlatform(overlay, load);
  SetRuntimeFolder(config.ReleaseMode ? foundation::ReplaceAll(application, "\\", "/") + "/StreamingAssets/"
                                      : config.ResPath);
}
}  // namespace

void LoadLocalSystemConfig() {
  const ConstString& names = ConstString::Instance();
  const EnginePropUtils& device = EnginePropUtils::Instance();
  SetRuntimeFolder(Folders::Instance().data + names.RutimeResource + '/');
  LoadSystemConfigForPlatform(names.SystemConfigFile);

  if (device.IsEditor) {
    LoadForEditor();
  } else if (device.Platform == RuntimePlatform::Android) {
    LoadSystemConfigForPlatform(names.SystemConfigAndroidFile);
  } else if (device.Platform == RuntimePlatform::IPhone) {
    LoadSystemConfigForPlatform(names.SystemConfigIOSFile);
  } else if (device.Platform == RuntimePlatform::WindowsPlayer) {
    SetRuntimeFolder(Folders::Instance().package + '/');
  }

  const SystemConfig& config = SystemConfig::Instance();
  LoggerHelper::Info("RuntimeResourcePath:{0},dllPath:{1},ReleaseMode:{2}", config.RuntimeResourcePath,
                     config.DllPath, config.ReleaseMode);
}
}  // namespace loader
