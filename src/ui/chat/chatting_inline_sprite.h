#pragma once

#include "platform/controls/button.h"
#include "platform/controls/input_field.h"
#include "platform/controls/scrollbar.h"
#include "platform/text/label.h"

// A chat panel with emoji, which a layout brings along. What the player sends stands in the history at once.
class ChattingInlineSprite final : public platform::Component {
 public:
  platform::Ref<platform::Label> scrollViewText;  // the history, which lies in the scroll content
  platform::Ref<platform::InputField> inputText;
  platform::Ref<platform::Button> sendBtn;
  platform::Ref<platform::Button> emojiButton;  // shows and hides the emoji
  platform::Ref<platform::Scrollbar> scrollbarVertical;
  platform::Ref<platform::SceneObject> emojiPanel;  // has a button for each, with its picture

 private:
  void OnFirstFrame() override;
  void OnFrame() override;

  void Send();
  void ShowNewest() const;
  void ToggleEmoji();
  void InsertEmoji(const platform::SceneObject& emoji);

  platform::Ref<platform::UiRect> content;
};
