#pragma once

#include <string>
#include <string_view>

#include "foundation/table_text/cs_lua_table_utils.h"
#include "platform/data/value.h"

// All attributes with which an entity arrives, as one Lua chunk that returns them in a table. Whatever names
// and values hold, it arrives as it was sent and never runs.
//
//   return {hp=120,name='O\'Hara',id=int64.new('9007199254740993'),bag={[1]=true},}
class AttributeChunk {
 public:
  AttributeChunk();

  void Add(std::string_view name, const platform::Value& value);
  // The whole, once all are added. It lasts as long as this object.
  std::string_view Finish();

 private:
  CSLuaTableUtils::Chunk chunk;
};
