#include "ui/widgets/lua_ui_float_text.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/time/timer_heap.h"
#include "ui/widgets/hide_position.h"

using namespace platform;

void LuaUIFloatText::SetFloatAttri(uint32_t delay, float seconds, Action<> callBack, Vector3 way,
                                   ui::TweenMode mode) {
  delayMs = delay;
  duration = seconds;
  arrived = std::move(callBack);
  offset = way;
  tweenMode = mode;
}

void LuaUIFloatText::InitObjectPool(int32_t count) {
  if (count < 0) throw Error("\"{}\" cannot have {} copies", GetOwner().GetName(), count);
  mostWaiting = count;
  if (type == FloatTextType::None)
    return LoggerHelper::Error("floatTextType: None you have not set floatTextType!!");
  for (int32_t i = 0; i < count; ++i) AddCopy();
  nextNumber = 0;
}

void LuaUIFloatText::ShowTextIteam(Ref<Label> text) {
  if (type != FloatTextType::ExpAddFloat) return;
  if (!GetPattern().GetInChildren<XArtNumber>(true))
    throw Error("\"{}\" has no XArtNumber to show its texts", GetOwner().GetName());
  if (std::ssize(waiting) > mostWaiting) {
    waiting.pop_front();
  } else {
    waiting.push_back(text);
  }
  AwaitNext();
}

// Its table never hears "Awake".
void LuaUIFloatText::OnCreated() {
  GetOwner().GetOrAdd<XCanvasGroupTweenAlpha>();
  GetOwner().GetOrAdd<VUzidObjectTweenPosition>();
}

// Copies are made from a template, or each would hold all earlier ones.
const SceneObject& LuaUIFloatText::GetPattern() {
  if (!templates) {
    templates = SceneObject::CreateTemplate(GetOwner().GetName());
    const Ref<SceneObject> pattern = SceneObject::Copy(GetOwner(), templates);
    DestroyNow(pattern->Get<LuaUIFloatText>());
    pattern->SetActive(true);
  }
  return *templates->GetChild(0);
}

LuaUIFloatTextItem& LuaUIFloatText::AddCopy() {
  const Ref<SceneObject> copy = SceneObject::Copy(GetPattern(), GetOwner());
  copy->SetName(std::to_string(nextNumber));
  LuaUIFloatTextItem& item = copies.emplace_back(copy, nextNumber, false, copy->GetTransform(), type);
  ++nextNumber;
  if (type == FloatTextType::ExpAddFloat)
    item.tweenCanvasGroup = GetOwner().GetOrAdd<XCanvasGroupTweenAlpha>();
  return item;
}

LuaUIFloatTextItem& LuaUIFloatText::FindFreeCopy() {
  std::erase_if(copies, [](const LuaUIFloatTextItem& copy) { return !copy.go; });
  const auto free = std::ranges::find(copies, false, &LuaUIFloatTextItem::isShow);
  return free == copies.end() ? AddCopy() : *free;
}

// While the widget is hidden nothing moves, so each further text would take a new copy.
void LuaUIFloatText::AwaitNext() {
  if (isAwaitingNext || waiting.empty() || !IsRunning()) return;
  isAwaitingNext = true;
  nextText = waiting.front();
  waiting.pop_front();
  TimerHeap::AddTimer(delayMs, 0, Action<>::Of<&LuaUIFloatText::ShowNext>(this));
}

void LuaUIFloatText::ShowNext() {
  isAwaitingNext = false;
  if (!nextText) return;
  LuaUIFloatTextItem& copy = FindFreeCopy();
  copy.itemText = nextText;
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
  copy.tweenPos->tweenMode = tweenMode;
  copy.tweenPos->Start(place, place + offset, duration, ui::WrapMode::Once);
}

// The callback may change or destroy anything.
void LuaUIFloatText::OnFrame() {
  AwaitNext();  // also one that came while the widget was hidden
  const auto hasArrived = [](const LuaUIFloatTextItem& copy) {
    return copy.isShow && copy.go && !(copy.tweenPos && copy.tweenPos->IsTweening());
  };
  for (size_t i = 0; i < copies.size(); ++i) {
    if (!hasArrived(copies[i])) continue;
    Reset(copies[i]);
    arrived();
  }
}

void LuaUIFloatText::Reset(LuaUIFloatTextItem& copy) {
  copy.isShow = false;
  copy.trans->SetLocalPosition(ui::HidePosition);
  copy.trans->SetLocalScale(Vector3::One);
}

void LuaUIFloatText::OnDestroyed() {
  Destroy(templates);
  LuaUIComponent::OnDestroyed();
}
