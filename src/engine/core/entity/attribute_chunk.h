#pragma once

#include <string>
#include <string_view>

#include "foundation/table_text/cs_lua_table_utils.h"
#include "platform/data/value.h"

// Writes all attributes with which an entity arrives as one Lua chunk that returns them in a table. Texts
// from the server arrive as they were sent, and never run as code.
//
//   return {hp=120,name='O\'Hara',id=int64.new('9007199254740993'),bag={[1]=true},}
class AttributeChunk {
 public:
  AttributeChunk();

  void Add(std::string_view name, const platform::Value& value);
  // Gives the chunk once all attributes are added. The text lasts as long as this object.
  std::string_view Finish();

 private:
  CSLuaTableUtils::Chunk chunk;
};
