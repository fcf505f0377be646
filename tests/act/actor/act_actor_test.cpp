#include "act/actor/act_actor.h"

#include "act/act_test.h"
#include "act/system/act_layer_utils.h"
#include "platform/physics/character_capsule.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class ActActors : public ActTest {
 protected:
  static ACTSystemActorManager& Registry() { return ACTSystemDriver::actorManager(); }
  Ref<ACTActor> Make() const { return Registry().CreateActor(*model, 0); }

  const Ref<SceneObject> model = SceneObject::Create("hero");
};

TEST_F(ActActors, AreKnownByTheirNumbersUntilTheyEnd) {
  const Ref<ACTActor> first = Make();
  EXPECT_EQ(model->GetLayer(), ACTLayerUtils::Instance().Actor);
  const Ref<SceneObject> unseen = SceneObject::Create("unseen");
  unseen->SetActive(false);
  const Ref<ACTActor> second = Registry().CreateActor(*unseen, 0);
  EXPECT_EQ(first->ID, 1);
  EXPECT_EQ(Registry().GetActor(2), second);

  Registry().DestroyActor(1);
  Registry().DestroyActor(2);
  Registry().DestroyActor(3);
  Step();
  EXPECT_THAT(Registry().actors(), IsEmpty());
  EXPECT_EQ(Registry().CreateActor(*SceneObject::Create("next"), 0)->ID, 3);

  DestroyNow(Ref(Driver().GetOwner()));
  Destroy(SceneObject::Create("last")->Add<ACTActor>());
  Step();
  EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(ActActors, OfToolsGetCopiesOfTheModelInTheirRecord) {
  const auto data = Driver().SystemData.ActorList.LoadOrCreate(7);
  EXPECT_FALSE(Registry().CreateActor(7) || Registry().CreateActor(9));
  data->Model = model;
  const Ref<ACTActor> actor = Registry().CreateActor(7);
  EXPECT_EQ(actor->actorData, data);
  EXPECT_NE(Ref(actor->GetOwner()), model);
}

TEST_F(ActActors, HaveBonesAndSlotsByName) {
  model->Add<CharacterCapsule>()->SetHeight(2);
  ACTBoneController::Shared().CameraSlotHight = 1.7f;
  const Ref<SceneObject> arm = SceneObject::Create("arm", model);
  SceneObject::Create("hand", arm);
  const Ref<SceneObject> lastHand = SceneObject::Create("hand", model);
  const Ref<SceneObject> authoredSlot = SceneObject::Create("slot_camera", model);
  for (const char* name : {"BeHitSlot_3", "BeHitSlot_left", "BeHitSlot"}) SceneObject::Create(name, arm);
  const ACTBoneController& bones = *Make()->boneController;

  EXPECT_EQ(bones.GetBoneByName("hand"), Ref(lastHand->GetTransform()));
  EXPECT_FALSE(bones.GetBoneByName("tail"));
  EXPECT_THAT(bones.GetBeHitSlotDict(),
              ElementsAre(testing::Pair(3, Ref(arm->FindChild("BeHitSlot_3")->GetTransform()))));

  EXPECT_FALSE(authoredSlot);
  const std::pair<std::string_view, float> slots[] = {
      {"slot_billboard", 2.2f}, {"slot_camera", 1.7f}, {"slot_middle", 1}, {"slot_magic_gem", 2}};
  for (const auto& [name, height] : slots)
    EXPECT_THAT(bones.GetBoneByName(name)->GetPosition(), test::IsNear({0, height, 0})) << name;

  const Quaternion fallen = Quaternion::AngleAxis(90, Vector3::Right);
  model->GetTransform().SetRotation(fallen);
  EXPECT_THAT(bones.GetBoneByName("slot_billboard")->GetRotation(), test::IsNear(Quaternion()));
  EXPECT_THAT(bones.GetBoneByName("slot_middle")->GetRotation(), test::IsNear(fallen));
  bones.ResetSlots();
  EXPECT_THAT(bones.GetBoneByName("slot_middle")->GetRotation(), test::IsNear(Quaternion()));
  DestroyNow(Ref(bones.GetBoneByName("slot_billboard")->GetOwner()));
  EXPECT_FALSE(bones.GetBoneByName("slot_billboard"));
}

TEST_F(ActActors, WithoutACapsuleGetOne) {
  model->GetTransform().SetRotation(Quaternion::AngleAxis(90, Vector3::Up));
  const Ref<ACTActor> actor = Make();
  EXPECT_EQ(actor->actorController->GetController(), model->Get<CharacterCapsule>());
  const ACTBoneController& bones = *actor->boneController;
  EXPECT_THAT(bones.GetBoneByName("slot_middle")->GetRotation(), test::IsNear(Quaternion()));
  EXPECT_EQ(bones.GetBoneByName("slot_billboard")->GetPosition(), Vector3(0, 2.2f, 0));
}

TEST_F(ActActors, TellWhenTheyLand) {
  ACTDataState state;
  std::vector<std::string> heard;
  bool bounces = false;
  state.OnGroundChange.Add(Action<bool>::Unowned([&](bool on) {
    heard.push_back(on ? "down" : "up");
    if (on && bounces) state.SetOnGround(false);
  }));
  state.OnGroundCB = Action<>::Unowned([&] { heard.push_back("landed"); });
  for (const bool on : {true, false, false, true}) state.SetOnGround(on);
  EXPECT_THAT(heard, ElementsAre("up", "down", "landed"));

  heard.clear();
  bounces = true;
  state.SetOnGround(false);
  state.SetOnGround(true);
  EXPECT_THAT(heard, ElementsAre("up", "down", "up")) << "it is in the air again";
}
}  // namespace
}  // namespace act
