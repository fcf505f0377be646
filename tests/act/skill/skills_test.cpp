/*
 * Sets up what the skill tests share: skill 7 to be filled by each test, effect 1 with its
 * template, and the camera.
 */
#include "act/skill/skills_test.h"

namespace act {
using namespace platform;

SkillsTest::SkillsTest() : skill(Driver().SystemData.SkillList.LoadOrCreate(7)) {
  eye->GetTransform().SetPosition({0, 0, -100});
  eye->isMain = true;
  loader.templates["spark"] = SceneObject::CreateTemplate("spark");
  Driver().SystemData.VisualFXList.LoadOrCreate(1)->Perfabs_H_Name = "spark";
  Step(Tick);
}

// Runs from the initialisers of `hero` and `wolf`, before `skill` and `lastIndex` exist, so it may
// use only the base class.
Ref<ACTActor> SkillsTest::MakeFighter(std::string_view name, Vector3 position) const {
  const Ref<ACTActor> fighter = MakeCharacter(name, position);
  fighter->SetLayer(ACTLayerUtils::Instance().Actor, true);
  fighter->actorController->isStatic = true;
  fighter->actorData = std::make_shared<ACTDataActor>();
  return fighter;
}

void SkillsTest::AddBlow(float delay) {
  ACTEventTargetDetector& detector = Add(&ACTDataSkill::TargetDetectorList, delay);
  detector.FilterType = ACTTargetDetectorType::OVERLAP_SPHERE;
  detector.Radius = 10;
}
}  // namespace act
