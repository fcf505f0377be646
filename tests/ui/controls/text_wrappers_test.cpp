#include "platform/scene/description.h"
#include "support/game_test.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/controls/text_wrapper.h"

namespace {
using namespace platform;

struct TextWrappers : test::GameTest {
  TextWrappers() {
    ui::FindAsset.Set(decltype(ui::FindAsset)::Callback::Unowned([this](std::string_view key) -> Ref<Object> {
      const Ref<Object>* asset = assets.Find(key);
      return asset ? *asset : nullptr;
    }));
    ui::GetText.Set(
        decltype(ui::GetText)::Callback::Unowned([](int32_t id) { return fmt::format("row {}", id); }));
  }

  template <class Text> static Ref<Text> Open(std::string_view type, std::string_view fields) {
    return SceneObject::Copy(*MakeTemplate(fmt::format(
                                 R"({{"components": [{{"type": "{}", "fields": {{{}}}}}]}})", type, fields)))
        ->Get<Text>();
  }
  static void EnableAgain(Component& text) {
    text.SetEnabled(false);
    text.SetEnabled(true);
  }

  OrderedMap<std::string, Ref<Object>> assets;
};

TEST_F(TextWrappers, ShowTheRowThatTheirLayoutNames) {
  EXPECT_EQ(Open<Label>("TextWrapper", R"("langId": 0, "text": "old")")->GetText(), "row 0");
  EXPECT_EQ(Open<Label>("TextMeshWrapper", R"("langId": 7)")->GetText(), "row 7");
  EXPECT_EQ(Open<Label>("TextWrapper", R"("text": "own")")->GetText(), "own");
  ui::GetText.Reset();
  EXPECT_EQ(Open<Label>("TextWrapper", R"("langId": 0, "text": "old")")->GetText(), "old");
}

TEST_F(TextWrappers, LookForTheirFontUntilTheyHaveOne) {
  const Ref<TextWrapper> text = Open<TextWrapper>("TextWrapper", R"("fontKey": "Body")");
  EXPECT_FALSE(text->GetFont());
  assets.Set("Body", SceneObject::Create("no font"));
  EnableAgain(*text);
  EXPECT_FALSE(text->GetFont());
  for (const char* font : {"Song", "Other"}) {
    assets.Set("Body", Font::Create(font));
    EnableAgain(*text);
    EXPECT_EQ(text->GetFont()->name, "Song");
  }
}

constexpr const char* FontSet = R"({"components": [{"type": "TMPAssets", "fields": {
    "fontAsset": {"name": "Song"}, "spriteAsset": {"name": "Coins"},
    "fontMatrials": [{"shader": "Model", "name": "Gold", "colors": {"_Color": [1, 1, 1, 1]}},
                     {"shader": "Model", "name": "Red"},
                     {"shader": "Model", "name": "Gold", "colors": {"_Color": [1, 0.8, 0, 1]}}]}}]})";

TEST_F(TextWrappers, TakeAFontSetInPlaceOfAPlaceholder) {
  constexpr Color Gold{1, 0.8f, 0};
  assets.Set("Set", MakeTemplate(FontSet));
  assets.Set("Empty", MakeTemplate(R"({"components": [{"type": "TMPAssets"}]})"));
  assets.Set("Other", MakeTemplate("{}"));
  const struct {
    const char *fields, *font;
    bool isGold;
  } cases[] = {
      {R"("fontKey": "Set", "materialKey": "Gold")", "Song", true},
      {R"("fontKey": "Set", "materialKey": "Blue", "fontAsset": {"name": "SongTemp2"})", "Song", false},
      {R"("fontKey": "Set", "materialKey": "Gold", "fontAsset": {"name": "Own"})", "Own", false},
      {R"("fontKey": "Empty", "materialKey": "Gold")", "", false},
      {R"("fontKey": "Other", "fontAsset": {"name": "Temp"})", "Temp", false},
  };
  for (const auto& [fields, font, isGold] : cases) {
    SCOPED_TRACE(fields);
    const Ref<TextMeshWrapper> text = Open<TextMeshWrapper>("TextMeshWrapper", fields);
    EXPECT_EQ(text->GetFontAsset() ? text->GetFontAsset()->name : "", font);
    EXPECT_EQ(bool(text->GetSpriteAsset()), std::string_view(font) == "Song");
    const Ref<Material> material = text->GetSharedMaterial();
    EXPECT_EQ(material && material->GetColor("_Color") == Gold, isGold);
  }
}

TEST_F(TextWrappers, FindAFontSetThatComesLateOrComesBack) {
  const Ref<TextMeshWrapper> text = Open<TextMeshWrapper>("TextMeshWrapper", R"("fontKey": "Set")");
  for (int i = 0; i < 2; ++i) {
    EnableAgain(*text);
    EXPECT_FALSE(text->GetFontAsset());
    const Ref<SceneObject> set = MakeTemplate(FontSet);
    assets.Set("Set", set);
    EnableAgain(*text);
    EXPECT_TRUE(text->GetFontAsset());
    assets.Remove("Set");
    DestroyNow(set);
    Step();
  }
}
}  // namespace
