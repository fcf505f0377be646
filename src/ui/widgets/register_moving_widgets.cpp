#include "platform/script/binding.h"
#include "ui/lists/lua_ui_roller.h"
#include "ui/register_types.h"
#include "ui/widgets/lua_ui_dial.h"
#include "ui/widgets/lua_ui_dragable.h"
#include "ui/widgets/lua_ui_float_text.h"

namespace {
using namespace platform;

void RegisterRoller(TypeRegistry& types) {
  using Item = LuaUIRollerItem;
  types.Add<Item, LuaUIComponent>("LuaUIRollerItem")
      .Field("IsSelected", &Item::IsSelected)
      .Field("Index", &Item::Index)
      .Field("IsDataDirty", &Item::IsDataDirty)
      .Field("ID", &Item::ID)
      .Field("_startPos", &Item::_startPos)
      .Field("_curPos", &Item::_curPos)
      .Field("onEnd", &Item::onEnd)
      .Field("use", &Item::use)
      .Method("SetDataDirty", &Item::SetDataDirty)
      .Method("DoRefreshData", &Item::DoRefreshData)
      .Method("SetBelongList", &Item::SetBelongList)
      .Method("Reset", &Item::Reset)
      .Method("Stop", &Item::Stop)
      // Scripts may call these as with the entries of a list. Here they do nothing.
      .Method("Show", [](Item&) {})
      .Method("Hide", [](Item&) {})
      .Method("Dispose", [](Item&) {});
  types.Add<LuaUIRoller, LuaBehaviour>("LuaUIRoller")
      .Constant("HIDE_POSITION", LuaUIRoller::HIDE_POSITION)
      .Field("luaItemType", &LuaUIRoller::luaItemType)
      .Method("SetItemType", &LuaUIRoller::SetItemType, 0)
      .Method("SetLength", &LuaUIRoller::SetLength)
      .Method("SetFromToPos", &LuaUIRoller::SetFromToPos)
      .Method("OnStart", &LuaUIRoller::OnStart)
      .Method("OnStop", &LuaUIRoller::OnStop)
      .Method("OnContinue", &LuaUIRoller::OnContinue)
      .Method("GetItem", &LuaUIRoller::GetItem);
}

void RegisterFloatText(TypeRegistry& types) {
  types.AddEnum<FloatTextType>("FloatTextType", {{"StaticFloat", FloatTextType::StaticFloat},
                                                 {"Down2UpFloat", FloatTextType::Down2UpFloat},
                                                 {"Right2LeftFloat", FloatTextType::Right2LeftFloat},
                                                 {"SubTitleFloat", FloatTextType::SubTitleFloat},
                                                 {"ExpAddFloat", FloatTextType::ExpAddFloat},
                                                 {"PowerAddFloat", FloatTextType::PowerAddFloat},
                                                 {"AttriAddFloat", FloatTextType::AttriAddFloat},
                                                 {"None", FloatTextType::None}});
  using Item = LuaUIFloatTextItem;
  types.Add<Item>("LuaUIFloatTextItem")
      .Constructor<Ref<SceneObject>, int32_t, bool, Ref<Transform>, FloatTextType>()
      .Field("GO", &Item::go)
      .Field("Index", &Item::index)
      .Field("IsShow", &Item::isShow)
      .Field("Trans", &Item::trans)
      .Field("TextType", &Item::textType)
      .Field("TweenPos", &Item::tweenPos)
      .Field("TweenCanvasGroup", &Item::tweenCanvasGroup)
      .Field("ArtNumber", &Item::artNumber)
      .Field("ItemText", &Item::itemText);
  types.Add<LuaUIFloatText, LuaUIComponent>("LuaUIFloatText")
      .Method("SetFloatAttri", &LuaUIFloatText::SetFloatAttri)
      .Method("SetFloatType", &LuaUIFloatText::SetFloatType)
      .Method("InitObjectPool", &LuaUIFloatText::InitObjectPool)
      .Method("ShowTextIteam", &LuaUIFloatText::ShowTextIteam);
}
}  // namespace

void ui::RegisterMovingWidgets(TypeRegistry& types) {
  RegisterRoller(types);
  RegisterFloatText(types);
  types.Add<LuaUIDial, LuaBehaviour>("LuaUIDial")
      .Constant("HIDE_POSITION", LuaUIDial::HIDE_POSITION)
      .Field("stateTime", &LuaUIDial::stateTime)
      .Field("totalTurns", &LuaUIDial::totalTurns)
      .Field("minSpeed", &LuaUIDial::minSpeed)
      .Method("StartTurn", &LuaUIDial::StartTurn);
  types.Add<LuaUIDragable, LuaUIComponent>("LuaUIDragable")
      .Method("OnDrag", &LuaUIDragable::OnDragged)
      .Method("OnBeginDrag", &LuaUIDragable::OnDragBegan)
      .Method("OnEndDrag", &LuaUIDragable::OnDragEnded);
}
