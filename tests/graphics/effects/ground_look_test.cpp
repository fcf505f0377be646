/*
 * Paints ground marks on a tiny screen and compares the picture with one drawn in letters. PutMark
 * puts up an object with the look under test and the colours and sizes that the marks share, and
 * PutSector adds what the sectors need. Draw then takes the picture and turns each pixel into a
 * letter. The screen shows 4 metres each way, from -2 to 2, so places and scales can be read off
 * the letters.
 */
#include <cmath>
#include <numbers>

#include "platform/picture/painting_test.h"
#include "platform/scene/scene.h"

namespace graphics {
namespace {
using namespace platform;

// Eight pixels wide and high, each of which shows half a metre. Edges are as thick.
class GroundLooks : public test::PaintingTest {
 protected:
  // The inside is the edge's colour at the internal alpha of 0.25 over black: 0.8 * 0.25 = 0.2 and
  // 0.4 * 0.25 = 0.1.
  static constexpr Color Edge{0.8f, 0.4f, 0}, Inside{0.2f, 0.1f, 0};

  GroundLooks() { Display::Instance().width = Display::Instance().height = 8; }

  static Ref<MeshRenderer> PutMark(std::string_view look, Vector3 place, Vector3 scale) {
    ShaderDescription description;
    description.look = look;
    const Ref<Material> material = Material::Create(Shader::FromDescription(description));
    material->SetColor("_BaseColor", Edge);
    material->SetFloat("_InternalAlpha", 0.25f);
    material->SetFloat("_Thickness", 0.5f);
    const Ref<MeshRenderer> renderer = Put(Everywhere, 1, Color::White);
    renderer->SetSharedMaterial(material);
    renderer->GetTransform().SetPosition(place);
    renderer->GetTransform().SetLocalScale(scale);
    return renderer;
  }

  // The mesh of a sector lies flat, and stands up here to be seen.
  static Ref<Material> PutSector(std::string_view look) {
    const Ref<MeshRenderer> renderer = PutMark(look, {0, -2, 1}, {1, 1, 3});
    Geometry flat = *renderer->mesh->geometry;
    // Puts the height of the square into z, so the mesh lies flat. The scale of 3 in PutSector is
    // therefore on z.
    for (Vertex& vertex : flat.vertices) vertex.position = {vertex.position.x, 0, vertex.position.y};
    renderer->mesh = Mesh::Create("flat", flat);
    // Turns z up again, so the sector opens upwards from its place at the lower edge of the
    // screen.
    renderer->GetTransform().SetEulerAngles({270, 0, 0});
    return renderer->GetSharedMaterial();
  }

  // From the top: "#" for the edge, "+" for the inside.
  static std::vector<std::string> Draw() {
    const std::vector<Color> picture = TakePicture();
    const auto letter = [](Color color) {
      // Leaves room for rounding. A colour that is neither edge, inside nor background becomes
      // "?", which makes a blurred border visible in the failure.
      const auto is = [&](Color other) { return test::Gap(color, other) < 0.02f; };
      return is(Edge) ? '#' : is(Inside) ? '+' : is(Color::Black) ? '.' : '?';
    };
    std::vector<std::string> rows(8);
    // The picture starts with its lowest row: pixels 0 to 7 go into the last string.
    for (size_t i = 0; i < picture.size(); ++i) rows[7 - i / 8] += letter(picture[i]);
    return rows;
  }
};

TEST_F(GroundLooks, FadeFromASpot) {
  const Ref<Material> spot = PutMark("SoftSpot", {0, 0, 1}, {2, 1, 1})->GetSharedMaterial();
  spot->SetColor("_Color", Color::White);
  spot->SetFloat("_Radius", 1);
  spot->SetRenderQueue(3000);
  const std::vector<Color> picture = TakePicture();
  // Here rows count from below, so (4, 4) lies just right of and above the centre.
  const auto at = [&](int column, int row) { return picture[static_cast<size_t>(row * 8 + column)].r; };
  EXPECT_GT(at(4, 4), 0.9f);
  EXPECT_GT(at(4, 4), at(5, 4));
  EXPECT_GT(at(5, 4), at(7, 4));
  EXPECT_GT(at(7, 4), 0) << "it is as wide as its object";
  // The object is scaled by 2 across but by 1 upwards. This pixel is 1.75 metres up, beyond its
  // end, while the one at (7, 4) is as far to the side and still within.
  EXPECT_EQ(at(4, 7), 0);
}

TEST_F(GroundLooks, ShowACircle) {
  PutMark("GroundCircle", {0, 0, 1}, {4, 4, 4});
  EXPECT_THAT(Draw(), testing::ElementsAre("..####..",  //
                                           ".#++++#.",  //
                                           "#++++++#",  //
                                           "#++++++#",  //
                                           "#++++++#",  //
                                           "#++++++#",  //
                                           ".#++++#.",  //
                                           "..####.."));
}

TEST_F(GroundLooks, ShowARectangleBelowItsPlace) {
  // The place is the middle of the upper side: from 1.5 the rectangle reaches 2 metres down to
  // -0.5, which is the second to the fifth row.
  PutMark("GroundRectangle", {0, 1.5f, 1}, {3, 2, 1});
  EXPECT_THAT(Draw(), testing::ElementsAre("........",  //
                                           ".######.",  //
                                           ".#++++#.",  //
                                           ".#++++#.",  //
                                           ".######.",  //
                                           "........",  //
                                           "........",  //
                                           "........"));
}

TEST_F(GroundLooks, ShowASectorHoweverItIsDescribed) {
  constexpr float HalfAngle = std::numbers::pi_v<float> / 3;
  const auto isSector = testing::ElementsAre("........",  //
                                             "........",  //
                                             "..####..",  //
                                             "##++++##",  //
                                             "++++++++",  //
                                             "##++++##",  //
                                             ".##++##.",  //
                                             "...##...");
  const Ref<Material> sector = PutSector("GroundSector");
  // The radius is in units of the object, whose scale makes it 3 metres: from -2 up to 1, so the
  // two top rows stay empty.
  sector->SetFloat("_SectorRadius", 1);
  sector->SetFloat("_SectorHalfAngle", HalfAngle);
  EXPECT_THAT(Draw(), isSector);
  // The first sector would otherwise still be in the picture, and the second check would pass
  // without the second look.
  DestroyNow(Scenes::Find("square"));

  // The same sector told by its half width at 3 metres: 3 * tan 60° is about 5.196. The second
  // number below is that width counted in edges of 0.5, about 10.39.
  const float halfWidth = 3 * std::tan(HalfAngle);
  PutSector("GroundOpeningSector")->SetVector("_SectorParams", {0, halfWidth / 0.5f, 0, halfWidth});
  EXPECT_THAT(Draw(), isSector);
}
}  // namespace
}  // namespace graphics
