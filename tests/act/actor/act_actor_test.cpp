#include "act/actor/act_actor.h"

#include "act/act_test.h"
#include "act/system/act_layer_utils.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/character_capsule.h"
#include "platform/render/mesh_renderer.h"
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

TEST_F(ActActors, HaveAPlaceForACameraThatAnAnimationMoves) {
  const auto& names = ACTBoneController::BoneNames::Instance();
  EXPECT_FALSE(Make()->boneController->GetAnimCameraPos());

  const Ref<SceneObject> other = SceneObject::Create("other");
  const Ref<SceneObject> bone = SceneObject::Create(names.SLOT_BONE_CAMERA, other);
  ACTBoneController& bones = *Registry().CreateActor(*other, 0)->boneController;
  const Ref<Transform> place = bones.GetAnimCameraPos();
  EXPECT_EQ(place->GetOwner().GetParent(), bone);
  EXPECT_THAT(place->GetForward(), test::IsNear({0, 1, 0}));
  EXPECT_THAT(place->GetUp(), test::IsNear({0, 0, 1}));
  EXPECT_EQ(bones.GetAnimCameraPos(), place);
  EXPECT_EQ(bones.GetBoneByName(names.SLOT_CAMERA_POS), place);
  bone->GetTransform().SetLocalEulerAngles({0, 30, 0});
  bones.Reset();
  EXPECT_EQ(bone->GetTransform().GetLocalRotation(), Quaternion());
}

TEST_F(ActActors, WearClothesAndWeapons) {
  const auto& names = ACTBoneController::BoneNames::Instance();
  const Ref<SceneObject> rig = SceneObject::Create("rig", model);
  const Ref<SceneObject> head = SceneObject::Create("head", rig), body = SceneObject::Create("body", rig);
  const Ref<SceneObject> hand = SceneObject::Create(names.WEAPON_SLOTS[1], rig);
  const Ref<MeshRenderer> blade = SceneObject::Create("blade", hand)->Add<MeshRenderer>();
  const Ref<MeshRenderer> hat = head->Add<MeshRenderer>();
  const ACTBoneController& bones = *Make()->boneController;
  EXPECT_EQ(bones.GetHumanHead(), Ref(head->GetTransform()));
  EXPECT_FALSE(bones.GetHumanFace() || bones.GetHumanManteau());
  EXPECT_EQ(bones.GetHumanBody(), Ref(body->GetTransform()));
  for (const char* name : {"woman", "man"}) {
    const Ref<SceneObject> better = SceneObject::Create(name, model);
    EXPECT_EQ(bones.GetHumanBody(), Ref(better->GetTransform()));
  }

  bones.EnableMeshRender(true);
  EXPECT_TRUE(!blade->IsEnabled() && hat->IsEnabled());
  bones.EnableMeshRender(false);
  EXPECT_TRUE(blade->IsEnabled());
  for (const bool isShown : {false, true}) {
    bones.SetWeaponSlotVisible(isShown);
    EXPECT_EQ(hand->IsActive(), isShown);
  }
  bones.EnableMeshRender(true);
  bones.Reset();
  EXPECT_TRUE(blade->IsEnabled());
}

TEST_F(ActActors, GoToALayerThatNobodySeesAndComeBack) {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  constexpr int Other = 3;
  const Ref<SceneObject> body = SceneObject::Create("body", model), arm = SceneObject::Create("arm", body);
  const Ref<SceneObject> plate = SceneObject::Create("plate", model);
  body->SetLayer(layers.Actor);
  for (const Ref<SceneObject>& object : {arm, plate}) object->SetLayer(Other);
  const auto expectLayers = [&](int ofModel, int ofBody, int ofArm) {
    EXPECT_EQ(model->GetLayer(), ofModel);
    EXPECT_EQ(body->GetLayer(), ofBody);
    EXPECT_EQ(arm->GetLayer(), ofArm);
    EXPECT_EQ(plate->GetLayer(), Other);
  };
  const Ref<ACTActor> actor = Make();
  actor->VisiableLayer = layers.ActorFly;
  actor->SetVisible(true);
  expectLayers(layers.Actor, layers.Actor, Other);
  actor->SetVisible(false);
  expectLayers(layers.TransparentFX, layers.TransparentFX, layers.TransparentFX);
  actor->SetVisible(true);
  expectLayers(layers.ActorFly, layers.Actor, layers.Actor);
  actor->SetLayer("Terrain", false);
  EXPECT_EQ(actor->GetLayer(), "Terrain");
  EXPECT_EQ(body->GetLayer(), layers.Actor);
}

TEST_F(ActActors, HideTheirSkinForAWhile) {
  const Ref<SkinnedMeshRenderer> skin = model->Add<SkinnedMeshRenderer>();
  skin->SetEnabled(false);
  const Ref<ACTActor> actor = Make();
  EXPECT_FALSE(skin->IsEnabled());
  Step(1);
  EXPECT_TRUE(skin->IsEnabled()) << "the first frame shows it";
  actor->SetSkinVisibleDelay(1.5f);
  for (const bool isShown : {false, false, true}) {
    EXPECT_EQ(skin->IsEnabled(), isShown);
    Step(1);
  }
}

TEST_F(ActActors, TurnToOthersAndStayUprightUnlessTheHeightCounts) {
  const Ref<ACTActor> actor = Make();
  const Ref<ACTActor> other = Registry().CreateActor(*SceneObject::Create("other"), 0);
  other->SetPosition({3, 4, 0});
  const auto expectForward = [&](platform::Vector3 forward) {
    EXPECT_THAT(actor->GetForward(), test::IsNear(forward));
  };
  actor->FaceTo(other, false);
  expectForward({1, 0, 0});
  actor->FaceTo(other, true);
  expectForward({0.6f, 0.8f, 0});
  actor->FaceTo(nullptr, false);
  expectForward({0.6f, 0.8f, 0});
  actor->TurnTo({0, 180, 0});
  expectForward({0, 0, -1});
}

// Only the numbers link a rider to its mount. Here the mount rides, too.
TEST_F(ActActors, AreWhereTheirMountIs) {
  const Ref<ACTActor> rider = Make();
  const Ref<ACTActor> horse = Registry().CreateActor(*SceneObject::Create("horse"), 0);
  const Ref<ACTActor> wagon = Registry().CreateActor(*SceneObject::Create("wagon"), 0);
  rider->rideId = horse->ID;
  horse->rideId = wagon->ID;
  rider->SetPosition({1, 2, 3});
  EXPECT_EQ(wagon->GetBody().GetPosition(), platform::Vector3(1, 2, 3));
  EXPECT_EQ(rider->GetBody().GetPosition(), platform::Vector3::Zero);
  rider->SetVisible(false);
  EXPECT_FALSE(horse->IsVisible() || wagon->IsVisible());
  rider->SetVisible(true);
  EXPECT_TRUE(rider->actorState->OnRiding && horse->actorState->OnRiding && !wagon->actorState->OnRiding);

  DestroyNow(Ref(wagon->GetOwner()));
  EXPECT_EQ(&rider->GetTransform(), &horse->GetBody());
  DestroyNow(Ref(horse->GetOwner()));
  EXPECT_EQ(&rider->GetTransform(), &rider->GetBody());
  rider->SetIsFlyingOnRide(true, true);
  rider->ToGround();
}

TEST_F(ActActors, WithoutACapsuleGetOne) {
  model->GetTransform().SetRotation(Quaternion::AngleAxis(90, Vector3::Up));
  const Ref<ACTActor> actor = Make();
  EXPECT_EQ(actor->actorController->GetController(), model->Get<CharacterCapsule>());
  const ACTBoneController& bones = *actor->boneController;
  EXPECT_THAT(bones.GetBoneByName("slot_middle")->GetRotation(), test::IsNear(Quaternion()));
  EXPECT_EQ(bones.GetBoneByName("slot_billboard")->GetPosition(), Vector3(0, 2.2f, 0));
}

TEST_F(ActActors, TellWhatTheyTouch) {
  const Ref<ACTActor> actor = Make();
  Ref<Collider> touched;
  actor->onTriggerEnterCall = Action<Ref<Collider>>::Unowned([&](Ref<Collider> other) { touched = other; });
  const Ref<BoxCollider> trap = SceneObject::Create("trap")->Add<BoxCollider>();
  trap->SetTrigger(true);
  Step();
  EXPECT_EQ(touched, trap);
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
