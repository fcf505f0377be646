#include <algorithm>

#include "combat/equipment/equip_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/text/number_text.h"
#include "lua/api/facade/local_player.h"
#include "lua/api/facade/lua_facade.h"
#include "net/definitions/entity_def.h"
#include "platform/script/binding.h"
#include "world/entity/entity_player.h"

namespace lua_api {
namespace {
using namespace platform;

constexpr std::string_view EntityClasses[] = {"EntityStatic", "EntityCreature", "EntityPlayer",
                                              "EntityDropItems", "EntityAccount"};

void RegisterEntityType(std::string_view entityTypeName, std::string_view typeName) {
  if (std::ranges::find(EntityClasses, typeName) == std::end(EntityClasses))
    throw Error("no entity can be a {}", typeName);
  EntityMgr::Instance().RegisterEntityType(entityTypeName, TypeRegistry::Instance().Get(typeName));
}

const LuaTableRef& TableOf(const Entity& entity) {
  return dynamic_cast<const EntityLuaBase&>(entity).luaEntity();
}

// Hears of the entity before it enters the world, so that the script can give it its first attributes.
EntityMgr::AttrSet TellScript(const ScriptCallback& luafunc) {
  return EntityMgr::AttrSet::Unowned(
      [luafunc = luafunc.luafunc](Entity& entity) { CallLuaFunction(luafunc, TableOf(entity)); });
}

LuaTableRef CreateClientEntity(std::string_view entityTypeName, const ScriptCallback& luafunc) {
  return TableOf(EntityMgr::Instance().CreateClientEntity(entityTypeName, TellScript(luafunc)));
}

LuaTableRef CreateEntity(uint32_t entityId, std::string_view entityTypeName, const ScriptCallback& luafunc) {
  return TableOf(EntityMgr::Instance().CreateEntity(entityId, entityTypeName, TellScript(luafunc)));
}

template <class T> void SynEntityAttr(uint32_t entityID, std::string_view attrName, T value) {
  Entity* entity = EntityMgr::Instance().GetEntity(entityID);
  if (entity) EntityMgr::Instance().SetAttr(*entity, attrName, ToValue(value));
}

template <class T> Value ReadNumber(std::string_view text) { return foundation::ParseNumber<T>(text); }
Value ReadFlag(std::string_view text) { return foundation::ParseNumber<int16_t>(text) != 0; }
Value ReadText(std::string_view text) { return text; }

template <class T> std::string NameOf() { return Conversion<T>::shape.Name(); }

// The types of attributes that a drama can write, by their names. Scripts may put another in its place.
struct DramaTypes {
  std::string INT16 = NameOf<int16_t>();
  std::string UINT16 = NameOf<uint16_t>();
  std::string INT32 = NameOf<int32_t>();
  std::string UINT32 = NameOf<uint32_t>();
  std::string BYTE = NameOf<uint8_t>();
  std::string FLOAT = NameOf<float>();
  std::string STRING = NameOf<std::string>();
  std::string BOOL = NameOf<bool>();
};
constexpr struct {
  std::string_view name;
  std::string DramaTypes::*type;
  Value (*read)(std::string_view text);
} DramaReaders[] = {
    {"INT16", &DramaTypes::INT16, &ReadNumber<int16_t>},
    {"UINT16", &DramaTypes::UINT16, &ReadNumber<uint16_t>},
    {"INT32", &DramaTypes::INT32, &ReadNumber<int32_t>},
    {"UINT32", &DramaTypes::UINT32, &ReadNumber<uint32_t>},
    {"BYTE", &DramaTypes::BYTE, &ReadNumber<uint8_t>},
    {"FLOAT", &DramaTypes::FLOAT, &ReadNumber<float>},
    {"STRING", &DramaTypes::STRING, &ReadText},
    {"BOOL", &DramaTypes::BOOL, &ReadFlag},
};

void SynEntityAttrByDrama(uint32_t entityID, std::string_view attrName, std::string_view attrValue) {
  Entity* entity = EntityMgr::Instance().GetEntity(entityID);
  const Property* property = entity ? TypeRegistry::Instance().Of(*entity).FindProperty(attrName) : nullptr;
  if (!property) return;
  const std::string type = property->shape->Name();
  for (const auto& reader : DramaReaders) {
    if (Singleton<DramaTypes>().*reader.type != type) continue;
    return EntityMgr::Instance().SetAttr(*entity, attrName, reader.read(attrValue));
  }
}

std::string GetPropertyNameById(uint16_t id) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player || !player->entityDef) return {};
  const auto* property = player->entityDef->Properties.Find(id);
  return property ? (*property)->Name : std::string();
}

void RefreshEquip() { LocalPlayer().equipManager->ReloadEquip(); }
}  // namespace

void AddEntities(FacadeRows& rows) {
  rows.Method("RegisterEntityType", &RegisterEntityType)
      .Method("CreateEntity", &CreateClientEntity)
      .Method("CreateEntity", &CreateEntity)
      .Method("DestroyEntity", ToService<&EntityMgr::DestroyEntity>)
      .Method("AddEntityTypePool", ToService<&EntityMgr::AddEntityTypePool>)
      .Method("SynEntityAttrByte", &SynEntityAttr<uint8_t>)
      .Method("SynEntityAttrInt16", &SynEntityAttr<int16_t>)
      .Method("SynEntityAttrInt", &SynEntityAttr<int32_t>)
      .Method("SynEntityAttrUInt", &SynEntityAttr<uint32_t>)
      .Method("SynEntityAttrFloat", &SynEntityAttr<float>)
      .Method("SynEntityAttrString", &SynEntityAttr<std::string_view>)
      .Method("SynEntityAttrByDrama", &SynEntityAttrByDrama)
      .Method("GetPropertyNameById", &GetPropertyNameById)
      .Method("RefreshEquip", &RefreshEquip);
  for (const auto& reader : DramaReaders) rows.Field(reader.name, reader.type, Singleton<DramaTypes>);
}
}  // namespace lua_api
