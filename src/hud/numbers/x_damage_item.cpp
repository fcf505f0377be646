#include "hud/numbers/x_damage_item.h"

#include <utility>

#include "hud/numbers/x_damage_handler.h"

using namespace platform;

void XDamageItem::OnCreated() {
  image = GetOwner().Get<Image>();
  imageFloat = GetOwner().Add<XImageFloat>();
}

void XDamageItem::SetSprite(Ref<Sprite> sprite) {
  image->SetSprite(sprite);
  const bool isOfOtherSize = std::exchange(size, sprite->cut.rect.Size()) != size;
  if (isOfOtherSize) image->SetNativeSize();
}

void XDamageItem::Show(Vector3 place, float pivot, const hud::FloatPath& path) const {
  UiRect& rect = image->GetUiRect();
  if (rect.GetPivot() != Vector2{pivot, 0.5f}) rect.SetPivot({pivot, 0.5f});  // it was often the same before
  GetTransform().SetLocalScale(Vector3::One);  // the last float may have shrunk it
  imageFloat->StartFloat(place, path);
}

void XDamageItem::Hide() const {
  if (imageFloat) imageFloat->Stop();
  GetTransform().SetLocalPosition(XDamageHandler::Shared().HIDE_POSITION);
}
