#include "platform/controls/panel_test.h"
#include "platform/scene/description.h"
#include "platform/types/type_registry.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/controls/text_wrapper.h"
#include "ui/controls/toggle_wrapper.h"

namespace {
using namespace platform;

struct GameStyles : PanelTest {
  Ref<SceneObject> Open(std::string_view description) {
    return SceneObject::Copy(*MakeTemplate(description), panel);
  }
};

TEST_F(GameStyles, OfAButtonHoldForItsImageAndItsTextToo) {
  const Ref<SceneObject> style = Open(R"({
      "components": [
          {"type": "UiRect", "fields": {"sizeDelta": [200, 60]}},
          {"type": "ImageWrapper", "fields": {"sprite": {"name": "Gold"}, "type": "Sliced", "color": [1, 0, 0, 1]}},
          {"type": "ButtonWrapper", "fields": {
              "gameStyle": "rich", "custom": true, "clickSoundId": 9,
              "transition": {"mode": "Sprites", "sprites": {"pressed": {"name": "Down"}},
                             "triggers": {"pressed": "Push"}}}}],
      "children": [{"active": false, "components": [{"type": "TextMeshWrapper", "fields": {
          "text": "Sell", "fontSize": 33, "alignment": "Center", "gameStyle": "title",
          "sharedMaterial": {"shader": "Model"}}}]}]})");
  const Ref<SceneObject> plain = Open(R"({
      "components": [{"type": "ImageWrapper"}, {"type": "ButtonWrapper", "fields": {"clickSoundId": 2}}],
      "children": [{"components": [{"type": "TextMeshWrapper", "fields": {"text": "Buy", "custom": true}}]}]})");
  const Ref<ButtonWrapper> button = plain->Get<ButtonWrapper>();
  button->SetGameStyle(*style->Get<ButtonWrapper>());

  const Ref<Image> image = plain->Get<Image>();
  EXPECT_EQ(image->GetSprite()->name, "Gold");
  EXPECT_EQ(image->GetType(), ImageType::Sliced);
  EXPECT_EQ(image->GetColor(), (Color{1, 0, 0}));
  EXPECT_EQ(image->GetUiRect().GetSizeDelta(), (Vector2{200, 60}));

  EXPECT_EQ(button->GetGameStyle(), "rich");
  EXPECT_FALSE(button->IsCustom());
  EXPECT_EQ(button->clickSoundId, 2);
  EXPECT_EQ(button->transition.sprites.pressed->name, "Down");
  EXPECT_EQ(button->transition.triggers.pressed, "") << "it is not animated";
  style->Get<ButtonWrapper>()->transition.mode = TransitionMode::Animation;
  button->SetGameStyle(*style->Get<ButtonWrapper>());
  EXPECT_EQ(button->transition.triggers.pressed, "Push");

  const Ref<TextMeshWrapper> text = plain->GetInChildren<TextMeshWrapper>(true);
  EXPECT_FALSE(text->GetOwner().IsActive());
  EXPECT_EQ(text->GetText(), "Buy");
  EXPECT_EQ(text->GetFontSize(), 33);
  EXPECT_EQ(text->GetAlignment(), Alignment::Center);
  EXPECT_EQ(text->GetSharedMaterial(), style->GetInChildren<TextMeshWrapper>(true)->GetSharedMaterial());
  EXPECT_EQ(text->GetGameStyle(), "title");
  EXPECT_FALSE(text->IsCustom());
}

TEST_F(GameStyles, OfAToggleHoldForBothChildren) {
  const Ref<SceneObject> style = Open(R"({"components": [{"type": "ToggleWrapper"}], "children": [
      {"name": "Background", "components": [{"type": "ImageWrapper", "fields": {"sprite": {"name": "Box"}}}]},
      {"name": "Checkmark", "components": [
          {"type": "UiRect", "fields": {"sizeDelta": [20, 20]}},
          {"type": "ImageWrapper", "fields": {"sprite": {"name": "Tick"}}}]}]})");
  const Ref<SceneObject> plain = Open(R"({"components": [{"type": "ToggleWrapper"}], "children": [
      {"name": "Background", "components": [{"type": "ImageWrapper"}]},
      {"name": "Checkmark", "components": [{"type": "ImageWrapper"}]}]})");
  const Ref<ToggleWrapper> toggle = plain->Get<ToggleWrapper>();
  EXPECT_EQ(toggle->transition.mode, TransitionMode::None) << "the children show its state";
  style->Get<ToggleWrapper>()->transition.mode = TransitionMode::Sprites;
  toggle->SetGameStyle(*style->Get<ToggleWrapper>());
  EXPECT_EQ(toggle->transition.mode, TransitionMode::Sprites);
  EXPECT_EQ(plain->FindChild("Background")->Get<Image>()->GetSprite()->name, "Box");
  EXPECT_EQ(plain->FindChild("Checkmark")->Get<Image>()->GetSprite()->name, "Tick");
  EXPECT_EQ(UiRect::On(*plain->FindChild("Checkmark"))->GetSizeDelta(), (Vector2{20, 20}));
}

TEST_F(GameStyles, OfATextHoldForAllButItsWordsAndFont) {
  const auto open = [this](std::string_view fields) {
    return Open(fmt::format(R"({{"components": [{{"type": "TextWrapper", "fields": {{{}}}}}]}})", fields))
        ->Get<TextWrapper>();
  };
  constexpr const char* Looks = R"("gameStyle": "small", "style": "Bold", "fontSize": 9, "lineSpacing": 2,
      "obeysMarks": false, "alignment": "Right", "overflowsWidth": true, "overflowsHeight": true,
      "bestFit": true, "color": [1, 0, 0, 1], "takesHits": false)";
  const Ref<TextWrapper> text = open(R"("text": "Buy", "fontKey": "Own", "custom": true)");
  text->SetGameStyle(*open(fmt::format(R"("text": "Sell", {})", Looks)));
  const Ref<TextWrapper> expected = open(fmt::format(R"("text": "Buy", "fontKey": "Own", {})", Looks));
  for (const Property* field : TypeRegistry::Instance().Get("TextWrapper").AllProperties()) {
    if (!field->isSaved) continue;
    EXPECT_EQ(field->Get(text.Get()), field->Get(expected.Get())) << field->name;
  }
}

TEST_F(GameStyles, ThatDoNotFitChangeNothing) {
  const Ref<SceneObject> text =
      Open(R"({"components": [{"type": "TextWrapper", "fields": {"gameStyle": "x"}}]})");
  const Ref<SceneObject> bare =
      Open(R"({"components": [{"type": "ButtonWrapper", "fields": {"gameStyle": "x"}},
                                                         {"type": "ToggleWrapper", "fields": {"gameStyle": "x"}}]})");
  const Ref<SceneObject> plain = Open(
      R"({"components": [{"type": "ImageWrapper"}, {"type": "ButtonWrapper"}, {"type": "ToggleWrapper"}]})");
  const Ref<ButtonWrapper> button = plain->Get<ButtonWrapper>();
  const Ref<ToggleWrapper> toggle = plain->Get<ToggleWrapper>();
  EXPECT_THAT([&] { button->SetGameStyle(*text->Get<TextWrapper>()); }, test::Raises("cannot look like"));
  EXPECT_THAT([&] { button->SetGameStyle(*bare->Get<ButtonWrapper>()); },
              test::Raises("has no ImageWrapper"));
  EXPECT_THAT([&] { toggle->SetGameStyle(*bare->Get<ToggleWrapper>()); }, test::Raises("is missing"));
  EXPECT_EQ(button->GetGameStyle() + toggle->GetGameStyle(), "");
}

using ButtonWrappers = GameStyles;

TEST_F(ButtonWrappers, SoundAtEachPressAndChangeUnderAPointer) {
  std::vector<int32_t> sounds;
  ui::PlayClick.Set(Action<int32_t>::Unowned([&](int32_t sound) { sounds.push_back(sound); }));
  const Ref<SceneObject> object = Open(R"({
      "components": [{"type": "ImageWrapper"},
                     {"type": "StateButtonWrapper", "fields": {
                         "upTransform": "Up", "downTransform": "Down",
                         "transition": {"mode": "Sprites", "sprites": {"pressed": {"name": "Sunk"}}}}}],
      "children": [{"name": "Up"}, {"name": "Down", "active": false}]})");
  object->Get<ButtonWrapper>()->SetInteractable(false);
  Press(*object);
  EXPECT_TRUE(object->FindChild("Down")->IsActive());
  EXPECT_FALSE(object->FindChild("Up")->IsActive());
  Release();
  EXPECT_FALSE(object->FindChild("Down")->IsActive());
  EXPECT_TRUE(object->FindChild("Up")->IsActive());
  EXPECT_EQ(sounds, (std::vector{1})) << "a locked button sounds, too";

  const Ref<StateButtonWrapper> button = object->Get<StateButtonWrapper>();
  button->SetInteractable(true);
  Press(*object);
  object->SetActive(false);
  Release();
  object->SetActive(true);
  EXPECT_FALSE(object->FindChild("Down")->IsActive()) << "it is at rest";
  EXPECT_TRUE(object->FindChild("Up")->IsActive());
  Press(*object);
  button->SetEnabled(false);
  Release();
  EXPECT_TRUE(object->FindChild("Down")->IsActive()) << "as a tab that is switched off while it is chosen";
  button->SetEnabled(true);
  Tap(*object);

  button->downTransform = nullptr;
  Press(*object);
  EXPECT_TRUE(object->FindChild("Up")->IsActive());
  EXPECT_EQ(button->GetLook(*object->Get<Graphic>()).sprite->name, "Sunk");
}
}  // namespace
