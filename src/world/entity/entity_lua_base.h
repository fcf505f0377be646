#pragma once

#include <string_view>

#include "net/entity/entity.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"
#include "platform/script/lua_table_ref.h"

// An entity with a script's table, which hears of its life, its attributes and the server's calls. All
// classes of entities derive from it, and a type without a class of its own is one.
class EntityLuaBase : public Entity {
 public:
  struct Switches {
    bool IsPlayerCanDelActor = true;  // `IsShowPlayer` is false for all
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  void OnInit() override;
  void OnEnterWorld() override;
  void OnLeaveWorld() override;
  void OnReuse(uint32_t newId) override;
  void OnRelease() override;
  void OnEnterSpace() override;
  void OnLeaveSpace() override;
  void OnCellAttached() override;

  void SetAttr(std::string_view attrName, const platform::Value& value) override;
  void SetAttr64(std::string_view attrName, const platform::Value& value);
  void SetAttrs(const std::vector<net::Pooled<EntityPropertyValue>>& props) override;
  void SetAttrsByLuaTable(std::string_view luaTableStr) override;
  void RpcCallResp(std::string_view functionName, const platform::List& args) override;

  bool IsPlayer() const;
  bool IsAvatar() const;
  bool IsShowPlayer() const;
  void CreateTempCube(platform::Vector3 position, platform::SceneObject& parent);

  // From `OnInit` to `OnLeaveWorld`.
  const platform::LuaTableRef& luaEntity() const { return table; }

 private:
  platform::LuaTableRef table;
};
