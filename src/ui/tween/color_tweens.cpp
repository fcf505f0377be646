#include "ui/tween/color_tweens.h"

#include "platform/ui/canvas_group.h"
#include "ui/image/own_image.h"

using namespace platform;

float XCanvasGroupTweenAlpha::GetValue() const { return GetOwner().GetOrAdd<CanvasGroup>()->alpha; }
void XCanvasGroupTweenAlpha::SetValue(float alpha) { GetOwner().GetOrAdd<CanvasGroup>()->alpha = alpha; }

void XImageTweenAlpha::OnCreated() { ui::FindOwnImage(*this, "XImageTweenAlpha"); }

float XImageTweenAlpha::GetValue() const {
  const Ref<Image> image = GetOwner().Get<Image>();
  return image ? image->GetColor().a : 1;
}

void XImageTweenAlpha::SetValue(float alpha) {
  const Ref<Image> image = GetOwner().Get<Image>();
  if (!image) return;
  Color color = image->GetColor();
  color.a = alpha;
  image->SetColor(color);
}

void XImageTweenColor::OnCreated() { ui::FindOwnImage(*this, "XImageTweenColor"); }

Color XImageTweenColor::GetValue() const {
  const Ref<Image> image = GetOwner().Get<Image>();
  return image ? image->GetColor() : Color::White;
}

void XImageTweenColor::SetValue(Color color) {
  if (const Ref<Image> image = GetOwner().Get<Image>()) image->SetColor(color);
}
