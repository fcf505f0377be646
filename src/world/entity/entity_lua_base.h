#pragma once

#include <string_view>

#include "net/entity/entity.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"
#include "platform/script/lua_table_ref.h"

// An entity with a script's table, which hears of the entity's life, its attributes and the server's calls.
// All classes of entities derive from this one, and types without a class of their own are served by it. A
// script's error goes to the caller, but for a call of the server, where it is logged. Once the scripts have
// ended, nobody is told.
class EntityLuaBase : public Entity {
 public:
  struct Switches {
    bool IsPlayerCanDelActor = true;  // while it is true, `IsShowPlayer` is false for all
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // The scripts make the table.
  void OnInit() override;
  void OnEnterWorld() override;
  void OnLeaveWorld() override;
  void OnReuse(uint32_t newId) override;
  void OnRelease() override;
  void OnEnterSpace() override;
  void OnLeaveSpace() override;
  void OnCellAttached() override;

  // The script gets a 64-bit integer as decimal text, through a function for such numbers.
  void SetAttr(std::string_view attrName, const platform::Value& value) override;
  void SetAttr64(std::string_view attrName, const platform::Value& value);
  // Sets nothing any more, and logs that.
  void SetAttrs() override;
  // Takes a chunk that returns a table of attributes.
  void SetAttrsByLuaTable(std::string_view luaTableStr) override;
  void RpcCallResp(std::string_view functionName, const platform::List& args) override;

  bool IsPlayer() const;
  bool IsAvatar() const;
  bool IsShowPlayer() const;
  // Marks a place in the scene, for whoever looks for a mistake.
  void CreateTempCube(platform::Vector3 worldPosition, platform::SceneObject& parent);

  // From `OnInit` to `OnLeaveWorld`.
  const platform::LuaTableRef& luaEntity() const { return table; }

 protected:
  // `luaEntity:functionName(arguments)`. A missing table or function is one error line.
  template <class... Args> void CallLuaSelfFunction(std::string_view functionName, const Args&... arguments) {
    if (const platform::LuaFunctionRef function = FindLuaFunction(functionName))
      function.Call(table, arguments...);
  }

 private:
  bool HasTable() const;
  platform::LuaFunctionRef FindLuaFunction(std::string_view name) const;
  platform::LuaTableRef MakeTable(std::string_view chunk) const;

  platform::LuaTableRef table;
};
