/*
 * Runs growing ground marks on a scene object and reads back two results after stepped frames: the
 * local scale of its transform and the values in the material that its renderer now holds. The
 * fixture gives the renderer a shared material first, so a mark that wrote into it could be told
 * from one that works on its own. Marks are configured before the next Step, because that frame
 * already shows their curve at time zero.
 */
#include "graphics/effects/ground_marks.h"

#include "graphics/effects/material_test.h"
#include "platform/core/clock.h"
#include "support/near.h"

namespace graphics {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class GroundMarks : public test::MaterialTest {
 protected:
  GroundMarks() { renderer->SetSharedMaterial(shared); }

  Vector3 GetScale() const { return thing->GetTransform().GetLocalScale(); }
  Ref<Material> OwnMaterial() const { return renderer->GetSharedMaterial(); }

  // In the next frames, a quarter of a second apart.
  std::vector<Vector3> WatchScale(size_t frames) const {
    std::vector<Vector3> scales;
    for (size_t frame = 0; frame < frames; ++frame) {
      Step(0.25);
      scales.push_back(GetScale());
    }
    return scales;
  }

  const Ref<Material> shared = MakeMaterial({});
};

// Returns the base type, so that each kind of mark fits the same function pointer in the table of
// cases.
template <class Mark> GrowingMark& Add(SceneObject& object) { return *object.Add<Mark>(); }

// As warnings use them: what they say comes right after the mark has been made.
TEST_F(GroundMarks, GrowByTheirCurve) {
  // With a duration of 0.5 and frames 0.25 apart, the curve is read at 0, 0.5, 1, 1.5 and so on of
  // its length. Unless it holds its end it runs back, so a circle with a maximum of 2 goes 0, 1,
  // 2, 1, 0, 1. A rectangle changes x alone, while a sector sets x and z and makes y 1.
  const struct {
    const char* what;
    GrowingMark& (*add)(SceneObject& object);
    void (*configure)(GrowingMark& mark);
    std::vector<Vector3> scales;
  } Cases[] = {
      {"a circle",
       Add<CircleGradientViaScale>,
       [](GrowingMark& mark) { dynamic_cast<CircleGradientViaScale&>(mark).maxScale = 2; },
       {{0, 0, 0}, {1, 1, 1}, {2, 2, 2}, {1, 1, 1}, {0, 0, 0}, {1, 1, 1}}},
      {"a rectangle",
       Add<EdgeGradientViaScaleX>,
       [](GrowingMark& mark) { dynamic_cast<EdgeGradientViaScaleX&>(mark).minScaleX = 0.5f; },
       {{0.5f, 4, 5}, {0.75f, 4, 5}, {1, 4, 5}}},
      {"a sector",
       Add<SpotGradientViaRadius>,
       [](GrowingMark& mark) { dynamic_cast<SpotGradientViaRadius&>(mark).maxRadius = 6; },
       {{0, 1, 0}, {3, 1, 3}, {6, 1, 6}}},
      {"once",
       Add<CircleGradientViaScale>,
       [](GrowingMark& mark) { mark.animCurv.after = CurveWrap::Hold; },
       {{0, 0, 0}, {0.5f, 0.5f, 0.5f}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}}},
      {"an outline",
       Add<CircleGradientViaScale>,
       [](GrowingMark& mark) { mark.hasAnimation = false; },
       {{3, 4, 5}, {3, 4, 5}}},
      {"without a duration",
       Add<SpotGradientViaRadius>,
       [](GrowingMark& mark) { mark.duration = 0; },
       {{3, 4, 5}, {3, 4, 5}}},
      {"without a curve",
       Add<EdgeGradientViaScaleX>,
       [](GrowingMark& mark) { mark.animCurv.keys.clear(); },
       {{3, 4, 5}, {3, 4, 5}}},
  };
  for (const auto& [what, add, configure, scales] : Cases) {
    SCOPED_TRACE(what);
    thing->GetTransform().SetLocalScale({3, 4, 5});
    GrowingMark& mark = add(*thing);
    mark.duration = 0.5f;
    configure(mark);
    EXPECT_EQ(WatchScale(scales.size()), scales);
    // Without its animation the mark must give back the scale that the object had before, which is
    // why that scale is set ahead of add.
    mark.hasAnimation = false;
    Step();
    EXPECT_EQ(GetScale(), (Vector3{3, 4, 5}));
    DestroyNow(Ref(mark));
  }
}

TEST_F(GroundMarks, ColourTheirOwnMaterialWhileTheGameGoesOn) {
  const Ref<SpotGradientViaRadius> mark = thing->Add<SpotGradientViaRadius>();
  mark->thickness = 0.25f;
  mark->maxAngle = 180;
  mark->baseColor = {0, 1, 0, 0.5f};
  Step();
  EXPECT_EQ(OwnMaterial()->GetColor("_BaseColor"), (Color{0, 1, 0, 0.5f}));
  // The shader gets half the angle in radians: 180 degrees become 90, or 1.5707964.
  for (const auto& [name, number] : {std::pair{"_InternalAlpha", 0.5f},
                                     {"_Thickness", 0.25f},
                                     {"_SectorRadius", 1.0f},
                                     {"_SectorHalfAngle", 1.5707964f}})
    EXPECT_FLOAT_EQ(OwnMaterial()->GetFloat(name), number) << name;
  EXPECT_THAT(shared->ListStored(), IsEmpty());

  // In a frame that takes no game time, neither the new alpha nor a new scale may arrive.
  Clock::SetTimeScale(0);
  const Vector3 scale = GetScale();
  mark->internalAlpha = 1;
  Step();
  EXPECT_EQ(OwnMaterial()->GetFloat("_InternalAlpha"), 0.5f);
  EXPECT_EQ(GetScale(), scale);
}

// The edge of the sector is a fortieth of a metre wide.
TEST_F(GroundMarks, TellHowFarASectorHasOpened) {
  const Ref<SpotGradientViaParams> mark = thing->Add<SpotGradientViaParams>();
  mark->maxAngle = 90;
  thing->GetTransform().SetLocalScale({1, 1, 2});
  const auto next = [&] {
    Step(1);
    return OwnMaterial()->GetVector("_SectorParams");
  };
  EXPECT_THAT(next(), test::IsNear(Vector4{0, 1, 0, 0.0001f}));
  // The sector is 2 long, so its edge of 0.025 takes up 0.0125 of it: the edge begins at 1 -
  // 0.0125 = 0.9875, and its steepness is 1 / 0.0125 = 80.
  EXPECT_THAT(next(), test::IsNear(Vector4{0.9875f, 80, 0, 2}, 0.01f));
  EXPECT_EQ(GetScale(), (Vector3{1, 1, 2}));
}
}  // namespace
}  // namespace graphics
