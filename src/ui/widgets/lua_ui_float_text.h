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
  // How texts move from now on: in so many seconds by `dir`. `frame` are the milliseconds before each of
  // them. `callBack` is called whenever one has arrived.
  void SetFloatAttri(uint32_t frame, float duration, platform::Action<> callBack, platform::Vector3 dir,
                     ui::TweenMode mode);
  void SetFloatType(FloatTextType floatTextType) { _floatTextType = floatTextType; }
  // Makes so many copies at once. Others follow as they are needed. At most one text more than `count` waits.
  void InitObjectPool(int32_t count);
  // Shows what the label says when its turn comes. Only widgets of the type `ExpAddFloat` do. With too many
  // waiting, this text and the oldest of them are lost.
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
  std::vector<LuaUIFloatTextItem> _listPool;
  int32_t _poolCount = 0;  // the number of the next copy
  int32_t _maxShowCount = 0;
  std::deque<platform::Ref<platform::Label>> _queueText;
  platform::Ref<platform::Label> nextText;
  bool isAwaitingNext = false;

  FloatTextType _floatTextType = FloatTextType::None;
  uint32_t _frame = 0;
  float _duration = 0;
  platform::Action<> _callBack;
  platform::Vector3 _dir;
  ui::TweenMode _mode = ui::TweenMode::Linear;
};
