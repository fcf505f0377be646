#include "config/tables/xml_data_runtime_loader.h"

#include "config/codec/xml_serializer.h"
#include "config/tables/xml_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "loader/files/file_access_manager.h"
#include "loader/files/res_loader.h"
#include "platform/core/error.h"

using namespace config;
using GameData::XMLSerializer;
using platform::Error, platform::RuntimePlatform;

namespace {
struct Paths : foundation::Names<Paths> {
  const std::string DATA_PBUFS = Text(452);
};

std::string PathOf(std::string_view name) {
  return fmt::format("{}{}{}", Paths::Instance().DATA_PBUFS, name, XMLManager::PBUF_SUFFIX);
}

// The package would give no bytes for a missing file, and that would pass for an empty table.
std::string LoadPacked(const std::string& path) {
  std::optional<std::string> bytes;
  if (FileAccessManager::IsFileExist(path)) bytes = FileAccessManager::LoadBytes(path);
  if (!bytes) throw Error("the package has no file {}", path);
  return *std::move(bytes);
}

std::string LoadLoose(const std::string& path) {
  std::optional<std::string> bytes = ResLoader::LoadByteFromSystem(path);
  if (!bytes) throw Error("there is no file {}", path);
  return *std::move(bytes);
}

AnyRow Decode(const TableType& table, std::string_view bytes) {
  return std::get<AnyRow>(XMLSerializer::Deserialize(XMLSerializer::RowKey(table.id), {}, bytes));
}
}  // namespace

bool XMLDataRuntimeLoader::IsReleaseMode() {
  switch (EnginePropUtils::Instance().Platform) {
    case RuntimePlatform::Android:
    case RuntimePlatform::IPhone:
    case RuntimePlatform::WindowsPlayer:
    case RuntimePlatform::WindowsEditor:
    case RuntimePlatform::MacEditor: return SystemConfig::Instance().ReleaseMode;
    default: return false;
  }
}

IXMLDataLoader::Bytes XMLDataRuntimeLoader::LoadStream(std::string_view name) {
  if (UsesPackage()) return std::make_shared<const std::string>(LoadPacked(PathOf(name)));

  if (const Bytes* kept = looseFiles.Find(name)) return *kept;
  auto file = std::make_shared<const std::string>(LoadLoose(SystemConfig::Instance().ResPath + PathOf(name)));
  looseFiles.Add(name, file);
  return file;
}

AnyRow XMLDataRuntimeLoader::GetValue(int32_t key, const TableIndex& index, const TableType& table) {
  const auto [position, length] = index.Locate(key);
  if (UsesPackage()) return Decode(table, LoadFileBlock(table.name, position, length));

  const Bytes file = LoadStream(table.name);
  return Decode(table, std::string_view(*file).substr(position, length));
}

std::string XMLDataRuntimeLoader::LoadFileBlock(std::string_view name, uint32_t offset, int32_t length) {
  const std::string path = PathOf(name);
  std::optional<std::string> bytes = FileAccessManager::LoadFileBlock(path, offset, length);
  if (!bytes) throw Error("the package has no file {}", path);
  return *std::move(bytes);
}

bool XMLDataRuntimeLoader::UsesPackage() {
  if (!usesPackage) usesPackage = IsReleaseMode();
  return *usesPackage;
}
