/*
 * Tests what a rich label adds to plain text: assets from its description, pictures among the
 * letters, and links that can be listed and found under a pixel. The fixture builds a template
 * from a description and copies it below a canvas, so the label under test gets its font, material
 * and sprites by way of the template. Find gives the world position of a letter, which the link
 * test turns back into a pixel.
 */
#include "platform/text/rich_label.h"

#include "platform/core/display.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct RichLabels : test::WorldTest {
  static constexpr const char* Description = R"({"components": [{"type": "RichLabel", "fields": {
      "fontSize": 20, "font": {"name": "Body"}, "fontAsset": {"name": "Body Temp"},
      "sharedMaterial": {"shader": "Model", "name": "Gold", "colors": {"_Color": [1, 0.8, 0, 1]}},
      "spriteAsset": {"name": "Icons", "sprites": [{"name": "Coin", "width": 30, "height": 10}]}}}]})";

  // The centre of a letter of the label, in the world.
  Vector3 Find(size_t letter) const {
    const Rect cell = label->PlaceLetters().at(letter).cell;
    const Vector2 middle = cell.Min() + cell.Size() / 2;
    return label->GetTransform().PointToWorld({middle.x, middle.y, 0});
  }

  // The order of the members counts: the label is copied from the template and placed below the
  // canvas, so both must exist before it.
  const Ref<SceneObject> described = MakeTemplate(Description);
  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<RichLabel> label = SceneObject::Copy(*described, canvas->GetOwner())->Get<RichLabel>();
};

TEST_F(RichLabels, ShareTheAssetsOfTheirDescription) {
  EXPECT_EQ(label->GetFont()->name, "Body");
  EXPECT_EQ(label->GetFontAsset()->name, "Body Temp");
  EXPECT_EQ(label->GetMaterial()->name, "Gold");
  EXPECT_EQ(label->GetMaterial()->GetColor("_Color"), (Color{1, 0.8f, 0}));
  const Ref<Sprite> coin = label->GetSpriteAsset()->Find("Coin");
  EXPECT_TRUE(coin);
  // The assets live with the description, not with its copies. Once the template is gone and a
  // frame has passed, the Ref to the sprite is empty, although the label still stands.
  DestroyNow(described);
  Step();
  EXPECT_FALSE(coin);
}

TEST_F(RichLabels, ShowPicturesAmongTheirLetters) {
  label->SetText(R"(<color=#FF000080>a<sprite name="Coin"></color><sprite name="Gem">)");
  const std::vector<Letter> letters = label->PlaceLetters();
  EXPECT_EQ(letters.at(1).picture, label->GetSpriteAsset()->Find("Coin"));
  // A picture is scaled to the height of the letters, here from 30 by 10 to 60 by 20. Of the
  // colour around it, it takes just the alpha, 0x80 or 128 of 255, and stays white.
  EXPECT_THAT(letters.at(1).cell.Size(), test::IsNear(Vector2{60, 20}));
  EXPECT_EQ(letters.at(1).color, (Color{1, 1, 1, 128 / 255.0f}));
  EXPECT_EQ(letters.at(2).character, U'<') << "there is no such picture";
  // The "a" takes 10 and the coin 60. The mark of the unknown picture shows as its 19 letters,
  // which take 190.
  EXPECT_EQ(label->GetPreferredSize().x, 10 + 60 + 190);
}

TEST_F(RichLabels, ListTheirLinks) {
  using Links = std::vector<TextLink>;
  // The text of a link leaves out obeyed marks and pictures. A link around nothing is not listed,
  // but one around a picture is, with an empty text. Links do not nest: the inner mark shows as
  // letters, and the first </link> closes the outer link. A link left open runs to the end, and
  // one without quotes, or with a blank before the '>', is none.
  const std::pair<const char*, Links> cases[] = {
      {"a", {}},
      {R"(a<link="x">b中<b>c</b></link>d<link="y y">e)", {{"x", "b中c"}, {"y y", "e"}}},
      {R"(<link="none"></link><link="x"><sprite name="Coin"></link>)", {{"x", ""}}},
      {R"(<link="x"><quad name=b size=9 width=1 /></link>)", {{"x", ""}}},
      {R"(<link="x">a<link="y">b</link>c)", {{"x", R"(a<link="y">b)"}}},
      {R"(<link=x>a</link><link="x" >b</link>)", {}},
  };
  for (const auto& [text, links] : cases) {
    label->SetText(text);
    EXPECT_EQ(label->GetLinks(), links) << text;
  }
}

TEST_F(RichLabels, TellWhichLinkLiesUnderAPixel) {
  const Ref<Camera> flat = SceneObject::Create("flat")->Add<Camera>(),
                    deep = SceneObject::Create("deep")->Add<Camera>();
  flat->isOrthographic = true;
  flat->orthographicSize = 300;
  // The changes act on the same label and add up: the turn and the scale of the second case still
  // hold before the orthographic camera, and the scale also before the perspective one.
  const std::tuple<const char*, Ref<Camera>, std::function<void(Transform&)>> cases[] = {
      {"on the screen", nullptr, [](Transform&) {}},
      {"turned and scaled", nullptr,
       [](Transform& place) {
         place.SetLocalEulerAngles({0, 0, 120});
         place.SetLocalScale({3, 0.5f, 1});
       }},
      {"before an orthographic camera", flat, [](Transform&) {}},
      {"before a perspective one", deep,
       [](Transform& place) {
         place.SetLocalEulerAngles({20, 40, 10});
       }},
  };
  label->SetText(R"(a<link="x">b</link>c<link="y">d</link>)");
  for (const auto& [what, camera, change] : cases) {
    canvas->camera = camera;
    if (camera) canvas->GetTransform().SetPosition({-90, 20, 250});
    change(label->GetTransform());
    for (size_t i = 0; i < 4; ++i) {
      // Without a camera the world position already is the pixel. With one, the centre of the
      // letter goes through the camera, and FindLink has to find its way back to the turned label.
      const Vector3 place = camera ? camera->WorldToScreen(Find(i)) : Find(i);
      // Marks are no letters, so the indices 0 to 3 stand for a, b, c and d. Just b and d lie in
      // links, the first and the second.
      EXPECT_EQ(label->FindLink({place.x, place.y}, camera), (std::array{-1, 0, -1, 1}[i])) << what << i;
    }
  }
  EXPECT_EQ(label->FindLink({-5000, 0}), -1);
}
}  // namespace
}  // namespace platform
