#pragma once

#include "platform/ui/ui_rect.h"

// Short names for the place and the size of a UI object.
class Locater : public platform::Component {
 public:
  using Vector2 = platform::Vector2;

  // The anchored position of the object.
  Vector2 GetPosition() const { return GetUiRect().GetAnchoredPosition(); }
  void SetPosition(Vector2 position) { GetUiRect().SetAnchoredPosition(position); }
  float GetX() const { return GetPosition().x; }
  float GetY() const { return GetPosition().y; }
  void SetX(float x) { SetPosition({x, GetY()}); }
  void SetY(float y) { SetPosition({GetX(), y}); }

  // The size delta of the object.
  virtual float GetWidth() const { return GetUiRect().GetSizeDelta().x; }
  virtual float GetHeight() const { return GetUiRect().GetSizeDelta().y; }

 private:
  platform::UiRect& GetUiRect() const { return platform::UiRect::Of(GetOwner()); }
};
