#pragma once

#include "platform/ui/ui_rect.h"

// The size of a rectangle, also as a scale of the size that it had at first.
class Resizer final : public platform::Component {
 public:
  using Vector2 = platform::Vector2;

  Vector2 GetOriginalSize() const { return originalSize; }
  Vector2 GetSize() const { return GetUiRect().GetRect().Size(); }
  void SetSize(Vector2 size) { GetUiRect().SetSize(size); }

  float GetWidth() const { return GetSize().x; }
  float GetHeight() const { return GetSize().y; }
  void SetWidth(float width) { SetSize({width, GetHeight()}); }
  void SetHeight(float height) { SetSize({GetWidth(), height}); }

  // No numbers if that size was 0.
  float GetScaleX() const { return GetWidth() / originalSize.x; }
  float GetScaleY() const { return GetHeight() / originalSize.y; }
  void SetScaleX(float scale) { SetWidth(originalSize.x * scale); }
  void SetScaleY(float scale) { SetHeight(originalSize.y * scale); }

 private:
  void OnCreated() override { originalSize = GetSize(); }

  platform::UiRect& GetUiRect() const { return platform::UiRect::Of(GetOwner()); }

  Vector2 originalSize;
};
