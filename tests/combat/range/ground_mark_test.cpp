/*
 * Checks the marks that warn on the ground of a coming blow, and the preview of a skill's reach. A
 * test asks for a warning, waits in AwaitMarks until outline and fill are there, steps the clock
 * and reads what the scene then holds. The painted ground is also compared, cell by cell, with
 * where EntityFilter finds somebody. The cases of a test share one scene, so the marks of a case
 * must have run out before the next one begins.
 */
#include <algorithm>
#include <cmath>

#include "combat/range/early_warning.h"
#include "combat/range/preview_attack_range.h"
#include "combat/target/targets_test.h"
#include "graphics/effects/ground_marks.h"
#include "platform/core/clock.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using enum TargetRangeType;
using Numbers = std::vector<int32_t>;
using test::IsNear;
using testing::Each, testing::HasSubstr, testing::IsEmpty, testing::Not;
using Mark = Ref<graphics::ScaledMark>;

class GroundMarks : public TargetsTest {
 protected:
  // The outline, and then the fill.
  static std::vector<Mark> Shown() { return Scenes::FindAll<graphics::ScaledMark>(); }
  // The marks come some frames after the warning, so this steps on, at most 100 times, until both
  // are there. The ASSERT leaves only this helper, not the test that called it.
  static void AwaitMarks() {
    for (int frame = 0; frame < 100 && Shown().size() < 2; ++frame) {
      Settle();
      Step(0.01);
    }
    ASSERT_EQ(Shown().size(), 2);
  }
  // Sizes and shifts are in hundredths of a metre: {300} is a circle with a radius of 3 m.
  void Warn(TargetRangeType shape, const Numbers& sizes, const Numbers& originAdjust = {},
            float seconds = 1) const {
    EarlyWarning::DrawEarlyWarningByRangeType(*wolf, source, shape, sizes, originAdjust, seconds);
  }

  static Vector3 ScaleOf(const Mark& mark) { return mark->GetTransform().GetLocalScale(); }
  static const Material& MaterialOf(const Mark& mark) {
    return *mark->GetOwner().Get<MeshRenderer>()->GetSharedMaterial();
  }
  static float AlphaOf(const Mark& mark) { return MaterialOf(mark).GetColor("_BaseColor").a; }
  // The mark's red and green, the opacity of its inside, and the thickness of its edge.
  static Vector4 LookOf(const Mark& mark) {
    const Material& material = MaterialOf(mark);
    const Color color = material.GetColor("_BaseColor");
    return {color.r, color.g, material.GetFloat("_InternalAlpha"), material.GetFloat("_Thickness")};
  }

  Ref<EntityCreature> wolf = Meet("Monster", 3);
  Matrix source;
};

// ---- Where they lie ----

// Draws the marks as seen from above: a letter for each quarter of a square metre, north at the top.
class MarksFromAbove : public GroundMarks {
 protected:
  // 20 cells of half a metre show 10 m. The orthographicSize is half the height of the view, hence
  // Side / 4 = 5.
  static constexpr int Side = 20;

  MarksFromAbove() {
    Pictures::Instance().areWanted = true;
    eye->isOrthographic = true;
    eye->orthographicSize = Side / 4.0f;
    eye->aspect = 1;
    eye->clear = CameraClear::Color;
    eye->GetTransform().SetPosition({0, 10, 0});
    eye->GetTransform().SetEulerAngles({90, 0, 0});
  }

  template <class IsIn> static std::string Draw(const IsIn& isIn) {
    std::string rows;
    for (int y = Side; y-- > 0; rows += '\n')
      for (int x = 0; x < Side; ++x) rows += isIn(x, y) ? '#' : '.';
    return rows;
  }
  std::string DrawRed() const {
    const Pixels pixels = Paint({Pass::Of(*eye)}, Side, Side);
    return Draw([&](int x, int y) { return pixels.At(x, y).r > 0; });
  }
  // Moves the wolf to the middle of each cell and asks whether he is struck there. With a hit
  // radius of 0 only that point counts, as it does for a pixel.
  std::string DrawStruck(TargetRangeType shape, Numbers sizes, const Numbers& originAdjust) const {
    sizes.resize(3, 100);  // high enough
    wolf->hitRadius = 0;
    return Draw([&](int x, int y) {
      // Pixel 0 gives (0.5 - 10) / 2 = -4.75 m, and pixel 19 gives 4.75 m.
      const auto metres = [](int pixel) { return (static_cast<float>(pixel) + 0.5f - Side / 2.0f) / 2; };
      wolf->position = {metres(x), 0, metres(y)};
      wolf->GetTransform()->SetPosition(wolf->position);
      std::vector<uint32_t> struck;
      EntityFilter::GetEntitiesByRangeType(struck, source, shape, sizes, originAdjust,
                                           EntityFilterType::SKILL_ACTION_FILTER);
      return std::ranges::find(struck, wolf->id) != struck.end();
    });
  }

  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
};

TEST_F(MarksFromAbove, CoverTheGroundThatWillBeStruck) {
  source = Matrix::Compose({-0.7f, 0, -1.3f}, Quaternion::FromEuler({0, 25, 0}), Vector3::One);
  const struct {
    const char* name;
    TargetRangeType shape;
    Numbers sizes, originAdjust;
  } cases[] = {
      {"a circle", SphereRange, {310}, {100, 50, 0, 30}},
      {"a sector", SectorRange, {520, 70}, {}},
      {"a wide sector, turned to the left", SectorRange, {350, 250}, {50, -30, 0, -70}},
      {"a rectangle", ForwardRectangleRange, {480, 230}, {}},
      {"a rectangle, turned to the back", ForwardRectangleRange, {320, 130}, {0, 100, 0, 160}},
  };
  Clock::SetTimeScale(2);  // so that one sees the whole fill
  for (const auto& [name, shape, sizes, originAdjust] : cases) {
    SCOPED_TRACE(name);
    Warn(shape, sizes, originAdjust);
    AwaitMarks();
    EXPECT_THAT(DrawRed(), Not(HasSubstr("#"))) << "they have not begun to grow";
    // After 0.8 s of real time the warning of 1 s is still there, while twice as much scaled time
    // has let the fill grow to its end.
    Step(0.1, 8);
    const std::string struck = DrawStruck(shape, sizes, originAdjust);
    const std::vector<Mark> marks = Shown();
    // Hides one mark at a time, so that each must cover the struck cells by itself.
    for (const Mark& hidden : marks) {
      hidden->GetOwner().SetActive(false);
      EXPECT_EQ(DrawRed(), struck);
      hidden->GetOwner().SetActive(true);
    }
    Step(0.1, 3);
    EXPECT_THAT(Shown(), IsEmpty());
  }
}

// ---- What one sees of them ----

TEST_F(GroundMarks, GrowOverTheirOutline) {
  // Turned by 90 degrees, forward is +x and right is -z. So {100, 50, 70} moves the circle from
  // (5, 1, 0) to (6, 1.1, -0.5): 1 m forward and 0.5 m to the right. The third number has no
  // effect on the height, which is 0.1 m above the source.
  source = Matrix::Compose({5, 1, 0}, Quaternion::FromEuler({0, 90, 0}), Vector3::One);
  // The circle's scale is its diameter, the sector's z its radius, and the rectangle's x and y are
  // width and length. The rectangle's fill has its full length from the start and grows in width
  // only.
  const struct {
    TargetRangeType shape;
    Numbers sizes, originAdjust;
    Vector3 place, outline, halfFill;
  } cases[] = {
      {SphereRange, {300}, {100, 50, 70}, {6, 1.1f, -0.5f}, {6, 6, 6}, {3, 3, 3}},
      {SectorRange, {500, 90}, {}, {5, 1.1f, 0}, {1, 1, 5}, {2.5f, 1, 2.5f}},
      {ForwardRectangleRange, {800, 300}, {}, {5, 1.1f, 0}, {3, 8, 1}, {1.5f, 8, 1}},
  };
  for (const auto& [shape, sizes, originAdjust, place, outlineScale, halfFillScale] : cases) {
    SCOPED_TRACE(static_cast<int>(shape));
    Warn(shape, sizes, originAdjust);
    AwaitMarks();
    // Growth starts from zero in the first of these frames, so four of the five count: 4 * 0.125 =
    // 0.5 of the one second.
    Step(0.125, 5);
    const Mark outline = Shown().at(0), fill = Shown().at(1);
    for (const Mark& mark : {outline, fill}) EXPECT_THAT(mark->GetTransform().GetPosition(), IsNear(place));
    EXPECT_EQ(ScaleOf(outline), outlineScale);
    EXPECT_THAT(ScaleOf(fill), IsNear(halfFillScale));
    EXPECT_THAT(LookOf(outline), IsNear(Vector4{1, 41 / 255.0f, 0.4f, 0.03f}));
    EXPECT_THAT(LookOf(fill), IsNear(Vector4{211 / 255.0f, 11 / 255.0f, 0.7f, 0.03f}));
    // Runs the warning out, or AwaitMarks would take the old marks for those of the next case.
    Step(0.5);
  }
}

TEST_F(GroundMarks, NeedAllSizesOfAShapeThatHasThem) {
  Warn(SphereRange, {});
  Warn(SectorRange, {500});
  Warn(ForwardRectangleRange, {500});
  // Both sizes are given here, but a cylinder gets no marks at all.
  Warn(CylinderRange, {500, 100});
  Finish();
  EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(GroundMarks, AreOnlyMissingWithoutTheirTemplate) {
  Start({}, {});
  Warn(SphereRange, {300});
  Step(0.1, 5);
  EXPECT_THAT(Shown(), IsEmpty());
  EXPECT_THAT(TakeProblems(), Each(HasSubstr("EarlyWarningCircle")));
}

// ---- When they go ----

TEST_F(GroundMarks, GoWhenTheBlowFallsByRealTime) {
  // The float just below 0.75. Three steps of 0.25 s add up to a hair more, and the marks must
  // still be seen then. Scaled time has only come to 0.375 s, so it cannot be what ends them in
  // the next frame.
  const float asItIsWorkedOut = std::nextafter(0.75f, 0.0f);
  Clock::SetTimeScale(0.5);
  Warn(SphereRange, {300}, {}, asItIsWorkedOut);
  AwaitMarks();
  Step(0.25, 3);
  EXPECT_EQ(Shown().size(), 2u);
  Step(0.01);
  EXPECT_THAT(Shown(), IsEmpty());
}

// Where the client judges, the blow still falls.
TEST_F(GroundMarks, GoWithTheirOwnersDeathIfThatBreaksTheCast) {
  for (const auto& [serverJudges, left] : {std::pair(true, 0u), {false, 2u}}) {
    EntityPlayer::Shared().battleServerMode = serverJudges;
    wolf = Meet("Monster", 3);
    Warn(SphereRange, {300});
    AwaitMarks();
    wolf->SetCurHp(0);
    // No frame has run since the death, so the marks must go within SetCurHp itself.
    EXPECT_EQ(Shown().size(), left);
    Step(0.5, 3);
    EXPECT_THAT(Shown(), IsEmpty());
  }
}

TEST_F(GroundMarks, NeverComeForSomebodyWhoHasGone) {
  Warn(SphereRange, {300});
  wolf->SetCurHp(0);
  // Lets the loading end, so that an empty scene means that the marks were refused and are not
  // just late.
  Finish();
  EXPECT_THAT(Shown(), IsEmpty());

  wolf = Meet("Monster", 3);
  Warn(SphereRange, {300});
  Leave(wolf);
  Finish();
  EXPECT_THAT(Shown(), IsEmpty());
}

// The pool gives the next creature the same object.
TEST_F(GroundMarks, LeaveTheNextLifeOfTheirOwnerAlone) {
  constexpr uint32_t Pool = 7;
  wolf = Arrive("Monster", {{"cur_hp", int64_t{50}}}, Pool);
  Warn(SphereRange, {300});
  AwaitMarks();
  // This warning is still loading when its owner leaves, while the marks of the first are already
  // seen. Those may run out their time, but no listener may stay on the object for the death of
  // its next user.
  Warn(SphereRange, {300});
  Leave(wolf);
  ASSERT_EQ(Arrive("Monster", {{"cur_hp", int64_t{50}}}, Pool), wolf);
  Step(0.1, 4);
  EXPECT_EQ(Shown().size(), 2u) << "those of the second warning come for nobody";
  EXPECT_EQ(wolf->OnDeathEvent.Count(), 0u);
  Step(0.5, 3);
  EXPECT_THAT(Shown(), IsEmpty());
}

// ---- The preview ----

TEST_F(GroundMarks, ShowHowFarASkillReaches) {
  // 1/32 is exact in binary, so 16 frames make exactly 0.5 s, when the fade over the last half
  // second begins.
  constexpr double Frame = 1 / 32.0;
  source = Matrix::Compose({10, 0, 0}, Quaternion::FromEuler({0, 90, 0}), Vector3::One);
  PreviewAttackRange::DrawEarlyWarningByRangeType(source, {600}, {200, -100}, 1, {0, 1, 0, 0.5f}, 0.5f);
  AwaitMarks();
  const Mark outline = Shown().at(0), fill = Shown().at(1);
  Step(Frame, 16);
  for (const Mark& mark : {outline, fill}) {
    EXPECT_THAT(mark->GetTransform().GetPosition(), IsNear({12, 0, 1}));
    EXPECT_THAT(LookOf(mark), IsNear(Vector4{0, 1, 0.25f, 0.02f}));
    EXPECT_EQ(AlphaOf(mark), 0.5f);
  }
  EXPECT_EQ(ScaleOf(outline), Vector3::One * 12);
  // The fill grows in the time before the fade, from zero in its first frame: 12 * 15 / 16 =
  // 11.25.
  EXPECT_THAT(ScaleOf(fill), IsNear(Vector3::One * 11.25f));
  float last = 0.5f;
  for (int frame = 0; frame < 15; ++frame) {
    Step(Frame);
    EXPECT_LT(AlphaOf(outline), last);
    EXPECT_EQ(AlphaOf(fill), AlphaOf(outline));
    last = AlphaOf(outline);
  }
  EXPECT_NEAR(last, 0, 0.05f);
  Step(Frame, 2);
  EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(GroundMarks, FadeFromTheirBeginningIfThereIsNoOtherTime) {
  // Without sizes nothing is drawn, so AwaitMarks finds just the two marks of the second call. Its
  // fade of 1 s is longer than its whole 0.5 s, which leaves the fill no time to grow.
  PreviewAttackRange::DrawEarlyWarningByRangeType(source, {}, {}, 1, Color::White, 0);
  PreviewAttackRange::DrawEarlyWarningByRangeType(source, {600}, {}, 0.5f, Color::White, 1);
  AwaitMarks();
  Step(0.1, 3);
  EXPECT_LT(AlphaOf(Shown().at(0)), 1);
  EXPECT_EQ(ScaleOf(Shown().at(1)), Vector3::One);
  Step(0.1, 3);
  EXPECT_THAT(Shown(), IsEmpty());
}
}  // namespace
}  // namespace combat
