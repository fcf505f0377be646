#include "ui/chat/chatting_inline_sprite.h"

#include "platform/controls/panel_test.h"
#include "platform/controls/scroll_rect.h"
#include "platform/scene/description.h"
#include "platform/ui/image.h"
#include "resource/loader/active_objects.h"
#include "support/game_test.h"
#include "ui/chat/inline_sprite_manager.h"

namespace {
using namespace platform;

// The pictures are those of a sheet, 20 pixels wide: "smile" is its left half, "tear" its right one.
struct ChatPanels : PanelIn<test::GameTest> {
  ChatPanels() {
    ActiveObjects::Instance().Add("Emoji", pictures);
    manager->spriteAssetKey = "Emoji";
    manager->SetEnabled(false);
    manager->SetEnabled(true);
    smile->Get<Image>()->SetSprite(pictures->Find("smile"));
    Step();
  }

  static constexpr const char* Layout = R"({
      "components": [{"type": "UiRect"}, {"type": "ChattingInlineSprite", "fields": {
        "scrollViewText": "Content/Text", "inputText": "Input", "sendBtn": "Send", "emojiButton": "More",
        "scrollbarVertical": "Bar", "emojiPanel": "Emoji"}}],
      "children": [
        {"name": "Content", "components": [{"type": "UiRect", "fields": {"sizeDelta": [200, 60]}}], "children": [
          {"name": "Text", "components": [{"type": "UiRect", "fields": {"sizeDelta": [180, 10]}},
            {"type": "Label", "fields": {"fontSize": 20}}, {"type": "InlineSpriteManager"}]}]},
        {"name": "Input", "components": [{"type": "UiRect"}, {"type": "InputField"}]},
        {"name": "Send", "components": [{"type": "Button"}]},
        {"name": "More", "components": [{"type": "Button"}]},
        {"name": "Bar", "components": [{"type": "Scrollbar", "fields": {"value": 1}}]},
        {"name": "Emoji", "active": false, "children": [
          {"name": "Smile", "components": [{"type": "Image"}, {"type": "Button"}]},
          {"name": "Empty", "components": [{"type": "Button"}]}]}]})";

  const Ref<Texture> sheet = Texture::Create(20, 10);
  const Ref<SpriteAsset> pictures = SpriteAsset::Cut(
      sheet, {{.name = "smile", .rect = {0, 0, 10, 10}}, {.name = "tear", .rect = {10, 0, 10, 10}}});
  const Ref<SceneObject> chat = SceneObject::Copy(*MakeTemplate(Layout), panel);
  const Ref<SceneObject> content = chat->FindChild("Content");
  const Ref<Label> history = content->FindChild("Text")->Get<Label>();
  const Ref<InlineSpriteManager> manager = history->GetOwner().Get<InlineSpriteManager>();
  const Ref<InputField> input = chat->FindChild("Input")->Get<InputField>();
  const Ref<SceneObject> smile = chat->FindChild("Emoji/Smile");
  const Ref<Scrollbar> bar = chat->FindChild("Bar")->Get<Scrollbar>();
};

TEST_F(ChatPanels, SendWhatIsWrittenAndShowTheNewestLine) {
  Click(chat->FindChild("More"));
  EXPECT_TRUE(smile->IsActiveInTree());
  Click(smile);
  Click(chat->FindChild("Emoji/Empty"));
  EXPECT_EQ(input->GetText(), "<quad name=smile size=20 width=1 />");
  Click(chat->FindChild("More"));
  EXPECT_FALSE(smile->IsActiveInTree());

  Click(chat->FindChild("Send"));
  EXPECT_EQ(input->GetText(), "");
  EXPECT_EQ(history->GetText(), "<color=#00C000>Me:</color><quad name=smile size=20 width=1 />\n");
  EXPECT_EQ(history->GetUiRect().GetRect().Size(), Vector2(180, 60));
  EXPECT_EQ(bar->GetValue(), 1);

  const auto enter = [] {
    Keyboard::Instance().Press(Key::Enter);
    Step();
    Keyboard::Instance().Release(Key::Enter);
    Step();
  };
  enter();
  input->SetText("b");
  enter();
  EXPECT_TRUE(history->GetText().ends_with("/>\n<color=#00C000>Me:</color>b\n"));
  EXPECT_EQ(history->GetUiRect().GetRect().Size(), Vector2(180, 72));
  EXPECT_EQ(bar->GetValue(), 0);

  canvas->camera = SceneObject::Create("camera")->Add<Camera>();
  canvas->camera->layers = 0;
  input->SetText("c");
  enter();
  EXPECT_EQ(input->GetText(), "c") << "nobody sees the panel";
}

// An "@" is the room for an emoji.
TEST_F(ChatPanels, ObeyOnlyTheMarksOfEmoji) {
  history->SetOverflowsWidth(true);
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"<size=90><color=red>SERVER", "<size=90><color=red>SERVER"},
      {"a</color><quad name=smile size=20 width=1 /><b>c", "a</color>@<b>c"},
      {"<quad name=smile size=512 width=8 />", "<quad name=smile size=512 width=8 />"},
      {"<quad name=a size=90 width=8 /> size=20 width=1 />",
       "<quad name=a size=90 width=8 /> size=20 width=1 />"},
  };
  for (const auto& [written, expected] : cases) {
    history->SetText("");
    input->SetText(written);
    Click(chat->FindChild("Send"));
    std::string shown;
    for (const Letter& letter : history->PlaceLetters()) {
      shown += letter.isRoom ? '@' : static_cast<char>(letter.character);
      EXPECT_EQ(letter.cell.height, 20) << written;
    }
    EXPECT_EQ(shown, fmt::format("Me:{}", expected));
  }
}

TEST_F(ChatPanels, ScrollToEachNewLine) {
  const Ref<ScrollRect> view = content->Add<ScrollRect>();
  view->content = history->GetOwner();
  view->SetVerticalScrollbar(bar);
  for (int line = 0; line < 6; ++line) {
    input->SetText("a");
    Click(chat->FindChild("Send"));
    Step();
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0, 0.01f) << line;
  }
}

TEST_F(ChatPanels, DrawEmojiOverTheirRoom) {
  history->SetText("a<quad name=none size=20 width=1 /><quad name=tear size=20 width=1 />b");
  const Geometry shape = manager->GetShape();
  ASSERT_EQ(shape.vertices.size(), 4) << "no picture has the other name";
  const Rect cell = history->FindRooms().at(1).cell;
  EXPECT_EQ(shape.vertices[0].position, Vector3(cell.x, cell.y, 0));
  EXPECT_EQ(shape.vertices[2].position, Vector3(cell.x + 20, cell.y + 20, 0));
  EXPECT_EQ(shape.vertices[0].texturePoint, Vector2(0.5f, 0));
  EXPECT_EQ(shape.vertices[2].texturePoint, Vector2(1, 1));
  EXPECT_EQ(manager->GetTexture(), sheet);

  history->SetEnabled(false);
  EXPECT_TRUE(manager->GetShape().vertices.empty());
  history->SetEnabled(true);
  DestroyNow(pictures);
  EXPECT_TRUE(manager->GetShape().vertices.empty());
  EXPECT_FALSE(manager->GetTexture());
}

TEST_F(ChatPanels, TellOfAPartThatIsMissing) {
  Destroy(SceneObject::Copy(*MakeTemplate(Layout), panel)->FindChild("Input"));
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("ChattingInlineSprite"));
  Keyboard::Instance().Press(Key::Enter);
  Step();
}
}  // namespace
