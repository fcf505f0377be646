#include "world/entity/scripted_creatures_test.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/types/type_registry.h"

namespace world {
using namespace platform;

ScriptedCreaturesTest::ScriptedCreaturesTest() {
  RunMain(R"(
    function CSCALL_CREATE_ENTITY(entityType, entity)
      it = entity
      script = setmetatable({}, {__index = function(_, name)
        return function(_, ...) Record(entityType .. ':' .. name, ...) end
      end})
      return script
    end

    function Ask(expression)
      local function finish(succeeded, ...)
        local words = {...}
        for i = 1, select('#', ...) do words[i] = tostring(words[i]) end
        return table.concat(words, ' ')
      end
      return finish(pcall(assert(loadstring('return ' .. expression, 'script'))))
    end)");
  ACTLayerUtils::Init();
  SceneObject::Create("system")->Add<ACTSystemDriver>();
  EntityMgr::Instance().RegisterDefaultEntityType(TypeRegistry::Instance().Get("EntityCreature"));
}

EntityCreature& ScriptedCreaturesTest::Make(std::string_view type) {
  Entity& made = EntityMgr::Instance().CreateClientEntity(type, {});
  TakeCalls();
  return dynamic_cast<EntityCreature&>(made);
}

ACTActor& ScriptedCreaturesTest::GiveModel(EntityCreature& creature) {
  creature.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
  creature.actor->owner = Ref<Object>(static_cast<Entity&>(creature));
  creature.OnActorLoaded();
  TakeCalls();
  return *creature.actor;
}

std::string ScriptedCreaturesTest::Ask(std::string_view expression) {
  return LuaDriver::Instance()->InvokeFunction<std::string>("Ask", expression);
}
}  // namespace world
