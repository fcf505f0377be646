#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/value.h"
#include "platform/script/lua_state.h"
#include "platform/types/type.h"

namespace standin {
// A Lua state whose scripts read top down: each runs in a strand of its own, which waits for a time or an
// event while the others go on. An error of any of them comes out of the call that ran it, with file and
// line.
class Script {
 public:
  // Each of these is a global table, with the functions that it lists.
  using Functions = std::vector<std::unique_ptr<platform::Type>>;

  explicit Script(Functions functions);

  void Run(std::string_view text, std::string_view name);
  // To all who wait for the event, and to all who handle it always.
  void Raise(std::string_view event, const platform::List& arguments);
  // Lets the waiting scripts go on whose time has come.
  void Wake();

 private:
  platform::Value ToScript(const platform::Value& value);

  const Functions functions;
  platform::LuaState lua;
  platform::LuaTableRef strands;
};
}  // namespace standin
