#include "platform/script/binding.h"
#include "ui/chat/chatting_inline_sprite.h"
#include "ui/chat/inline_sprite_manager.h"
#include "ui/register_types.h"

void ui::RegisterChat(platform::TypeRegistry& types) {
  types.Add<SpriteGraphic, platform::Graphic>("SpriteGraphic")
      .Saved("spriteAsset", &SpriteGraphic::GetSpriteAsset, &SpriteGraphic::SetSpriteAsset);
  types.Add<InlineSpriteManager, SpriteGraphic>("InlineSpriteManager")
      .Saved("spriteAssetKey", &InlineSpriteManager::spriteAssetKey);
  types.Add<ChattingInlineSprite, platform::Component>("ChattingInlineSprite")
      .Saved("scrollViewText", &ChattingInlineSprite::scrollViewText)
      .Saved("inputText", &ChattingInlineSprite::inputText)
      .Saved("sendBtn", &ChattingInlineSprite::sendBtn)
      .Saved("emojiButton", &ChattingInlineSprite::emojiButton)
      .Saved("scrollbarVertical", &ChattingInlineSprite::scrollbarVertical)
      .Saved("emojiPanel", &ChattingInlineSprite::emojiPanel);
}
