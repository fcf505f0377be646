#include "hud/numbers/x_damage_item.h"

#include "hud/numbers/x_damage_handler.h"

using namespace platform;

void XDamageItem::OnCreated() {
  image = GetOwner().Get<Image>();
  image->SetNativeSize();
  imageFloat = GetOwner().Add<XImageFloat>();
}

void XDamageItem::SetSprite(Ref<Sprite> sprite) const {
  if (sprite == image->GetSprite()) return;
  image->SetSprite(sprite);
  image->SetNativeSize();
}

void XDamageItem::Show(Vector3 place, float pivot, const XImageFloat::Cause& cause) const {
  image->GetUiRect().SetPivot({pivot, 0.5f});
  GetTransform().SetLocalScale(Vector3::One);  // the last float may have shrunk it
  imageFloat->StartFloat(place, cause);
}

void XDamageItem::Hide() const {
  if (imageFloat) imageFloat->Stop();
  GetTransform().SetLocalPosition(XDamageHandler::Shared().HIDE_POSITION);
}
