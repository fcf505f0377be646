/*
 * Checks how clips pose the bones of small figures. A test describes clips, gives them to an
 * Animator or a LegacyAnimation and calls Step, which moves time on and writes the pose; Tell then
 * reads the pitch and height of a bone. Clip values add to the bone's own placement, so the arm,
 * which hangs at 10 degrees, shows 40 under a turn of 30. A call of Play or CrossFade shows its
 * effect after the following Step. The last test looks at the vertices that a skinned mesh yields
 * for a picture.
 */
#include "platform/animation/animator_test.h"
#include "platform/animation/legacy_animation.h"
#include "platform/picture/painting_test.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {
using test::IsNear;

struct Bones : test::AnimatorTest {
  // A figure whose arm hangs at (1, 0, 0), pitched by 10 degrees.
  static Ref<SceneObject> MakeFigure() {
    const Ref<SceneObject> figure = SceneObject::Create("figure");
    const Ref<SceneObject> arm = SceneObject::Create("arm", figure);
    arm->GetTransform().SetLocalPlacement({{1, 0, 0}, Quaternion::FromEuler({10, 0, 0})});
    SceneObject::Create("leg", figure);
    return figure;
  }
  // Turns and moves that stay the same.
  static AnimationClipDescription Hold(std::string name, const Map& pitches, const Map& heights = {}) {
    AnimationClipDescription clip{.name = std::move(name), .loops = true};
    // A list with a single key keeps its value over the whole clip, so the expected pose does not
    // depend on how much time has passed.
    for (const auto& [bone, pitch] : pitches) clip.turn.Set(bone, List{pitch});
    for (const auto& [bone, height] : heights) clip.move.Set(bone, List{List{0, height, 0}});
    return clip;
  }
  // The child must exist, as its transform is taken at once.
  static Transform& Find(const Ref<SceneObject>& object, std::string_view path) {
    return object->FindChild(path)->GetTransform();
  }
  // The pitch and height of a bone.
  static Vector2 Tell(const Ref<SceneObject>& object, std::string_view bone) {
    const Transform& transform = Find(object, bone);
    return {ToEuler(transform.GetLocalRotation()).x, transform.GetLocalPosition().y};
  }
};

TEST_F(Bones, GetTheirWholePoseAnewInEachFrame) {
  const Ref<SceneObject> figure = MakeFigure();
  const Ref<Animator> animator = Animate(
      figure, AnimatorController::FromDescription(Describe(
                  {Hold("lift", {{"arm", 30}}, {{"arm", 2}}), Hold("kick", {{"leg", 20}, {"arm", 0}})})));
  for (int frame = 0; frame < 3; ++frame) {
    Step();
    // The turn is 10 of its own and 30 from the clip. What is added below must be gone in the next
    // frame; if it piled up, the second round would show 55 and 3.
    EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({40, 2}, 1e-3f));
    // Others add to it late in the frame.
    Find(figure, "arm").Rotate({15, 0, 0});
    Find(figure, "arm").Move({0, 1, 0});
  }
  animator->Play("kick");
  Step();
  Find(figure, "leg").SetLocalPosition({0, 3, 0});
  Step();
  // With lift over, the arm falls back from height 2 to its own 0, and the turn of 0 in kick
  // leaves its own 10.
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({10, 0}, 1e-3f));
  EXPECT_THAT(Tell(figure, "leg"), IsNear<Vector2>({20, 3}, 1e-3f));  // no clip moves it

  // A copy begins from the bones' own places, whatever it plays.
  animator->Play("lift");
  Step();
  // The original stands at (40, 2) now. Were that taken for the copy's own place, lift would bring
  // the copy to (70, 4).
  const Ref<SceneObject> copy = SceneObject::Copy(*figure);
  EXPECT_THAT(Tell(copy, "arm"), IsNear<Vector2>({10, 0}, 1e-3f));
  copy->Get<Animator>()->Play("lift");
  Step();
  EXPECT_THAT(Tell(copy, "arm"), IsNear<Vector2>({40, 2}, 1e-3f));

  Destroy(Find(figure, "arm").GetOwner());
  Step();
  EXPECT_THAT(Tell(figure, "leg"), IsNear<Vector2>({0, 3}, 1e-3f));
  // The new arm has the old name but no turn of its own, so lift gives 0 + 30 and no longer 10 +
  // 30. Play comes after it, so that the state starts with the new bone in place.
  SceneObject::Create("arm", figure);
  animator->Play("lift");
  Step();
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({30, 2}, 1e-3f));
}

TEST_F(Bones, EaseFromKeyToKey) {
  // The ease is w = 3u² - 2u³, the weight of a normalised blend of quaternions. From 0 to 40 at
  // the first eighth, u = 0.125 gives w = 0.043; blending angles would give 1.72, the quaternions
  // give 1.69. A looping clip has one more span, from its last key back to its first, so two keys
  // take half the clip each way. A clip that does not loop stays at its last key, hence the
  // repeated value at the end of its row.
  const struct {
    bool loops;
    // Keys of -100 and 100 lie 160 degrees apart one way and 200 the other. The start reads as
    // 280, with the other two angles turned by 180. On the short way that reading grows, to 285.02
    // after one eighth; on the long way it would fall.
    List keys;
    std::vector<float> pitches;  // at each eighth of the clip
  } cases[] = {
      {false, {0, 40}, {0, 1.69f, 6.18f, 12.59f, 20, 27.41f, 33.82f, 38.31f, 40, 40}},
      {true, {0, 40}, {0, 6.18f, 20, 33.82f, 40, 33.82f, 20, 6.18f, 0, 6.18f}},
      {false, {0, 40, 0}, {0, 6.18f, 20, 33.82f, 40, 33.82f, 20, 6.18f, 0, 0}},
      {false, {-100, 100}, {280, 285.02f}},  // the short way
  };
  for (const auto& [loops, keys, pitches] : cases) {
    AnimationClipDescription clip{.name = "nod", .length = 0.8f, .loops = loops, .turn = {{"leg", keys}}};
    // Others that this figure lacks.
    for (char name = 'a'; name <= 'z'; ++name) clip.turn.Set(std::string(1, name), keys);
    const Ref<SceneObject> figure = MakeFigure();
    // At speed 0 the first frame shows time 0. The speed of 1 set in the loop then moves the later
    // frames on by 0.1 of the 0.8 seconds.
    Animate(figure, AnimatorController::FromDescription(Describe({clip})))->speed = 0;
    for (const float pitch : pitches) {
      Step();
      EXPECT_NEAR(Tell(figure, "leg").x, pitch, 1e-2f);
      figure->Get<Animator>()->speed = 1;
    }
  }
}

TEST_F(Bones, FollowTheHighestLayerThatKnowsThem) {
  const Ref<SceneObject> figure = MakeFigure();
  // Layer 0 has walk alone, and layer 1 chooses among the other three. As rest knows no bone, walk
  // shows through it.
  const AnimatorControllerDescription description =
      Describe({Hold("walk", {{"arm", 30}, {"leg", 20}}, {{"leg", 3}}),
                {.name = "rest"},
                Hold("wave", {{"arm", 70}}, {{"arm", 1}}),
                Hold("limp", {{"leg", 50}})},
               {{{"walk"}, {}}, {{"rest", "wave", "limp"}, {}}});
  const Ref<Animator> animator = Animate(figure, AnimatorController::FromDescription(description));
  // Turns and moves are looked up separately: limp turns the leg to 50 but has no height for it,
  // so the 3 of walk remains. The arm's own 10 is included, so 70 from wave reads as 80.
  const std::tuple<const char*, Vector2, Vector2> cases[] = {
      {"rest", {40, 0}, {20, 3}}, {"wave", {80, 1}, {20, 3}}, {"limp", {40, 0}, {50, 3}}};
  for (const auto& [state, arm, leg] : cases) {
    SCOPED_TRACE(state);
    animator->Play(state, 1);
    Step();
    EXPECT_THAT(Tell(figure, "arm"), IsNear(arm, 1e-3f));
    EXPECT_THAT(Tell(figure, "leg"), IsNear(leg, 1e-3f));
  }
  // Half-way from the one that knows the leg to the one that knows the arm.
  animator->CrossFade("wave", 0.2f, 1);
  Step();
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({60, 0.5f}, 1e-3f));
  EXPECT_THAT(Tell(figure, "leg"), IsNear<Vector2>({35, 3}, 1e-3f));
}

TEST_F(Bones, OfWhatHasItsOwnAnimatorAreLeftAlone) {
  const Ref<SceneObject> horse = MakeFigure();
  const Ref<SceneObject> rider = SceneObject::Create("rider", Find(horse, "arm").GetOwner());
  // An animator without a controller is enough to claim the rider and the hand below it, although
  // the horse's clip names both.
  rider->Add<Animator>();
  const Ref<SceneObject> hand = SceneObject::Create("hand", rider);
  Animate(horse, AnimatorController::FromDescription(
                     Describe({Hold("lift", {{"arm", 30}, {"rider", 30}, {"hand", 30}, {"leg", 30}})})));
  Step();
  EXPECT_THAT(Tell(horse, "arm"), IsNear<Vector2>({40, 0}, 1e-3f));
  EXPECT_THAT(Tell(horse, "leg"), IsNear<Vector2>({30, 0}, 1e-3f));
  for (const Ref<SceneObject>& own : {rider, hand})
    EXPECT_THAT(own->GetTransform().GetLocalRotation(), IsNear(Quaternion()));
}

TEST_F(Bones, AreThoseOfItsRenderersWhereverTheyHangBelowTheirAnimator) {
  const Ref<SceneObject> figure = SceneObject::Create("figure");
  // A renderer with the name of a bone, and a bone that no clip turns.
  const auto cloth = SceneObject::Create("arm", figure)->Add<SkinnedMeshRenderer>();
  const Ref<SceneObject> body = MakeFigure();
  body->SetParent(figure, Keep::Local);
  Transform &arm = Find(body, "arm"), &leg = Find(body, "leg");
  const Ref<SceneObject> stranger = MakeFigure();
  stranger->Add<Animator>();
  stranger->SetParent(figure, Keep::Local);
  // The stranger's arm comes first in this list but lies under an animator of its own, so the name
  // "arm" in the clip goes to the arm of the body. The cloth's own object has that name too, but
  // loses to a listed bone.
  cloth->bones = {Find(stranger, "arm"), arm};
  figure->Add<SkinnedMeshRenderer>()->bones = {leg};
  const Ref<Animator> animator = Animate(
      figure, AnimatorController::FromDescription(Describe({Hold("lift", {{"arm", 30}}), {.name = "rest"}})));
  for (int frame = 0; frame < 2; ++frame) {
    Step();
    EXPECT_THAT(Tell(body, "arm"), IsNear<Vector2>({40, 0}, 1e-3f));
    EXPECT_THAT(Tell(body, "leg"), IsNear<Vector2>({0, 0}, 1e-3f));
    EXPECT_THAT(Tell(stranger, "arm"), IsNear<Vector2>({10, 0}, 1e-3f));
    // As a listed bone the leg is put back although no clip turns it, so these 15 degrees read 0
    // in the next round. Those of the last round stay for the check at the end.
    leg.Rotate({15, 0, 0});
  }
  EXPECT_THAT(cloth->GetTransform().GetLocalRotation(), IsNear(Quaternion()));

  const Ref<SceneObject> copy = SceneObject::Copy(*figure)->FindChild("figure");
  EXPECT_THAT(Tell(copy, "arm"), IsNear<Vector2>({10, 0}, 1e-3f));

  // A bone that is taken away is free from the next state on.
  leg.GetOwner().SetParent(nullptr, Keep::Local);
  animator->Play("rest");
  Step();
  EXPECT_THAT(ToEuler(leg.GetLocalRotation()).x, testing::FloatNear(15, 1e-3f));
}

TEST_F(Bones, FollowALegacyAnimationFromWhenItIsEnabled) {
  const Ref<SceneObject> figure = MakeFigure();
  const Ref<LegacyAnimation> animation = figure->Add<LegacyAnimation>();
  Step();
  EXPECT_FALSE(animation->IsPlaying());
  figure->SetActive(false);
  animation->defaultClip =
      AnimationClip::FromDescription({.name = "nod", .length = 0.35f, .turn = {{"arm", List{0, 60}}}});
  // Play on an inactive object does not let the clip run: five frames later the arm is still at
  // its own 10.
  animation->Play();
  Step(FrameSeconds, 5);
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({10, 0}, 1e-3f));

  figure->SetActive(true);
  // Time starts with the activation. 0.175 is half of 0.35 seconds, where the ease gives half of
  // 60, so the arm is at 10 + 30.
  Step(0.175);
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({40, 0}, 1e-2f));
  EXPECT_TRUE(animation->IsPlaying());
  Step(FrameSeconds, 3);
  EXPECT_FALSE(animation->IsPlaying());
  // A clip that has ended holds its last key, 10 + 60.
  EXPECT_THAT(Tell(figure, "arm"), IsNear<Vector2>({70, 0}, 1e-3f));

  // The copy is made while the arm is at 70, yet it plays by itself, without a call of Play, and
  // from the arm's own 10. Starting from 70 it would show 100.
  const Ref<SceneObject> copy = SceneObject::Copy(*figure);
  animation->Play();
  Step(0.175);
  for (const Ref<SceneObject>& object : {figure, copy})
    EXPECT_THAT(Tell(object, "arm"), IsNear<Vector2>({40, 0}, 1e-2f));
  DestroyNow(animation->defaultClip);
  Step();
  EXPECT_FALSE(animation->IsPlaying());
}

using Figures = test::PaintingTest;

TEST_F(Figures, AreBentForAPictureHalfWayBetweenTwoClips) {
  const Ref<SceneObject> figure = SceneObject::Create("figure");
  figure->GetTransform().SetPosition({0, 0, 5});
  const Ref<SceneObject> arm = SceneObject::Create("arm", figure);
  arm->GetTransform().SetLocalPosition({0, 1, 0});
  const auto renderer = SceneObject::Create("body", figure)->Add<SkinnedMeshRenderer>();
  const Vertex hand{{1, 0, 0}, {0, 1, 0}, {}};
  renderer->mesh = Mesh::Create("body", {{hand, hand, hand}, {{0, 1, 2}}, {1, 3}});
  renderer->SetSharedMaterial(Material::Create(Shader::Create("plain", {})));
  renderer->bones = {arm->GetTransform()};  // the others belong to a bone that it lacks

  const AnimationClipDescription clips[] = {{.name = "rest"},
                                            {.name = "raise", .turn = {{"arm", List{List{0, 0, 90}}}}}};
  const Ref<Animator> animator = figure->Add<Animator>();
  animator->SetController(AnimatorController::FromDescription({"figure", {clips[0], clips[1]}}));
  // The fade advances although no picture is wanted, but no mesh is bent for it; the bending waits
  // until a pass asks for the vertices.
  Pictures::Instance().areWanted = false;
  Step();
  animator->CrossFade("raise", 0.2f);
  Step();
  EXPECT_EQ(Pictures::Instance().GetWork().bent, 0);

  Pictures::Instance().areWanted = true;
  const Pass pass = Pass::Of(*eye);
  ASSERT_EQ(pass.draws.size(), 1);
  const std::vector<Vertex>& vertices = pass.draws[0].geometry->vertices;
  // Half-way to 90 degrees is 45 about z, where sine and cosine are both √0.5, about 0.71. The
  // hand (1, 0, 0) becomes (0.71, 0.71, 0), to which the arm's height of 1 and the figure's depth
  // of 5 are added. The normal turns the same way but is not moved.
  const float part = std::sqrt(0.5f);
  EXPECT_THAT(pass.draws[0].toWorld.TransformPoint(vertices[0].position), IsNear({part, 1 + part, 5}));
  EXPECT_THAT(vertices[0].normal, IsNear({-part, part, 0}));
  // A vertex without a bone follows the renderer's own object. It is compared without toWorld,
  // since bent vertices already lie in world space.
  EXPECT_THAT(vertices[2].position, IsNear({1, 0, 5}));

  renderer->mesh = Mesh::Create("stone", {{hand, hand, hand}, {{0, 1, 2}}});
  // A mesh without bone data is not bent: its vertices stay as they were made, and toWorld carries
  // them to depth 5.
  const auto [stone, toWorld] = renderer->GetFigure();
  EXPECT_THAT(toWorld.TransformPoint(stone->vertices[0].position), IsNear({1, 0, 5}));
  renderer->mesh = nullptr;
  EXPECT_TRUE(Pass::Of(*eye).draws.empty());
}
}  // namespace
}  // namespace platform
