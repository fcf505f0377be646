// Random choices of clothes between the frames and from inside callbacks, while others are still being
// loaded. In the end each character must wear exactly the newest choices, and nothing else may be left.

#include "act/equip/equip_test.h"
#include "act/system/act_runtime_loader.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_system_tools.h"
#include "platform/script/binding.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "support/chance.h"

namespace act {
namespace {
using namespace platform;
using test::Below, test::OneIn;

// A component on all pieces that are worn. It does something random whenever a piece appears or goes.
struct Meddler final : Component {
  void OnEnabled() override { Meddle(); }
  void OnDisabled() override { Meddle(); }
  // The former value is put back rather than zero, since a reaction can make a further piece
  // appear or go, and Meddle then runs inside itself.
  void Meddle() {
    const int before = std::exchange(atWork, atWork + 1);
    RunLogged("meddling", react);
    atWork = before;
  }

  static inline int atWork = 0;
  static inline std::function<void()> react;
};

// A loader that holds its answers back until `GiveOne`. After `Prepare` it answers inside the call.
class Wardrobe final : public ACTRuntimeLoader {
 public:
  // Loads equipment and materials ahead and fills `ready`, which by being filled switches
  // GetObjects to answering at once. Materials outside of Equipment/ are needed too, such as
  // Characters/Glow.mat.
  void Prepare() {
    Paths paths;
    for (const std::string& path : AssetManifest::Instance().GetAssetPaths())
      if (path.find("Equipment/") != path.npos || path.ends_with(".mat")) paths.push_back(path);
    const auto keep = [this, paths](const std::vector<Ref<Object>>& assets) {
      for (size_t i = 0; i < paths.size(); ++i) ready[paths[i]] = assets[i];
    };
    ObjectPool::Instance().GetObjects(paths, ACT_VOID_OBJS<Object>::Unowned(keep));
    test::AssetsTest::Finish();
  }
  // Swaps `ready` for an empty map before the releases, so the loader is already back to holding
  // answers when they run.
  void Empty() {
    for (const auto& [path, _] : std::exchange(ready, {})) ReleaseAsset(path);
  }

  // Asks the base loader in both modes. When ready, its answer is dropped and the caller gets the
  // assets from `ready` within this call. The mode is read once at the start, so a request begun
  // before Prepare still lands in `waiting`.
  void GetObjects(Paths& paths, const ACT_VOID_OBJS<Object>& callback) override {
    const bool isReady = !ready.empty();
    const auto wait = [this, isReady, paths, callback](const std::vector<Ref<Object>>& assets) {
      if (!isReady) waiting.push_back({paths, assets, callback});
    };
    ACTRuntimeLoader::GetObjects(paths, ACT_VOID_OBJS<Object>::Of(Ref<const Object>(*this), wait));
    if (!isReady) return;
    std::vector<Ref<Object>> assets;
    for (const std::string& path : paths) assets.push_back(ready[path]);
    Give({paths, assets, callback});
  }
  bool HasAnswers() const { return !waiting.empty(); }
  // Needs at least one waiting answer. It takes a random one, so answers come out of the order of
  // asking. The answer leaves the list before Give runs, because the callback may ask for more and
  // make the list grow.
  void GiveOne() {
    const auto place = waiting.begin() + Below(waiting.size());
    const Answer answer = std::move(*place);
    waiting.erase(place);
    Give(answer);
  }

 private:
  struct Answer {
    Paths paths;
    std::vector<Ref<Object>> assets;
    ACT_VOID_OBJS<Object> callback;
  };

  void Give(const Answer& answer) {
    // An answer whose callback is gone has no taker, so its assets are released here.
    if (!answer.callback) return ReleaseAssets(answer.paths);
    for (const Ref<Object>& asset : answer.assets) {
      const Ref<SceneObject> model = asset.As<SceneObject>();
      // Marks the loaded model itself before the callback sees it. The check keeps a model that is
      // given out repeatedly from getting a second Meddler.
      if (model && !model->Get<Meddler>()) model->Add<Meddler>();
    }
    answer.callback(answer.assets);
  }

  std::map<std::string, Ref<Object>> ready;
  std::vector<Answer> waiting;
};

bool IsExpected(std::string_view line) {
  for (const std::string_view words : {"on purpose", "is being destroyed", "装备加载出错 9701"})
    if (line.find(words) != line.npos) return true;
  return false;
}

SceneObject& RightHandOf(const ACTActor& actor) {
  return actor.boneController->GetBoneByName("slot_weapon_right")->GetOwner();
}

// Ends all that may hide a piece for a while.
void Uncover(const ACTActor& actor) {
  // Undoes things that Wish doesn't note. The switches in Wish stay as they are, since Show sets
  // the same ones on the character to compare with.
  actor.materialAnimationController->Reset();
  actor.GetOwner().SetActive(true);
  RightHandOf(actor).SetActive(true);
  ACTSystemTools::SetFxShow(actor.GetOwner(), true);
  for (const Ref<SceneObject>& guard : actor.equipController->equipGuard.GetObjects())
    if (guard) ACTSystemTools::SetFxShow(*guard, true);
}

// What was last asked for on a character.
struct Wish {
  // In the order of Places. An equipID of 0 means that nothing is worn there.
  std::array<EquipChoice, 9> choices;
  bool wing = true, manteau = true, guard = true, flows = true, isVisible = true, isPackedUp = true;
  int life = 0;  // how often the character has gone back to its pool
};

// Plays random deeds on up to three characters and notes in `wishes` what each was last told. Play
// then dresses a fresh character straight from the wish and expects both to look the same, so the
// order and timing of loads must leave no trace.
class RandomDressing : public EquipTest {
 protected:
  RandomDressing();
  void Play(bool isQuick);

 private:
  static constexpr size_t GuardPlace = 8;

  void Ask(Ref<ACTActor>& place);
  void Welcome(Ref<ACTActor>& place, const Ref<ACTActor>& actor);
  Action<> Hear(const Ref<ACTActor>& actor, size_t place);
  void React();
  void ChangeSomething();
  void Release(Ref<ACTActor>& place);
  void ChangeClothes(ACTActor& actor, size_t place);
  void ChangeLook(ACTActor& actor);
  static void Show(ACTActor& actor, const Wish& wish);
  static std::vector<std::string> ClothesOf(const ACTActor& actor);
  void Deliver();

  Wardrobe& wardrobe;
  // An empty place is filled by the next deed that picks it. Destroyed characters are not taken
  // out: their references turn false by themselves.
  std::array<Ref<ACTActor>, 3> actors;
  std::map<int32_t, Wish> wishes;  // by the numbers of the characters
  // True before and after the random part. React then does nothing, and Welcome gives late
  // characters back.
  bool isOver = true;
};

Wardrobe& Install(std::unique_ptr<Wardrobe> wardrobe) {
  Wardrobe& installed = *wardrobe;
  ACTSystemDriver::GetInstance()->ObjectPool->SetAssetLoader(std::move(wardrobe));
  return installed;
}

// All pieces have the same two sets of particles and flows.
RandomDressing::RandomDressing() : wardrobe(Install(std::make_unique<Wardrobe>())) {
  ACTDataEquipment sets = MakeRecord(9000, 103);
  sets.ParticleList.push_back({2, {{"slot_effect", "Assets/Resources/Equipment/Effect/Fireflies.prefab"}}});
  sets.FlowList.push_back(sets.FlowList[0]);
  // ChangeClothes draws sets from 0 to 2, so a set with ID 2 must exist.
  sets.FlowList[1].ID = 2;
  sets.FlowList[1].MaterialPath = "Assets/Resources/Equipment/Manteau/Cape.mat";
  for (const Place& place : Places) {
    for (const int32_t id : {place.first, place.second}) {
      ACTDataEquipment& record = MakeRecord(id, id);
      record.ParticleList = sets.ParticleList;
      record.FlowList = sets.FlowList;
    }
  }
  MakeRecord(9701, 9701).PrefabPath = "Assets/Resources/Characters/Glow.mat";  // nobody can wear that
  TypeRegistry::Instance().Add<Meddler, Component>("Meddler");
  // Must be set before a Meddler can run, since calling an empty std::function throws.
  Meddler::react = [this] { React(); };
  wardrobe.Prepare();
  WearAllOnce();
  wardrobe.Empty();
}

// `place` is captured by reference, which holds because it is an element of `actors`. Several
// requests for one place can be under way; the first to arrive gets it.
void RandomDressing::Ask(Ref<ACTActor>& place) {
  const auto take = [this, &place](Ref<ACTActor> actor) { Welcome(place, actor); };
  pool.CreateActorGameObject(OneIn(2) ? Guard : Caller, ActorPool::Taker::Unowned(take), true);
}

// A character out of the pool still wears its last clothes, but no guard.
void RandomDressing::Welcome(Ref<ACTActor>& place, const Ref<ACTActor>& actor) {
  if (place || isOver) return GiveBack(actor);
  place = actor;
  Wish& wish = wishes[actor->ID];
  // Sets the switches back to true but keeps the choices and the count of lives. Release has
  // already cleared the choice of the guard.
  wish = {.choices = wish.choices, .life = wish.life};
  for (size_t i = 0; i < Places.size(); ++i) {
    ACTEquip& part = Places[i].part(*actor->equipController);
    part.onLoadEquipFinished = part.onLoadParticleFinished = part.onLoadFlowFinished = Hear(actor, i);
  }
}

Action<> RandomDressing::Hear(const Ref<ACTActor>& actor, size_t place) {
  // The count of lives is copied now and compared when the callback runs. If it was 0 here and is
  // 1 by then, the character has been released in between and the test fails.
  return Action<>::Unowned([this, actor, place, life = wishes[actor->ID].life] {
    ASSERT_TRUE(actor);
    const Wish& wish = wishes[actor->ID];
    const int32_t wished = wish.choices[place].equipID;
    EXPECT_EQ(wish.life, life) << "he is somebody else's";
    EXPECT_NE(wished, 0) << "there is nothing to tell";
    EXPECT_EQ(Places[place].part(*actor->equipController).GetChoice().equipID, wished);
    React();
  });
}

void RandomDressing::React() {
  if (isOver) return;
  // The change comes first, so the error can strike after clothes have changed in the same
  // callback. IsExpected lets its text through.
  if (OneIn(3)) ChangeSomething();
  if (OneIn(20)) throw Error("on purpose");
}

void RandomDressing::ChangeSomething() {
  Ref<ACTActor>& actor = actors[Below(actors.size())];
  if (!actor) return Ask(actor);
  // Of 40 draws with a character in the place, on average one falls to each of the four rare
  // cases, twelve change the look and twenty-four change clothes.
  switch (Below(40)) {
    case 0: return Release(actor);
    case 1: return Destroy(Ref(actor->GetOwner()));
    case 2: return DestroyNow(Ref(actor->GetOwner()));
    case 3: return Pool().DeleteZeroReferencedAsset();
    default: return OneIn(3) ? ChangeLook(*actor) : ChangeClothes(*actor, Below(Places.size()));
  }
}

void RandomDressing::Release(Ref<ACTActor>& place) {
  // The place is emptied and the wish updated before GiveBack, because pieces that go away run
  // Meddlers, and those may pick this very place.
  const Ref<ACTActor> actor = std::exchange(place, nullptr);
  Wish& wish = wishes[actor->ID];
  ++wish.life;
  wish.choices[GuardPlace] = {};
  GiveBack(actor);
}

// The wish is noted before the call, since a callback in the call may already note the next one.
void RandomDressing::ChangeClothes(ACTActor& actor, size_t place) {
  const auto& [name, find, first, second, firstLook, secondLook] = Places[place];
  ACTEquip& part = find(*actor.equipController);
  // Stays valid while callbacks add wishes for other characters, since entries of a std::map don't
  // move.
  EquipChoice& worn = wishes[actor.ID].choices[place];
  const int32_t set = Below(3);
  const bool isNormalQuality = OneIn(2);
  switch (Below(8)) {
    case 0: worn = {}; return part.TakeOff();
    case 1:
      if (worn.equipID == first) worn = {};
      return part.TakeOff(first);
    case 2:
      // A set counts only if a piece is worn and the set is a different one, and it then brings
      // normal quality back. With particleID 1 and isNormalQuality false, asking for 1 changes
      // nothing, while 2 gives 2 and true. Flows follow the same rule.
      if (worn.equipID != 0 && worn.particleID != set) worn.particleID = set, worn.isNormalQuality = true;
      return part.ChangeParticle(set);
    case 3:
      if (worn.equipID != 0 && worn.flowID != set) worn.flowID = set, worn.isNormalQuality = true;
      return part.ChangeFlow(set);
    case 4:
      if (worn.equipID != 0) worn.isNormalQuality = isNormalQuality;
      return part.ChangeQuality(isNormalQuality);
    default: {
      const auto anyTint = [] { return std::string(OneIn(2) ? "" : OneIn(2) ? "FF0000" : "00FF00"); };
      const EquipChoice next = {.equipID = OneIn(2) ? first : second,
                                .particleID = set,
                                .flowID = Below(3),
                                .isNormalQuality = isNormalQuality,
                                .tints = {anyTint(), anyTint(), anyTint()}};
      // PutOn gets `next` and not `worn`, which a callback inside the call may overwrite.
      worn = next;
      part.PutOn(next);
    }
  }
}

void RandomDressing::ChangeLook(ACTActor& actor) {
  Wish& wish = wishes[actor.ID];
  ACTEquipController& all = *actor.equipController;
  const bool isOn = OneIn(2);
  switch (Below(12)) {
    case 0: return all.SetWingShow(wish.wing = isOn);
    case 1: return all.SetManteauShow(wish.manteau = isOn);
    case 2: return all.SetGuardShow(wish.guard = isOn);
    case 3: return all.SetEquipFlowShow(wish.flows = isOn);
    case 4: return actor.SetVisible(wish.isVisible = isOn);
    case 5:
      // Not from inside a component of a weapon: the place of that weapon is already chosen.
      if (Meddler::atWork == 0) all.PackUpWeapon(wish.isPackedUp = isOn);
      return;
    case 6: return all.HighLight(0.5f, 3);
    case 7: return actor.GetOwner().SetActive(isOn);
    case 8: all.canEquipFxShow = isOn; return;
    case 9: return RightHandOf(actor).SetActive(isOn);
    default: {
      ACTEventChangeMaterial change;
      // Becomes 0 or 1: 1 asks for a material set, and 0 ends the change.
      change.MaterialID = isOn;
      return actor.materialAnimationController->PlayMaterialAnimation(change);
    }
  }
}

void RandomDressing::Show(ACTActor& actor, const Wish& wish) {
  ACTEquipController& all = *actor.equipController;
  for (size_t i = 0; i < Places.size(); ++i) Places[i].part(all).PutOn(wish.choices[i]);
  all.SetWingShow(wish.wing);
  all.SetManteauShow(wish.manteau);
  all.SetGuardShow(wish.guard);
  all.SetEquipFlowShow(wish.flows);
  all.PackUpWeapon(wish.isPackedUp);
  actor.SetVisible(wish.isVisible);
}

// Leaves out the meshes that the model has brought along, since the first clothes end them.
std::vector<std::string> RandomDressing::ClothesOf(const ACTActor& actor) {
  std::vector<std::string> lines = LookAt(actor);
  std::erase_if(lines, [](const std::string& line) {
    return line.starts_with("body: body ") || line.starts_with("head: head ");
  });
  return lines;
}

// Goes round until nothing is left to load, since an answer can lead to further requests. Play
// sets isOver first, so callbacks add no new changes meanwhile.
void RandomDressing::Deliver() {
  do {
    Finish();
    while (wardrobe.HasAnswers()) wardrobe.GiveOne();
  } while (AssetStatus::IsNeedLoadingAsset());
}

void RandomDressing::Play(bool isQuick) {
  if (isQuick) wardrobe.Prepare();
  // Taken after Prepare and compared before Empty, so the assets held in `ready` are in both
  // counts.
  const auto before = TakeStock();
  isOver = false;
  for (int frame = 0; frame < 100 && !HasFailure(); ++frame) {
    for (int change = 0; change < 4; ++change) RunLogged("a deed", [&] { ChangeSomething(); });
    Settle();
    Step();
    while (wardrobe.HasAnswers() && OneIn(2)) wardrobe.GiveOne();
  }
  // From here on the wishes are final. Deliver then brings in what is still under way.
  isOver = true;
  Deliver();
  for (const Ref<ACTActor>& actor : actors) {
    if (!actor) continue;
    Uncover(*actor);
    // `actorData->ID` names the kind of character to load, while `actor->ID` is the key of its own
    // wish.
    const Ref<ACTActor> other = Load(actor->actorData->ID);
    Show(*other, wishes[actor->ID]);
    Deliver();
    EXPECT_EQ(ClothesOf(*actor), ClothesOf(*other));
    for (const Ref<ACTActor>& one : {actor, other}) Destroy(Ref(one->GetOwner()));
  }
  pool.Clear();
  Deliver();
  EXPECT_EQ(TakeStock(), before);
  for (const std::string& line : TakeLog()) EXPECT_TRUE(IsExpected(line)) << line;
  wardrobe.Empty();
}

TEST_F(RandomDressing, EndsWithTheNewestChoicesAlone) {
  // Even seeds play with the assets at hand, odd ones with answers held back.
  test::PlaySeeds("EQUIP_ROUNDS", 20, [this](int seed) {
    Random::Engine().Seed(seed);
    Play(seed % 2 == 0);
  });
}
}  // namespace
}  // namespace act
