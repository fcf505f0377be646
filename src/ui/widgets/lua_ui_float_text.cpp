#include "ui/widgets/lua_ui_float_text.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/time/timer_heap.h"

using namespace platform;

void LuaUIFloatText::SetFloatAttri(uint32_t frame, float duration, Action<> callBack, Vector3 dir,
                                   ui::TweenMode mode) {
  _frame = frame;
  _duration = duration;
  _callBack = std::move(callBack);
  _dir = dir;
  _mode = mode;
}

void LuaUIFloatText::InitObjectPool(int32_t count) {
  if (count < 0) throw Error("\"{}\" cannot have {} copies", GetOwner().GetName(), count);
  _maxShowCount = count;
  if (_floatTextType == FloatTextType::None)
    return LoggerHelper::Error("floatTextType: None you have not set floatTextType!!");
  for (int32_t i = 0; i < count; ++i) AddCopy();
  _poolCount = 0;
}

void LuaUIFloatText::ShowTextIteam(Ref<Label> text) {
  if (_floatTextType != FloatTextType::ExpAddFloat) return;
  GetPattern();
  if (std::ssize(_queueText) > _maxShowCount) {
    _queueText.pop_front();
  } else {
    _queueText.push_back(text);
  }
  AwaitNext();
}

// Its table never hears "Awake".
void LuaUIFloatText::OnCreated() {
  GetOwner().GetOrAdd<XCanvasGroupTweenAlpha>();
  GetOwner().GetOrAdd<VUzidObjectTweenPosition>();
}

// Copies are made from a template, or each would hold all earlier ones. Raises if they could not show a text.
const SceneObject& LuaUIFloatText::GetPattern() {
  if (!templates) {
    if (!GetOwner().GetInChildren<XArtNumber>(true))
      throw Error("\"{}\" has no XArtNumber to show its texts", GetOwner().GetName());
    templates = SceneObject::CreateTemplate(GetOwner().GetName());
    const Ref<SceneObject> pattern = SceneObject::Copy(GetOwner(), templates);
    DestroyNow(pattern->Get<LuaUIFloatText>());
    pattern->SetActive(true);
  }
  return *templates->GetChild(0);
}

LuaUIFloatTextItem& LuaUIFloatText::AddCopy() {
  const Ref<SceneObject> copy = SceneObject::Copy(GetPattern(), GetOwner());
  copy->SetName(std::to_string(_poolCount));
  LuaUIFloatTextItem& item =
      _listPool.emplace_back(copy, _poolCount, false, copy->GetTransform(), _floatTextType);
  ++_poolCount;
  if (_floatTextType == FloatTextType::ExpAddFloat)
    item.tweenCanvasGroup = GetOwner().GetOrAdd<XCanvasGroupTweenAlpha>();
  return item;
}

LuaUIFloatTextItem& LuaUIFloatText::FindFreeCopy() {
  std::erase_if(_listPool, [](const LuaUIFloatTextItem& copy) { return !copy.go; });
  const auto free = std::ranges::find(_listPool, false, &LuaUIFloatTextItem::isShow);
  return free == _listPool.end() ? AddCopy() : *free;
}

void LuaUIFloatText::AwaitNext() {
  if (isAwaitingNext || _queueText.empty()) return;
  isAwaitingNext = true;
  nextText = _queueText.front();
  _queueText.pop_front();
  TimerHeap::AddTimer(_frame, 0, Action<>::Of<&LuaUIFloatText::ShowNext>(this));
}

void LuaUIFloatText::ShowNext() {
  isAwaitingNext = false;
  const Ref<Label> text = nextText;
  AwaitNext();
  if (!text) return;
  LuaUIFloatTextItem& copy = FindFreeCopy();
  copy.itemText = text;
  Show(copy);
}

void LuaUIFloatText::Show(LuaUIFloatTextItem& copy) const {
  constexpr float CharacterGap = -5, FadeSeconds = 3;
  copy.isShow = true;
  if (!copy.artNumber) copy.artNumber = copy.go->GetInChildren<XArtNumber>(true);
  if (!copy.tweenPos) copy.tweenPos = copy.go->GetOrAdd<VUzidObjectTweenPosition>();
  if (!copy.tweenCanvasGroup) copy.tweenCanvasGroup = copy.go->GetOrAdd<XCanvasGroupTweenAlpha>();

  copy.artNumber->xGap = CharacterGap;
  copy.artNumber->SetString(copy.itemText->GetText());
  copy.tweenCanvasGroup->Start(1, 0, FadeSeconds, ui::WrapMode::Once);
  // Layouts are made for a copy that has the widget's place in the world as its place in the widget.
  const Vector3 place = GetTransform().GetPosition();
  copy.tweenPos->tweenMode = _mode;
  copy.tweenPos->Start(place, place + _dir, _duration, ui::WrapMode::Once);
}

// The callback may change or destroy anything.
void LuaUIFloatText::OnFrame() {
  const auto hasArrived = [](const LuaUIFloatTextItem& copy) {
    return copy.isShow && copy.go && !(copy.tweenPos && copy.tweenPos->IsTweening());
  };
  for (size_t i = 0; i < _listPool.size(); ++i) {
    if (!hasArrived(_listPool[i])) continue;
    Reset(_listPool[i]);
    _callBack();
  }
}

void LuaUIFloatText::Reset(LuaUIFloatTextItem& copy) {
  constexpr Vector3 HidePlace{-1000, -1400, 0};
  copy.isShow = false;
  copy.trans->SetLocalPosition(HidePlace);
  copy.trans->SetLocalScale(Vector3::One);
}

void LuaUIFloatText::OnDestroyed() {
  Destroy(templates);
  LuaUIComponent::OnDestroyed();
}
