#include "ui/scroll/k_scroll_view_content.h"

#include "platform/ui/mask.h"
#include "ui/scroll/x_scroll_rect.h"

using namespace platform;

void KScrollViewContent::OnResized() {
  const Ref<XScrollRect> scrollRect = maskGo ? maskGo->Get<XScrollRect>() : nullptr;
  if (!scrollRect || !scrollRect->content) return;  // its view will have both
  const auto along = scrollRect->vertical ? &Vector2::y : &Vector2::x;
  const bool fits = UiRect::Of(GetOwner()).GetSizeDelta().*along <= UiRect::Of(*maskGo).GetSizeDelta().*along;
  maskGo->Require<Mask>().SetEnabled(!fits);
  if (fits && scrollRect->vertical) scrollRect->SetVerticalNormalizedPosition(1);
  if (fits && !scrollRect->vertical) scrollRect->SetHorizontalNormalizedPosition(0);
  if (scrollRect) scrollRect->SetEnabled(!fits);
  if (arrowGo) arrowGo->SetActive(!fits);
}
