/*
 * Asks a pool of characters for models and checks who gets which one and in which frame. Requests
 * go straight into the pool or through the system adapter, and each answer comes back through a
 * taker that notes the frame and the model's name. StepOne counts a frame, settles and steps, so
 * the number in a note tells how long a request has waited. Characters that are given back lie
 * under a holder in the scene until the pool hands them out again.
 */
#include "act/actor/actor_pool.h"

#include "act/actor/actor_select_trigger.h"
#include "act/actor/pooled_characters_test.h"
#include "act/equip/act_equip_controller.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "foundation/system/system_config.h"
#include "platform/scene/scene.h"
#include "resource/mapping/pack_waiters.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "support/data_path.h"
#include "support/packs.h"

namespace act {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

class ActorPools : public PooledCharactersTest {
 protected:
  using Taker = ActorPool::Taker;

  // The two fail at different points: the first has no record at all, the second gets a record in
  // the constructor whose prefab doesn't exist.
  static constexpr int32_t NoRecord = 9999, NoModel = 9998;

  ActorPools() {
    const auto record = ACTSystemDriver::GetInstance()->SystemData.ActorList.LoadOrCreate(NoModel);
    record->ModelPath = "Assets/Resources/Characters/Nobody.prefab";
  }

  // Notes each answer with the number of its frame: "3: Grey Wolf", or "4: none" for null.
  Taker Note() {
    return Taker::Unowned([this](Ref<ACTActor> actor) {
      notes.push_back(
          fmt::format("{}: {}", frame, actor ? std::string(actor->actorData->ModelName) : "none"));
    });
  }
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }
  // The count goes up before the step, so an answer given during the step carries the new number,
  // while one given inside the request itself carries the old one, 0 at the start.
  void StepOne(double seconds = FrameSeconds) {
    ++frame;
    Settle();
    Step(seconds);
  }

  // Puts new characters into the pool.
  void Keep(std::initializer_list<int32_t> records) {
    for (const int32_t record : records) GiveBack(MakeFresh(record));
  }
  void Ask(std::initializer_list<int32_t> records) {
    for (const int32_t record : records) pool.CreateActorGameObject(record, Note(), false);
  }
  static SceneObject& Holder() { return *Scenes::Find("GameObjectPool")->FindChild("ActorPool"); }

 private:
  int frame = 0;
  std::vector<std::string> notes;
};

TEST_F(ActorPools, LoadNewCharactersOneAfterTheOther) {
  const auto expectAnswers = [&](const auto&... answers) {
    for (int i = 0; i < 6; ++i) StepOne();
    EXPECT_THAT(TakeNotes(), ElementsAre(answers...));
    EXPECT_THAT(TakeLog(), Lines("LoadActor数据配置错误 actorID = 9999",
                                 "未找到该资源的打包信息：  Characters/Nobody.prefab",
                                 "CreateActor modelName:Characters/Nobody.prefab is null"));
  };
  // The archer can't wait, and so is loaded first, while the others wait.
  for (const int32_t record : {Wolf, NoRecord, NoModel, Toad})
    ACTSystemAdapter::CreateActor(record, Note(), false);
  ACTSystemAdapter::CreateActor(Archer, Note(), true);
  expectAnswers("1: Bandit Archer", "2: Grey Wolf", "3: none", "4: none", "5: Marsh Toad");

  // A failed request takes up a frame of its own, so the toad comes at 10 and not at 8.
  Ask({Wolf, NoRecord, NoModel, Toad});
  expectAnswers("7: Grey Wolf", "8: none", "9: none", "10: Marsh Toad");
}

TEST_F(ActorPools, GiveIdleCharactersAtOnceOrOneAFrame) {
  Keep({Wolf, Wolf, Wolf, Toad});
  Ask({Wolf, Toad});
  // The pool has a wolf for this one as well, so the urgent request is answered inside the call,
  // at frame 0, ahead of the two that were made before it.
  pool.CreateActorGameObject(Wolf, Note(), true);
  EXPECT_THAT(TakeNotes(), ElementsAre("0: Grey Wolf"));
  for (int i = 0; i < 3; ++i) StepOne();
  EXPECT_THAT(TakeNotes(), ElementsAre("1: Grey Wolf", "2: Marsh Toad"));
}

// Six horses keep the loader busy for 6 seconds.
TEST_F(ActorPools, LetNobodyHoldUpTheNextForMoreThanFiveSeconds) {
  Keep({Archer, Archer});
  for (int i = 0; i < 6; ++i) ACTSystemAdapter::CreateActor(Horse, {}, false);
  // Both archers are idle, but the requests are answered in order. The first archer waits behind
  // the wolf, which the loader reaches only after the six horses, until the limit lets it pass at
  // 6. The wolf is the seventh model to be loaded and comes at 7, the toad at 8, and the second
  // archer waits for the toad.
  Ask({Wolf, Archer, Toad, Archer});
  for (int i = 0; i < 10; ++i) StepOne(1);
  EXPECT_THAT(TakeNotes(),
              ElementsAre("6: Bandit Archer", "7: Grey Wolf", "8: Marsh Toad", "9: Bandit Archer"))
      << "the late wolf has not called the last one before the toad came";
}

TEST_F(ActorPools, ForgetWhoWaitsWhenTheSceneChangesButNotInAPause) {
  Keep({Wolf, Toad});
  const Ref<SceneObject> toad = Holder().GetChild(1);
  Ask({Wolf, Toad});
  pool.Clear();
  // Clear destroys the idle models but leaves the requests in the queue, so both are still
  // answered.
  EXPECT_FALSE(toad);
  for (int i = 0; i < 3; ++i) StepOne();
  EXPECT_THAT(TakeNotes(), ElementsAre("2: Grey Wolf", "3: Marsh Toad"));

  Ask({Wolf, Toad});
  // Here the requests themselves are dropped: three frames bring nothing, and only a new request
  // gets its answer.
  pool.BeforeLoadScene();
  for (int i = 0; i < 3; ++i) StepOne();
  EXPECT_THAT(TakeNotes(), IsEmpty());
  Ask({Toad});
  StepOne();
  EXPECT_THAT(TakeNotes(), ElementsAre("7: Marsh Toad"));

  // After a change of scene, a model that is still being loaded no longer holds up the next request.
  const Ref<ACTActor> idle = MakeFresh(Toad);
  for (int i = 0; i < 3; ++i) ACTSystemAdapter::CreateActor(Horse, {}, false);
  Ask({Wolf});
  // Step doesn't raise the count, so the toad's note below says 7 again. Three horses and the wolf
  // take four steps, this one, the next and the two at the end, which puts the wolf at 9.
  Step();
  pool.BeforeLoadScene();
  GiveBack(idle);
  Ask({Toad});
  Step();
  EXPECT_THAT(TakeNotes(), ElementsAre("7: Marsh Toad"));
  for (int i = 0; i < 2; ++i) StepOne();
  EXPECT_THAT(TakeNotes(), ElementsAre("9: Grey Wolf")) << "it still comes";
}

// As in a small package, whose packs come while the player plays.
TEST_F(ActorPools, KeepWhoHasNeitherPackNorSubstituteWaitingAndHoldUpNobody) {
  standin::HttpServer server;
  const test::Entries packs = test::OfferPacks(server, {{"a", 1}}, "<ResourceMappingMd5/>");
  // Each row says that an asset lies in pack a. The toad gets no row, and so it needn't wait for
  // the pack.
  constexpr std::string_view Row =
      "<r><id_i>{}</id_i><SourcePath_s>{}</SourcePath_s><PackageName_s>a</PackageName_s></r>";
  server.Put(
      "/packs/ResourceMapping.xml",
      fmt::format("<root>{}{}{}</root>", fmt::format(Row, 1, ACTSystemAdapter::GetActorModelPath(Wolf)),
                  fmt::format(Row, 2, "Scenery/Lantern.prefab"),
                  fmt::format(Row, 3, "Equipment/Weapon/Sword.prefab")));
  server.HoldBack(packs.at("a"));
  SystemConfig& config = SystemConfig::Instance();
  config.RuntimeResourcePath = test::DataPath("RuntimeResource/");
  Pool().ASSET_SP_PATH = test::DataPath("RuntimeResource/SmallPackage/");
  config.CfgNodeData.Set("IsSmallPackage", "1");
  config.CfgNodeData.Set("SmallPackageUrl", server.Address() + "/packs/cfg.xml");
  ResourceMappingManager::GetInstance().Init();
  for (int i = 0; i < 20; ++i) StepOne();

  Ask({Wolf, Toad});
  ACTSystemAdapter::CreateActor(Wolf, Note(), true);
  Ref<SceneObject> lantern;
  pool.CreateStaticModelGameObject(
      1, StaticModelPool::Taker::Unowned([&](Ref<SceneObject> model) { lantern = model; }));
  const Ref<ACTActor> guard = Take(Guard);
  // Counted after the wolves, the lantern and the guard have been asked for, so that the
  // difference is due to the sword alone. Taking it off and putting it on twice must leave one
  // more waiter, not two.
  const size_t waiting = PackCame::Instance().Count();
  for (int time = 0; time < 2; ++time) {
    guard->equipController->equipWeapon.TakeOff();
    guard->equipController->equipWeapon.PutOn({.equipID = 103});
  }
  EXPECT_EQ(PackCame::Instance().Count(), waiting + 1) << "whatever he has taken off";
  const auto isArmed = [&] { return bool(Scenes::Find("Sword(Clone)")); };
  for (int i = 0; i < 5; ++i) StepOne();
  // Even the wolf that was asked for with true waits for its pack, and the toad passes both.
  EXPECT_THAT(TakeNotes(), ElementsAre(testing::EndsWith("Marsh Toad")));
  EXPECT_FALSE(lantern);
  EXPECT_FALSE(isArmed());

  server.Release(packs.at("a"));
  for (int i = 0; i < 20; ++i) StepOne();
  EXPECT_THAT(TakeNotes(), ElementsAre(testing::EndsWith("Grey Wolf"), testing::EndsWith("Grey Wolf")));
  EXPECT_TRUE(lantern);
  EXPECT_TRUE(isArmed());
}

TEST_F(ActorPools, ShowModelsThatWereAuthoredInactive) {
  // This changes the loaded asset itself, from which the characters are copied.
  Get(ACTSystemAdapter::GetActorModelPath(Toad)).As<SceneObject>()->SetActive(false);
  EXPECT_TRUE(Take(Toad)->IsRunning());
}

TEST_F(ActorPools, KeepWhatNobodyWantsAnyMoreForTheNext) {
  auto asker = std::make_unique<Object>();
  // The taker is bound to the asker, which is gone before the models arrive, so its body must not
  // run.
  const auto take = Taker::Of(Ref<const Object>(*asker), [](Ref<ACTActor>) { FAIL(); });
  pool.CreateActorGameObject(Wolf, take, true);
  pool.CreateActorGameObject(Toad, take, false);
  ACTSystemAdapter::CreateActor(Archer, take, true);
  asker.reset();
  for (int i = 0; i < 3; ++i) StepOne();
  // The wolf and the toad, asked for through the pool, end up under the holder. The archer, asked
  // for through the adapter, isn't kept.
  EXPECT_EQ(Holder().GetChildCount(), 2);
  EXPECT_EQ(ACTSystemDriver::actorManager().actors().size(), 2);
  pool.CreateActorGameObject(Wolf, Note(), true);
  EXPECT_THAT(TakeNotes(), ElementsAre("3: Grey Wolf"));
}

TEST_F(ActorPools, HideIdleCharactersWhichKeepTheirNumbers) {
  const Ref<ACTActor> wolf = MakeFresh(Wolf), other = MakeFresh(Wolf);
  wolf->SetPosition({3, 4, 5});
  const Ref<ActorSelectTrigger> guest = wolf->GetOwner().Add<ActorSelectTrigger>();
  // The second return of the wolf must change nothing: it remains the first child of the holder.
  for (const Ref<ACTActor>& actor : {wolf, other, wolf}) GiveBack(actor);
  const SceneObject& model = wolf->GetOwner();
  EXPECT_EQ(Ref(model), Holder().GetChild(0));
  EXPECT_EQ(model.GetName(), "1001");
  EXPECT_EQ(wolf->GetPosition(), Vector3::Zero);
  EXPECT_FALSE(model.IsActiveInTree() || wolf->IsEnabled() || guest);
  EXPECT_EQ(ACTSystemDriver::actorManager().GetActor(wolf->ID), wolf);

  const int32_t number = other->ID;
  // A character can be destroyed while it is idle. The next request must pass over it and get the
  // other one.
  DestroyNow(Ref(wolf->GetOwner()));
  const Ref<ACTActor> reused = Take(Wolf);
  EXPECT_EQ(reused, other);
  EXPECT_EQ(reused->ID, number);
  EXPECT_TRUE(reused->IsRunning());
  EXPECT_FALSE(reused->GetOwner().GetParent());
  EXPECT_EQ(reused->GetOwner().GetScene(), Ref(Scenes::Active()));
  EXPECT_NE(Take(Wolf), other);
}
}  // namespace
}  // namespace act
