#include "config/reload/reload_xml_manager.h"
#include "engine/core/utilities/pb_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/table_text/cs_lua_table_utils.h"
#include "lua/api/facade/lua_facade.h"
#include "lua/driver/lua_driver.h"
#include "platform/files/files.h"
#include "platform/script/binding.h"

namespace lua_api {
namespace {
using namespace platform;
using Text = std::optional<std::string_view>;

LuaTableRef MakeTable(const LuaTable& table) {
  return LuaDriver::Instance()->DoString<LuaTableRef>(table.GetLuaString());
}

// Always gives a table, an empty one after any failure. `src` tells the log who asks.
LuaTableRef CSLuaStringToLuaTable(Text inputString, Text src) {
  const std::string_view input = inputString.value_or("");
  const std::string_view caller = src.value_or("");
  if (!inputString) LoggerHelper::Error("CSLuaStringToLuaTable inputString is null. src: {0}", caller);
  try {
    if (const auto table = CSLuaTableUtils::ParseLuaTable(input)) return MakeTable(*table);
    LoggerHelper::Error("CSLuaStringToLuaTable Error, _luaTableCache is null: inputString: {0} src: {1}",
                        input, caller);
  } catch (const std::exception& error) {
    LoggerHelper::Error("CSLuaStringToLuaTable Error: inputString: {0} src: {1}\n{2}", input, caller,
                        error.what());
  }
  return MakeTable(LuaTable());
}

// For the editor's tool that reloads tables: the loose ones by name.
OrderedMap<std::string, std::string> GetReloadXmlMap() {
  constexpr std::string_view Suffix = ".xml";
  const SystemConfig& config = SystemConfig::Instance();
  OrderedMap<std::string, std::string> files;
  if (!EnginePropUtils::Instance().IsEditor || config.ReleaseMode) return files;

  const std::string folder = config.ResPath + "/data/xml/";
  for (const std::string& name : Files::List(folder)) {
    if (!name.ends_with(Suffix) || Files::IsFolder(folder + name)) continue;
    files.Set(name.substr(0, name.size() - Suffix.size()), FileUtils::LoadFile(folder + name).value_or(""));
  }
  return files;
}
}  // namespace

void AddTables(FacadeRows& rows) {
  rows.Method("CSLuaStringToLuaTable", &CSLuaStringToLuaTable)
      .Method("BytesDesToIntArray", &PBUtils::BytesDesToIntArray)
      .Method("ReloadXml", ToService<&ReloadXmlManager::ReloadFromLocal>)
      .Method("GetReloadXmlMap", &GetReloadXmlMap);
}
}  // namespace lua_api
