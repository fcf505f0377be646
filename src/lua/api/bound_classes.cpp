#include "lua/api/bound_classes.h"

#include <algorithm>

#include "net/entity/entity.h"
#include "platform/core/stack_trace.h"
#include "platform/scene/component.h"
#include "platform/script/lua_state.h"
#include "platform/types/type_registry.h"

namespace lua_api {
namespace {
using namespace platform;

constexpr std::string_view ClientClasses[] = {
    // Lua bridge
    "LuaFacade", "LuaGameState", "LuaPreloadPathsBuilder", "LuaBehaviour", "ServerProxyFacade",
    // World and entities
    "VornWorld", "Entity", "EntityLuaBase", "EntityCreature", "EntityPlayer", "EntityStatic",
    "EntityDropItems", "SceneMgr", "LoadSceneSetting", "GameObjectPoolManager",
    // Loader
    "SystemConfig", "FileAccessManager", "ProgressBar", "PlatformSdkMgr",
    // Lua widgets
    "LuaUIComponent", "LuaUIComplexList", "LuaUIDial", "LuaUIDragable", "LuaUIFloatText",
    "LuaUIFloatTextItem", "LuaUIGridLayoutGroup", "LuaUIGridLayoutGroupItem", "LuaUIInputField",
    "LuaUIInputFieldMesh", "LuaUILayoutElement", "LuaUILinkTextMesh", "LuaUIList", "LuaUIListDirection",
    "LuaUIListItem", "LuaUIMultLayerList", "LuaUIMultLayerListItem", "LuaUIMultipleProgressBar",
    "LuaUINavigationMenu", "LuaUINavigationMenuItem", "LuaUIPageableList", "LuaUIPanel", "LuaUIParticle",
    "LuaUIPointable", "LuaUIPointableDragable", "LuaUIProgressBar", "LuaUIRawImage", "LuaUIRoller",
    "LuaUIRollerItem", "LuaUIRotateModel", "LuaUIScaleProgressBar", "LuaUIScrollPage", "LuaUIScrollView",
    "LuaUISlider", "LuaUIToggle", "LuaUIToggleGroup", "LuaUIVoiceDriver",
    // Control wrappers
    "ButtonWrapper", "DropdownWrapper", "ImageWrapper", "InputFieldMeshWrapper", "InputFieldWrapper",
    "NotRenderingImageWrapper", "RawImageWrapper", "ScrollRectWrapper", "ScrollbarWrapper", "SliderWrapper",
    "TextMeshWrapper", "TextWrapper", "ToggleWrapper",
    // Widget framework and visuals
    "XContainer", "XContainerRotator", "XArtNumber", "XAutoCombat", "XButtonHitArea",
    "XCanvasGroupTweenAlpha", "XCutoutAdapter", "XDamageHandler", "VUzidObjectComplexIcon",
    "VUzidObjectTweenPosition", "VUzidObjectTweenRotation", "VUzidObjectTweenScale",
    "VUzidObjectTweenSizeDelta", "XHPBar", "XIcon", "XIconAnim", "XIconAnimOnce", "XImageChanger",
    "XImageFilling", "XImageFloat", "XImageFlowLight", "XImageFollow", "XImageScaleFilling", "XImageScaling",
    "XImageTweenAlpha", "XImageTweenColor", "XImageUpgradeFilling", "XIntroduceBoss", "XIntroduceNormal",
    "XInvisibleButton", "XLogoImage", "XLowHPContainer", "XMapPathPoint", "XPhoto",
    "XResourceDownloadProgress", "XScreenShot", "XSimpleRotation", "XSkillDragContainer", "XStickControl",
    "XUILine", "Locater", "Resizer", "Rotator", "SortOrderedRenderAgent",
    // Models and world markers in the UI
    "ActModelComponent", "ActorModelComponent", "EquipModelComponent", "PathModelComponent",
    "PlayerModelComponent", "EntityBillboard", "EntityBubbleDialog", "EntityPointingArrow", "PosBubbleDialog",
    "PosPointingArrow"};

// Components and entities are registered for other uses, too. Of the client's own, which are the global
// classes, scripts see those of the list.
bool IsForScripts(const Type& type) {
  const TypeRegistry& types = TypeRegistry::Instance();
  const bool hasOtherUses =
      type.DerivesFrom(types.Get(typeid(Component))) || type.DerivesFrom(types.Get(typeid(Entity)));
  const bool isOfClient = ClassName(*type.cppType).find("::") == std::string::npos;
  return !(hasOtherUses && isOfClient) ||
         std::ranges::find(ClientClasses, type.scriptName) != std::end(ClientClasses);
}
}  // namespace

void BindClasses(LuaState& state) {
  for (const auto& type : TypeRegistry::Instance().All()) {
    if (IsForScripts(*type)) state.Bind(*type);
  }
}
}  // namespace lua_api
