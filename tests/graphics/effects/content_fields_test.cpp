/*
 * Builds a template from a description that names effect components with their fields, and expects
 * the log to stay empty. The values matter less than their names and kinds: numbers, flags,
 * colours and directions as arrays, and a curve with its keys. As a wrong name shows up as a log
 * line and not as a failure to build, the log is what the test looks at. A field that is renamed
 * in a component has to be renamed in this text too.
 */
#include "foundation/text/a10001.h"
#include "platform/scene/description.h"
#include "support/world_test.h"

namespace graphics {
namespace {
using EffectsInContent = test::WorldTest;

// Whatever is not known there would be left out, with an error line.
TEST_F(EffectsInContent, KnowAllTheirFields) {
  a10001::LoadLocal();
  // The template itself is not examined, so it goes at once and does not outlive the test.
  DestroyNow(platform::MakeTemplate(R"({"components": [
    {"type": "MeshRenderer"}, {"type": "ParticleRenderer"},
    {"type": "TweenMaterialAttr", "fields": {
      "IsLoop": true, "StartDelay": 1, "Duration": 2, "FadeInBegin": 0.1, "FadeInEnd": 0.2, "FadeOutBegin": 0.3,
      "FadeOutEnd": 0.4, "FadeInBeginValue": 1, "FadeInEndValue": 2, "FadeOutBeginValue": 3, "FadeOutEndValue": 4,
      "TargetProp": "_Glow", "m_renderer": ""}},
    {"type": "TweenMaterialColor", "fields": {"FadeInBeginValue": [1, 0, 0, 1], "Duration": 2}},
    {"type": "TweenParticleAttr", "fields": {"FadeInBeginValue": 1, "particleSysRenderer": ""}},
    {"type": "TwinkleRim", "fields": {"_MinStreng": 1, "_MaxStreng": 3, "_Frequency": 2, "_Angle": 1}},
    {"type": "UVAnim", "fields": {"Direction": [1, 0], "speed": 2, "dir": [0.5, 0]}},
    {"type": "CircleGradientViaScale", "fields": {
      "hasAnimation": true, "animCurv": {"keys": [[0, 1, 0, 0]], "after": "Loop"}, "duration": 2,
      "maxScale": 2, "minScale": 1, "thickness": 1, "baseColor": [1, 1, 1, 1], "internalAlpha": 1}},
    {"type": "EdgeGradientViaScaleX", "fields": {"maxScaleX": 2, "minScaleX": 1, "width": 1}},
    {"type": "SpotGradientViaRadius", "fields": {"maxAngle": 60, "minAngle": 1, "maxRadius": 2, "minRadius": 1}},
    {"type": "SpotGradientViaParams", "fields": {"MaxEdgeWidth": 9, "maxAngle": 60, "minAngle": 1, "endWidth": 1}}
  ]})",
                                    "effects"));
  EXPECT_THAT(TakeLog(), testing::IsEmpty());
}
}  // namespace
}  // namespace graphics
