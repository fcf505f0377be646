#include "lua/api/api_test.h"
#include "platform/render/font.h"
#include "platform/scene/scene_object.h"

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
      {"local doors = LuaFacade.AddLuaUIComponent(door, 'LuaUIComponent', 'Doors') "
       "return doors == made, door:Get('LuaUIComponent').luaClassName",
       "true Doors"},
      {"function made:Awake() LuaFacade.Destroy(self.component) end "
       "function made:__init__(component) self.component = component end "
       "function CSCALL_CREATE_LUA_BEHAVIOUR() return made end "
       "return LuaFacade.AddLuaUIComponent(door, 'LuaUIComponent', 'Mist')",
       "nil"},
      {"LuaFacade.AddLuaUIComponent(door, 'LuaUIFloatTextItem', 'Doors')",
       "case:1: LuaUIFloatTextItem is no LuaBehaviour"},
  });
}

TEST_F(LuaFacadeComponents, AreDestroyedLikeAllElse) {
  const Ref<Font> font = Font::Create("letters");
  LuaDriver::Instance()->GetState().Globals().Set("letters", font);
  Expect({
      {"tree = SceneObject.Create('tree') button = tree:Add('Button') LuaFacade.Destroy(button) "
       "return button:IsAlive(), tree:IsAlive()",
       "false true"},
      {"LuaFacade.Destroy(tree) LuaFacade.Destroy(letters) LuaFacade.Destroy(nil) "
       "return tree:IsAlive(), letters:IsAlive()",
       "false false"},
      {"local hut, door = SceneObject.Create('hut'), SceneObject.Create('door') door:SetParent(hut) "
       "for _, gone in ipairs{hut, door, hut} do LuaFacade.Destroy(gone) end return door:IsAlive()",
       "false"},
      {"LuaFacade.Destroy('door')",
       "case:1: LuaFacade.Destroy expects (SceneObject) or (Component) or (Asset) or (Object), got (string)"},
  });
}
}  // namespace
