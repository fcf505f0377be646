#include "ui/chat/inline_sprite_manager.h"

#include "platform/text/label.h"
#include "platform/ui/quad.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void InlineSpriteManager::OnEnabled() {
  SpriteGraphic::OnEnabled();
  if (GetSpriteAsset() || spriteAssetKey.empty()) return;
  SetSpriteAsset(ObjectPool::Instance().GetAssemblyObject(spriteAssetKey).As<SpriteAsset>());
  if (GetSpriteAsset()) spriteAssetKey.clear();
}

// Asks the text anew, so the pictures always lie where that has its room now.
Geometry InlineSpriteManager::MakeShape() const {
  Geometry shape;
  const Ref<Label> text = GetOwner().Get<Label>();
  if (!text || !text->IsRunning() || !GetTexture()) return shape;
  for (const auto& [name, place, cell] : text->FindRooms()) {
    const Ref<Sprite> picture = GetSpriteAsset()->Find(name);
    if (!picture) continue;
    const Rect& window = picture->outerRect;
    AddQuad(shape, {cell.Min(), window.Min()}, {cell.Max(), window.Max()}, GetColor());
  }
  return shape;
}
