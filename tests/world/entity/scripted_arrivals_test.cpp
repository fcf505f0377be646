#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/definitions/def_parser.h"
#include "net/messages/records/attached_info.h"
#include "platform/types/type_registry.h"
#include "support/allocations.h"
#include "support/sample_definitions.h"
#include "support/script_test.h"

namespace test {
namespace {
using namespace platform;

// Entities on their whole way, from the servers' events to their scripts.
class ScriptedArrivals : public ScriptTest {
 protected:
  ScriptedArrivals() {
    RunMain(R"(
      local Rat = Recorder('rat', 'OnEnterWorld', 'OnLeaveWorld', '__desctor__', '__reuse__', '__release__')
      Rat.__index = Rat
      function Rat:__setattrstable__(attributes) Record('all', attributes.name, attributes.level) end
      function Rat:__setattr__(name, value) self[name] = value end
      function CSCALL_CREATE_ENTITY() return setmetatable({}, Rat) end

      function CountReferences()
        local count = 0
        for _, held in pairs(debug.getregistry()) do
          if type(held) ~= 'number' then count = count + 1 end
        end
        return count
      end)");
    LoadSampleDefinitions();
    const Type& scripted = TypeRegistry::Instance().Get("EntityDropItems");
    for (const char* type : {"Monster", "Pet"}) registry.RegisterEntityType(type, scripted);
    registry.AddEntityTypePool("Pet", "owner_id");
  }

  void ComeAndGo(std::string_view type, Value owner) {
    constexpr uint32_t Id = EntityMgr::ClientEntityIDMax;
    const std::shared_ptr<CellAttachedInfo> record = PlutoDataObjectPool::Get<CellAttachedInfo>();
    record->id = Id;
    record->entity = DefParser::Instance().GetEntityByName(type);
    for (const auto& [place, property] : record->entity->Properties) {
      auto& attribute = record->props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
      attribute->Property = property;
      attribute->Value = property->Name == "name" ? Value("it's") : property->CacheTag ? owner : Value(3);
    }
    EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity, record);
    registry.Update();
    EventDispatcher::TriggerEvent(RPCEvents::Instance().AOIDelEntity, Id);
    FreeRetired();
  }

  static std::pair<size_t, int> CountWhatLives() {
    LuaDriver::Instance()->LuaGC();
    return {Object::Count(), LuaDriver::Instance()->InvokeFunction<int>("CountReferences")};
  }

  EntityMgr& registry = EntityMgr::Instance();
};

TEST_F(ScriptedArrivals, ReachTheirScriptAndLeaveNothingBehind) {
  const auto comeAndGo = [&] {
    ComeAndGo("Monster", {});
    ComeAndGo("Pet", uint32_t{7});
  };
  comeAndGo();
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("all(it's, 3)", "rat:OnEnterWorld()", "rat:__desctor__()",
                                                "rat:OnLeaveWorld()", "all(it's, 3)", "rat:OnEnterWorld()",
                                                "rat:__release__()"));
  const auto before = CountWhatLives();
  for (int round = 0; round < 5000; ++round) {
    comeAndGo();
    if (round % 100 == 0) TakeCalls();
  }
  TakeCalls();
  EXPECT_EQ(CountWhatLives(), before);
}

TEST_F(ScriptedArrivals, AnIntegerAttributeAllocatesNothing) {
  Entity& rat = registry.CreateEntity(1, "Monster");
  const Value level(int32_t{5});
  const auto setLevel = [&] { registry.SetAttr(rat, "level", level); };
  setLevel();
  EXPECT_EQ(CountAllocations(setLevel), 0u);
}
}  // namespace
}  // namespace test
