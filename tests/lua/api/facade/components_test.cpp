#include "lua/api/api_test.h"
#include "platform/render/material.h"
#include "platform/scene/scene.h"

namespace {
using namespace platform;

using LuaFacadeComponents = test::ApiTest;

TEST_F(LuaFacadeComponents, AreAddedWithTheirTable) {
  Expect({
      {R"(
        function CSCALL_CREATE_LUA_BEHAVIOUR(class)
          made = Recorder(class, '__init__', 'Awake', 'OnEnable', 'OnDisable', '__destroy__')
          return made
        end
        door = SceneObject.Create('door')
        return LuaFacade.AddLuaBehaviour(door, 'Door') == made, door:Get('LuaBehaviour').luaClassName)",
       "true Door"},
      {"LuaFacade.AddLuaUIComponent(door, 'List', 'Doors')",
       "case:1: not built yet: LuaUISetting.GetLuaUIComponent"},
  });
}

TEST_F(LuaFacadeComponents, AreDestroyedLikeAllElse) {
  const Ref<Material> material = Material::Create("paint");
  LuaDriver::Instance()->GetState().Globals().Set("paint", material);
  Expect({
      {"tree = SceneObject.Create('tree') camera = tree:Add('Camera') LuaFacade.Destroy(camera) "
       "return camera:IsAlive(), tree:IsAlive()",
       "false true"},
      {"LuaFacade.Destroy(tree) LuaFacade.Destroy(paint) LuaFacade.Destroy(nil) "
       "return tree:IsAlive(), paint:IsAlive()",
       "false false"},
  });
}
}  // namespace
