#include "graphics/quality/projector_shadow.h"

#include "foundation/text/a10001.h"
#include "platform/picture/painting_test.h"
#include "resource/shaders/shader_runtime.h"

namespace {
using namespace platform;
using testing::Contains, testing::Each, testing::ElementsAre, testing::Not;

// The content's own lie in a bundle.
struct Shaders final : IShaderLoader {
  Ref<Shader> Find(std::string_view name) override {
    ShaderDescription description;
    description.renderQueue = 2500;
    description.look = name == "ShadowProjector" ? "ProjectedShadow" : "Silhouette";
    return Shader::Create(name, description);
  }
};

// A tile that moves when characters do.
struct Walker : Component {
  static constexpr int kLateOrder = -50;
  void OnLateFrame() override { GetTransform().SetPosition(goal); }
  Vector3 goal;
};

// A ground of 4 x 4 metres, seen from above, and a tile that hangs over it. The light comes from ahead, so
// low that the shadow lies a metre nearer than the tile.
struct Shadows : test::PaintingTest {
  static constexpr float Height = 0.8391f;  // the tangent of 40 degrees
  static constexpr Color White = Color::White, Red{1, 0, 0}, Grey{0.5f, 0.5f, 0.5f};

  Shadows() {
    a10001::LoadLocal();
    ShaderRuntime::Instance().loader = std::make_unique<Shaders>();
    eye->GetTransform().SetPosition({0, 10, 0});
    eye->GetTransform().SetEulerAngles({90, 0, 0});
    ground = Lay(Everywhere, White, "Terrain");
    walker = Lay({0, 0, 1, 1}, Red, "Actor").Add<Walker>();
    shadow = SceneObject::Create("shadow")->Add<ProjectorShadow>();
    shadow->SetOrthographicSize(2);
    shadow->SetShadowTexSize(128);
    shadow->target = walker->GetTransform();
  }

  static SceneObject& Lay(Rect place, Color color, std::string_view layer) {
    SceneObject& object = Put(place, 0, color)->GetOwner();
    object.GetTransform().SetEulerAngles({90, 0, 0});
    object.SetLayer(Layers::NumberOf(layer));
    return object;
  }

  // The picture while the tile is at (1, 1).
  static auto TileAndShadow() {
    return ElementsAre(White, White, White, White,  //
                       White, White, White, White,  //
                       White, White, White, Grey,   //
                       White, White, White, Red);
  }

  Ref<SceneObject> ground;
  Ref<Walker> walker;
  Ref<ProjectorShadow> shadow;
};

TEST_F(Shadows, LieWhereTheLightFallsWhileTheirOwnerMoves) {
  walker->goal = {1, Height, 1};
  Step();
  EXPECT_THAT(TakePicture(), TileAndShadow());
  walker->goal = {-2, Height, -1};
  Step();
  EXPECT_THAT(TakePicture(), ElementsAre(Grey, White, White, White,   //
                                         Red, White, White, White,    //
                                         White, White, White, White,  //
                                         White, White, White, White));
}

TEST_F(Shadows, AreWholeWhereTheLightComesFrom) {
  const Ref<SceneObject> player = SceneObject::Create("player");
  player->GetTransform().SetPosition({0, 0, -8});
  shadow->target = player->GetTransform();
  shadow->SetOrthographicSize(10);
  walker->goal = {1, Height, 1};
  Step();
  EXPECT_THAT(TakePicture(), TileAndShadow());
}

TEST_F(Shadows, OfWhatHasSunkIntoTheGroundAreGone) {
  walker->goal = {0, -0.1f, 0};
  Step();
  EXPECT_THAT(TakePicture(), Each(White));
}

TEST_F(Shadows, SpareTheDefaultLayerUnlessTheyAreToldNotTo) {
  ground->SetLayer(Layers::NumberOf("Default"));
  walker->goal = {1, Height, 1};
  Step();
  EXPECT_THAT(TakePicture(), Not(Contains(Grey)));
  shadow->IgnoreDefaultLayer(false);
  EXPECT_THAT(TakePicture(), Contains(Grey));
  shadow->IgnoreDefaultLayer(true);
  EXPECT_THAT(TakePicture(), Not(Contains(Grey)));
}

TEST_F(Shadows, CostNothingWhileNobodyWantsPictures) {
  Pictures::Instance().areWanted = false;
  Step();
  EXPECT_EQ(Pictures::Instance().GetWork(), PictureWork());
}
}  // namespace
