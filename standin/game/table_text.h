#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/data/lua_table.h"

// Tables travel as texts: {s004name=s003Ann,1=-2.5,s003pos={1=1}}
namespace standin {
// The text of a script's table. Integer keys come first, and all in ascending order, so that a script always
// gives the same bytes.
std::string PackTable(const platform::LuaReference& table);
// In the order of the text. Raises `ProtocolError` for what no client writes.
std::shared_ptr<platform::LuaTable> ParseTable(std::string_view text);
}  // namespace standin
