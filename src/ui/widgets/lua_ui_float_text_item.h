#pragma once

#include <cstdint>

#include "platform/scene/scene_object.h"
#include "platform/text/label.h"
#include "ui/tween/color_tweens.h"
#include "ui/tween/object_tweens.h"
#include "ui/tween/x_art_number.h"

enum class FloatTextType : int32_t {
  StaticFloat = 0,
  Down2UpFloat = 1,
  Right2LeftFloat = 2,
  SubTitleFloat = 3,
  ExpAddFloat = 4,
  PowerAddFloat = 5,
  AttriAddFloat = 6,
  None = 7,
};

// One of the objects that show floating texts. Scripts may keep such records of their own.
struct LuaUIFloatTextItem {
  platform::Ref<platform::SceneObject> go;
  int32_t index = 0;
  bool isShow = false;
  platform::Ref<platform::Transform> trans;
  FloatTextType textType = FloatTextType::None;

  // Found when the object first shows a text.
  platform::Ref<VUzidObjectTweenPosition> tweenPos{};
  platform::Ref<XCanvasGroupTweenAlpha> tweenCanvasGroup{};
  platform::Ref<XArtNumber> artNumber{};
  platform::Ref<platform::Label> itemText{};
};
