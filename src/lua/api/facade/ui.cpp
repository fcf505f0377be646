#include "act/actor/act_actor.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/text/game_language_util.h"
#include "engine/core/text/game_string_utils.h"
#include "engine/core/text/ui_chat_manager.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/controls/dropdown.h"
#include "platform/script/binding.h"
#include "platform/script/remains.h"
#include "platform/ui/canvas.h"
#include "platform/ui/pointers.h"
#include "ui/atlas/game_atlas_utils.h"
#include "ui/atlas/game_sprite_animation_utils.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/pieces/children_components_pool.h"
#include "ui/models/model_container.h"
#include "ui/widgets/lua_ui_particle.h"
#include "ui/widgets/raycast_target_helper.h"

namespace lua_api {
namespace {
using namespace platform;

void AddHitArea(SceneObject& parent, float width, float high, float offsetX, float offsetY) {
  RaycastTargetHelper::AddHitArea(parent, {width, high}, {offsetX, offsetY});
}

// Nil if one of the two is missing. Without a path the copy comes right below the host.
Ref<SceneObject> CopyUIGameObject(SceneObject& hostGo, std::string_view srcPath,
                                  std::optional<std::string_view> parentPath) {
  const Ref<SceneObject> source = hostGo.FindChild(srcPath);
  const bool hasPath = parentPath && !parentPath->empty();
  const Ref<SceneObject> parent = hasPath ? hostGo.FindChild(*parentPath) : Ref(hostGo);
  return source && parent ? SceneObject::Copy(*source, parent, Keep::Local) : nullptr;
}

void SetLayer(const Transform& trans, int32_t layer, bool includeChildren) {
  trans.GetOwner().SetLayer(layer, includeChildren);
}

// A visit may end others of them.
template <class Kind, class Function> void VisitAll(const SceneObject& go, const Function& visit) {
  auto& pool = Singleton<ComponentListPool<Kind>>();
  auto& components = pool.Get();
  go.GetAllInChildren(components, true);
  for (const Ref<Kind>& component : components) {
    if (component) visit(*component);
  }
  pool.Release(components);
}

template <class Kind> void ChangeLayer(const SceneObject& go, int layer, bool includeChildren) {
  VisitAll<Kind>(go, [&](const Kind& part) { part.GetOwner().SetLayer(layer, includeChildren); });
}

// What stands or glows in panels. All below goes with it, canvases included.
constexpr void (*ChangeModelLayers[])(const SceneObject& go, int layer, bool includeChildren) = {
    &ChangeLayer<ui::ModelContainer>, &ChangeLayer<LuaUIParticle>, &ChangeLayer<ACTActor>};

// What the player has begun to choose or write in a panel ends with it.
void EndEntries(const SceneObject& go) {
  VisitAll<Dropdown>(go, [](Dropdown& dropdown) { dropdown.Hide(); });
  const Ref<SceneObject> selected = Pointers::Instance().GetSelected();
  if (selected && selected->IsWithin(go)) Pointers::Instance().Select(nullptr);
}

// Shows or hides a panel.
void SetCanvasesState(const SceneObject& go, bool state) {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  ChangeLayer<Canvas>(go, state ? layers.LAYER_UI : layers.LAYER_GHOST, false);
  for (const auto changeLayer : ChangeModelLayers)
    changeLayer(go, state ? layers.LAYER_UI : layers.LAYER_TRANSPARENTFX, true);
  if (!state) EndEntries(go);
}

void SimulateClickButton(Ref<ButtonWrapper> buttonWrapper) {
  if (buttonWrapper) buttonWrapper->TellClick();
}

Ref<XIcon> AddIcon(SceneObject& parent, int32_t iconId, int32_t colorId, bool raycastTarget, float gray,
                   bool resetContainer, bool autoSize, float scale, bool flowLight) {
  return GameAtlasUtils::AddIcon(parent, iconId,
                                 {colorId, raycastTarget, gray, resetContainer, autoSize, scale, flowLight});
}

Ref<XIconAnim> AddIconAnim(SceneObject& parent, int32_t iconAnimId, int32_t colorId, bool raycastTarget) {
  return GameSpriteAnimationUtils::AddIconAnim(parent, iconAnimId, colorId, raycastTarget);
}

Ref<XIconAnimOnce> AddIconAnimOnce(SceneObject& parent, int32_t iconAnimId, float seconds) {
  return GameSpriteAnimationUtils::AddIconAnimOnce(parent, iconAnimId, seconds);
}
}  // namespace

void AddUi(FacadeRows& rows) {
  rows.Method("AddHitArea", &AddHitArea)
      .Method("CopyUIGameObject", &CopyUIGameObject)
      .Method("SetLayer", &SetLayer)
      .Method("SetCanvasesState", &SetCanvasesState)
      .Method("SimulateClickButton", &SimulateClickButton)
      .Method("SimulateClickButton", [](Remains) {});  // the button went with its panel, say
  rows.Method("ConvertStyle", &GameStringUtils::ConvertStyle)
      .Method("FilterWords", ToService<&UIChatManager::FilterWords>)
      .Method("GetLanguageContent", [](int32_t id) { return GameLanguageUtil::GetContent(id); });
  rows.Method("AddIcon", &AddIcon)
      .Method("AddIconAnim", &AddIconAnim)
      .Method("AddIconAnimOnce", &AddIconAnimOnce)
      .Method("PlayIconAnim", &GameSpriteAnimationUtils::PlayAnimation)
      .Method("SetIconAnimSpeed", &GameSpriteAnimationUtils::SetAnimationSpeed);
}
}  // namespace lua_api
