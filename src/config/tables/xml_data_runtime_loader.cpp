/*
 * Fetches table files and single rows, either from the package or from loose files under the
 * resource path. The first use of a loader picks the source. A row goes from its place in the
 * index to its bytes and from there through the serializer. In the package each row is a read of
 * its own, while loose rows are cut out of the file that `LoadStream` keeps in memory.
 */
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

std::string Found(std::optional<std::string> bytes, std::string_view path) {
  if (!bytes) throw Error("there is no file {}", path);
  return *std::move(bytes);
}

AnyRow Decode(const TableType& table, std::string_view bytes) {
  return std::get<AnyRow>(XMLSerializer::Deserialize(XMLSerializer::RowKey(table.id), {}, bytes));
}
}  // namespace

// The release setting counts only on the platforms listed; on others the answer is false, and a
// loader then reads loose files.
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
  if (UsesPackage()) {
    const std::string path = PathOf(name);
    return std::make_shared<const std::string>(Found(FileAccessManager::LoadBytes(path), path));
  }
  // The kept copy serves the index and all later rows, so that both come from the same bytes. A
  // missing file raises before it is added, so the next call looks for it again.
  if (const Bytes* kept = looseFiles.Find(name)) return *kept;
  const std::string path = SystemConfig::Instance().ResPath + PathOf(name);
  auto file = std::make_shared<const std::string>(Found(ResLoader::LoadByteFromSystem(path), path));
  looseFiles.Add(name, file);
  return file;
}

AnyRow XMLDataRuntimeLoader::GetValue(int32_t key, const TableIndex& index, const TableType& table) {
  // Raises for an unlisted key or a bad place before anything is read, and the cut below relies on
  // these checked bounds.
  const auto [position, length] = index.Locate(key);
  if (UsesPackage()) return Decode(table, LoadFileBlock(table.name, position, length));

  const Bytes file = LoadStream(table.name);
  return Decode(table, std::string_view(*file).substr(position, length));
}

std::string XMLDataRuntimeLoader::LoadFileBlock(std::string_view name, uint32_t offset, int32_t length) {
  const std::string path = PathOf(name);
  return Found(FileAccessManager::LoadFileBlock(path, offset, length), path);
}

bool XMLDataRuntimeLoader::UsesPackage() {
  // Asked once and remembered: an index from one source would not fit the bytes of the other if
  // the setting changed later.
  if (!usesPackage) usesPackage = IsReleaseMode();
  return *usesPackage;
}
