#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "ui/tween/pass.h"
#include "ui/widgets/lua_ui_component.h"
#include "ui/widgets/lua_ui_float_text_item.h"

// Shows texts that float away and fade, one after the other. Each is written on a copy of the widget's
// object, by the `XArtNumber` there or below. The copies are used again.
class LuaUIFloatText final : public LuaUIComponent {
 public:
  // How texts move from now on. Each waits `delay` milliseconds for its turn, and `callBack` is called
  // whenever one has arrived.
  void SetFloatAttri(uint32_t delay, float seconds, platform::Action<> callBack, platform::Vector3 way,
                     ui::TweenMode mode);
  void SetFloatType(FloatTextType floatTextType) { type = floatTextType; }
  // Makes so many copies at once. Others follow as they are needed. At most one text more than `count` waits.
  void InitObjectPool(int32_t count);
  // Shows what the label says when its turn comes. No turn comes while the widget is hidden. Only widgets of
  // the type `ExpAddFloat` show texts. With too many waiting, this text and the oldest of them are lost.
  void ShowTextIteam(platform::Ref<platform::Label> text);

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

  const platform::SceneObject& GetPattern();
  LuaUIFloatTextItem& AddCopy();
  LuaUIFloatTextItem& FindFreeCopy();
  void AwaitNext();
  void ShowNext();
  void Show(LuaUIFloatTextItem& copy) const;
  static void Reset(LuaUIFloatTextItem& copy);

  // Holds the widget's object as it was before the first copy.
  platform::Ref<platform::SceneObject> templates;
  std::vector<LuaUIFloatTextItem> copies;
  int32_t nextNumber = 0;  // of a copy
  int32_t mostWaiting = 0;
  std::deque<platform::Ref<platform::Label>> waiting;
  platform::Ref<platform::Label> nextText;
  bool isAwaitingNext = false;

  FloatTextType type = FloatTextType::None;
  uint32_t delayMs = 0;  // before each text
  float duration = 0;    // seconds
  platform::Action<> arrived;
  platform::Vector3 offset;
  ui::TweenMode tweenMode = ui::TweenMode::Linear;
};
