#include "ui/chat/chatting_inline_sprite.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

using namespace platform;

namespace {
struct ChatMarks : foundation::Names<ChatMarks> {
  const std::string color = Text(633);  // begins that of the sender's label
  const std::string sender = Text(634);
  const std::string colorEnd = Text(127);
  const std::string emoji = Text(635);
};

constexpr std::string_view EmojiSize = " size=20 width=1", EmojiClose = " />";

bool BeginsWithEmoji(std::string_view text) {
  const std::string_view mark = text.substr(0, text.find(EmojiClose));
  return mark.starts_with('<' + ChatMarks::Instance().emoji) && mark.ends_with(EmojiSize);
}

// Of the marks in what a player has written only those of emoji count. Any other bracket gets a pair of marks
// behind it that has no letters, so that the label reads none of it as a mark.
std::string KeepOnlyEmoji(std::string_view text) {
  std::string kept;
  for (; !text.empty(); text.remove_prefix(1)) {
    kept += text.front();
    if (text.front() == '<' && !BeginsWithEmoji(text)) kept += "<b></b>";
  }
  return kept;
}
}  // namespace

void ChattingInlineSprite::OnFirstFrame() {
  const Ref<SceneObject> parent = scrollViewText ? scrollViewText->GetOwner().GetParent() : nullptr;
  if (!parent || !inputText || !sendBtn || !emojiButton || !emojiPanel) {
    SetEnabled(false);
    return LoggerHelper::Error(foundation::WithoutStack("{0} lacks a part of its layout"), Describe());
  }
  content = UiRect::Of(*parent);
  sendBtn->clicked.Add(Action<>::Of<&ChattingInlineSprite::Send>(this));
  emojiButton->clicked.Add(Action<>::Of<&ChattingInlineSprite::ToggleEmoji>(this));
  const std::vector<Ref<Button>> buttons = emojiPanel->GetAllInChildren<Button>(true);
  for (const Ref<Button>& button : buttons) {
    const auto insert = [this, emoji = Ref(button->GetOwner())] { InsertEmoji(*emoji); };
    button->clicked.Add(Action<>::Of(Ref<const Object>(*this), insert));
  }
  LoggerHelper::Info("{0} emoji", buttons.size());
}

void ChattingInlineSprite::OnFrame() {
  if (!Keyboard::Instance().WentDown(Key::Enter) || !inputText || inputText->GetText().empty()) return;
  const Ref<Canvas> canvas = Canvas::Over(GetOwner());
  if (!canvas || canvas->IsOnSeenLayer()) Send();  // a panel that a script has hidden keeps the text
}

void ChattingInlineSprite::Send() {
  if (!scrollViewText || !inputText) return;
  const ChatMarks& marks = ChatMarks::Instance();
  scrollViewText->SetText(fmt::format("{}<{}>{}</{}>{}\n", scrollViewText->GetText(), marks.color,
                                      marks.sender, marks.colorEnd, KeepOnlyEmoji(inputText->GetText())));
  ShowNewest();
  inputText->SetText("");
}

void ChattingInlineSprite::ShowNewest() const {
  if (!content) return;
  UiRect& text = scrollViewText->GetUiRect();
  const float height = scrollViewText->GetPreferredSize().y, room = content->GetRect().height;
  text.SetSize({text.GetRect().width, std::max(height, room)});
  if (height <= room || !scrollbarVertical) return;
  scrollbarVertical->SetValue(1);  // it may still be at 0 from the line before, and tells only of changes
  scrollbarVertical->SetValue(0);
}

void ChattingInlineSprite::ToggleEmoji() {
  if (emojiPanel) emojiPanel->SetActive(!emojiPanel->IsActive());
}

void ChattingInlineSprite::InsertEmoji(const SceneObject& emoji) {
  const Ref<Image> image = emoji.Get<Image>();
  const Ref<Sprite> picture = image ? image->GetSprite() : nullptr;
  if (!picture || !inputText) return;
  inputText->SetText(fmt::format("{}<{}{}{}{}", inputText->GetText(), ChatMarks::Instance().emoji,
                                 picture->name, EmojiSize, EmojiClose));
}
