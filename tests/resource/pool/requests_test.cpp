/*
 * Checks what the callers of the pool get back and what stays counted afterwards. A request is
 * only queued; its answer comes in a later frame, which Step or Finish runs. A path that can't be
 * served is answered with null rather than left open. An asset that was handed out leaves its
 * references with the caller and an instance holds its own until it ends, but a request whose
 * asker is gone or whose copy failed leaves none.
 */
#include <utility>

#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "support/allocations.h"
#include "support/assets_test.h"
#include "support/data_path.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

constexpr std::string_view Unknown = "未找到该资源的打包信息：  ";

// Gives "-" for null and for an asset that is no text, so an answer without words still leaves a
// mark in the joined text.
std::string TextOf(const Ref<Object>& object) {
  const Ref<TextAsset> text = object.As<TextAsset>();
  return text ? std::string(text->GetText()) : "-";
}

class AssetRequestTest : public AssetsTest {
 protected:
  // A text, a sound and a template, each under its name.
  void StartWithAll() {
    PutText("text.u", "words");
    Put("sound.u", BundleWriter().Add("click", "sound", R"({"length": 0.2})"));
    Put("tent.u", BundleWriter().Add("Tent", "template", R"({"name": "Tent"})"));
    Start({{"text.u"}, {"sound.u"}, {"tent.u"}},
          {{"text", {"text.u"}}, {"sound", {"sound.u"}}, {"tent", {"tent.u"}}, {"bare", {}}});
  }

  // Hears of one object.
  template <class T> AssetAnswer<T> Hear(Ref<T>& result) {
    return AssetAnswer<T>::Unowned([&result](Ref<T> found) { result = found; });
  }
};

TEST_F(AssetRequestTest, RequestsOverlapAskAgainFromTheirCallbackAndThrowThere) {
  PutText("a.u", "a");
  PutText("b.u", "b");
  Start({{"a.u"}, {"b.u"}}, {{"A", {"a.u"}}, {"B", {"a.u", "b.u"}}});
  std::string heard;
  const auto note = AssetAnswer<Object>::Unowned([&](Ref<Object> object) { heard += TextOf(object); });
  const auto noteAll = ObjectPool::ObjectsAction::Unowned([&](const std::vector<Ref<Object>>& objects) {
    for (const Ref<Object>& object : objects) heard += TextOf(object);
  });
  // The brackets show whether the inner answer comes during the call: "b()" means that it was put
  // off. The throw must reach the log and not stop the requests behind it.
  const auto askAgain = AssetAnswer<Object>::Unowned([&](Ref<Object> object) {
    heard += TextOf(object) + '(';
    Pool().GetObject("A", note);
    heard += ')';
    throw Error("on purpose");
  });
  Pool().GetObject("B", askAgain);
  Pool().GetObjects({"A", "C", "B", "A"}, noteAll);
  Pool().GetObjects({}, noteAll);
  Pool().GetObject("B", note);
  EXPECT_EQ(heard, "");
  Finish();
  // askAgain gives "b()", the list "a-ba" with "-" for C, the empty list nothing, the last B "b"
  // and the inner A "a".
  EXPECT_EQ(heard, "b()a-baba");
  EXPECT_EQ(AssetStatus::GetLoadAssetCount(), 2);
  // a.u is counted for A and B alike: 1 for the first B, 3 for the list, 1 for the last B and 1
  // for the inner A, which makes 6; b.u is counted for the three Bs only.
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), ElementsAre(Pair("a.u", 6), Pair("b.u", 3)));
  EXPECT_THAT(TakeLog(), Lines(fmt::format("{}C", Unknown), "on purpose"));
}

TEST_F(AssetRequestTest, ACallbackThatAlwaysAsksAgainDoesNotHoldTheFrame) {
  Start({}, {{"A", {}}});
  int answers = 0;
  Action<> askAgain;
  // The action captures itself by reference, hence the declaration ahead of it. A has no bundles,
  // so there is no load to wait for, and a frame that served each new request at once would never
  // end.
  askAgain = Action<>::Unowned([&] {
    ++answers;
    Pool().PreloadAsset({"A"}, askAgain);
  });
  askAgain();
  Step();
  const int inAFrame = answers;
  Step();
  EXPECT_GT(answers, inAFrame);
}

TEST_F(AssetRequestTest, AnAssetOfAnotherKindIsNull) {
  StartWithAll();
  Ref<TextAsset> text;
  Ref<AudioClip> sound;
  Ref<SceneObject> tent;
  const std::pair<const char*, std::string> cases[] = {
      {"text", "100"}, {"sound", "010"}, {"tent", "001"}, {"none", "000"}, {"", "000"}};
  for (const auto& [path, found] : cases) {
    SCOPED_TRACE(path);
    Pool().GetTextAsset(path, Hear(text));
    Pool().GetAudioClip(path, Hear(sound));
    Pool().GetGameObject(path, Hear(tent));
    Finish();
    EXPECT_EQ(fmt::format("{:d}{:d}{:d}", bool(text), bool(sound), bool(tent)), found);
  }
  // An instance that could not be made holds no reference.
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(),
              ElementsAre(Pair("sound.u", 2), Pair("tent.u", 3), Pair("text.u", 2)));
  EXPECT_THAT(TakeLog(), Lines("----------text", "----------sound", Unknown, Unknown, Unknown));
}

// The asset without a template gives back its reference on a bundle that any release deletes.
TEST_F(AssetRequestTest, AMissingTemplateTakesNothingFromItsNeighbours) {
  Put("tent.u", BundleWriter().Add("Tent", "template", R"({"name": "Tent"})"));
  PutText("text.u", "words");
  // Text lists tent.u first and text.u last, and its asset comes from the last. Giving both back
  // on failure must not take tent.u away before Tent, later in the same request, is copied.
  Start({{"tent.u", 4}, {"text.u"}}, {{"Tent", {"tent.u"}}, {"Text", {"tent.u", "text.u"}}});
  std::vector<Ref<SceneObject>> found;
  const auto take = [&](std::vector<Ref<SceneObject>> objects) { found = std::move(objects); };
  Pool().GetGameObjects({"Text", "Tent"}, ObjectPool::GameObjectsAction::Unowned(take));
  Finish();
  EXPECT_THAT(found, ElementsAre(Ref<SceneObject>(), Scenes::Find("Tent(Clone)")));
  EXPECT_TRUE(found.at(1));
  EXPECT_THAT(TakeLog(), Lines("----------Text"));
}

// Ends its owner while the copy is being made, so the object is dead before the pool can answer
// with it.
struct Fuse : Component {
  void OnEnabled() override { DestroyNow(GetOwner()); }
};

// Only a template can have this component: a copy of it raises.
struct Relic : Component {
  // exchange returns the old value: the template finds false and passes, the copy finds true and
  // throws.
  Relic() {
    if (std::exchange(isMade, true)) throw Error("there is only one");
  }
  static inline bool isMade;
};

TEST_F(AssetRequestTest, ACopyThatFailsOrEndsAtOnceIsNullAndHoldsNothing) {
  // The flag is static and would survive into a repeated run of the test.
  Relic::isMade = false;
  const ObjectPool::Paths types = {"Fuse", "Relic", "MeshRenderer"};
  TypeRegistry::Instance().Add<Fuse, Component>(types[0]);
  TypeRegistry::Instance().Add<Relic, Component>(types[1]);
  // MeshRenderer is a plain component and shows that its two neighbours don't spoil a good copy.
  for (const std::string& type : types)
    Put(type + ".u",
        BundleWriter().Add(type, "template", fmt::format(R"({{"components": [{{"type": "{}"}}]}})", type)));
  Start({{"Fuse.u"}, {"Relic.u"}, {"MeshRenderer.u"}},
        {{"Fuse", {"Fuse.u"}}, {"Relic", {"Relic.u"}}, {"MeshRenderer", {"MeshRenderer.u"}}});
  std::vector<Ref<SceneObject>> found;
  const auto take = [&](std::vector<Ref<SceneObject>> objects) { found = std::move(objects); };
  Pool().GetGameObjects(types, ObjectPool::GameObjectsAction::Unowned(take));
  Finish();
  EXPECT_THAT(found, ElementsAre(Ref<SceneObject>(), Ref<SceneObject>(), testing::Ne(Ref<SceneObject>())));
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), ElementsAre(Pair("MeshRenderer.u", 1)));
  EXPECT_THAT(TakeLog(), Lines("there is only one"));
}

struct Asker final : Object {
  void Hear(Ref<Object>) { ADD_FAILURE(); }
  void HearAll(std::vector<Ref<Object>>) { ADD_FAILURE(); }
  void Take(Ref<SceneObject>) { ADD_FAILURE(); }
  void TakeAll(std::vector<Ref<SceneObject>>) { ADD_FAILURE(); }
};

TEST_F(AssetRequestTest, NothingIsMadeForOneWhoIsGone) {
  StartWithAll();
  auto asker = std::make_unique<Asker>();
  Pool().GetObject("text", AssetAnswer<Object>::Of<&Asker::Hear>(asker.get()));
  Pool().GetObjects({"text", "tent"}, ObjectPool::ObjectsAction::Of<&Asker::HearAll>(asker.get()));
  Pool().GetGameObject("tent", ObjectPool::GameObjectAction::Of<&Asker::Take>(asker.get()));
  Pool().GetUIGameObject("tent", ObjectPool::GameObjectAction::Of<&Asker::Take>(asker.get()));
  // The requests are queued but unanswered here. The actions know their target, and the pool must
  // drop them, with their references, once it is gone.
  asker.reset();
  Finish();
  EXPECT_FALSE(Scenes::Find("Tent(Clone)"));
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
}

// Such as an object of a scene that sends the player to the next one.
struct Farewell : Component {
  // Kept in a singleton so that the component, which is created from its registered type, can
  // reach the asker.
  static std::unique_ptr<Asker>& GetAsker() { return Singleton<std::unique_ptr<Asker>>(); }
  void OnCreated() override { GetAsker().reset(); }
};

TEST_F(AssetRequestTest, NothingStaysForOneWhomItsFirstHookEnds) {
  TypeRegistry::Instance().Add<Farewell, Component>("Farewell");
  StartWithAll();
  Put("tent.u", BundleWriter().Add("Tent", "template", R"({"components": [{"type": "Farewell"}]})"));
  for (const bool isAlone : {true, false}) {
    Asker* asker = (Farewell::GetAsker() = std::make_unique<Asker>()).get();
    if (isAlone) {
      Pool().GetGameObject("tent", ObjectPool::GameObjectAction::Of<&Asker::Take>(asker));
    } else {
      // The hook of the first copy ends the asker; the second must then not be left behind either.
      Pool().GetGameObjects({"tent", "tent"}, ObjectPool::GameObjectsAction::Of<&Asker::TakeAll>(asker));
    }
    Finish();
    EXPECT_FALSE(Farewell::GetAsker());
    EXPECT_FALSE(Scenes::Find("Tent(Clone)"));
    EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
  }
}

TEST_F(AssetRequestTest, AnObjectOfTheInterfaceComesOneFrameLater) {
  StartWithAll();
  // Otherwise the frames spent on loading would blur the one frame of difference below.
  ASSERT_TRUE(GetInstance("tent"));  // it is loaded now
  Ref<SceneObject> plain, ofInterface;
  Pool().GetGameObject("tent", Hear(plain));
  Pool().GetUIGameObject("tent", Hear(ofInterface));
  Step();
  EXPECT_TRUE(plain && !ofInterface);
  Step();
  EXPECT_TRUE(ofInterface);
}

TEST_F(AssetRequestTest, APreloadStaysUntilTheSceneChanges) {
  Pool().SetIsAsync(true);
  StartWithAll();
  bool isDone = false;
  Pool().PreloadAsset({"text", "none", "tent"}, Action<>::Unowned([&] { isDone = true; }));
  Pool().PreloadAsset({"text"}, nullptr);
  // bare needs no bundle and none is unknown, and both count as done: 2 of 4. After the load text
  // joins them for 3 of 4, while sound was not asked for.
  EXPECT_EQ(AssetStatus::GetLoadingProgress({"text", "sound", "bare", "none"}), 0.5f);
  EXPECT_FALSE(isDone);
  EXPECT_TRUE(AssetStatus::IsNeedLoadingAsset());
  Step();
  EXPECT_TRUE(AssetStatus::HasLoadingAsset());
  Finish();
  EXPECT_TRUE(isDone && !AssetStatus::HasLoadingAsset());
  EXPECT_EQ(AssetStatus::GetLoadingProgress({"text", "sound", "bare", "none"}), 0.75f);
  EXPECT_EQ(AssetStatus::GetLoadingProgress({}), 1);

  Pool().DeleteZeroReferencedAsset();
  EXPECT_EQ(AssetStatus::GetActiveAssetDict().Count(), 2u);
  // Takes a counted reference, the one thing that sets text.u apart from tent.u at the scene
  // change.
  const Ref<Object> text = Get("text");
  Pool().OnBeforeEnterScene();
  EXPECT_THAT(AssetStatus::GetActiveAssetDict(), ElementsAre(Pair("text.u", ElementsAre("text.u"))));
  EXPECT_TRUE(text);
  EXPECT_THAT(TakeLog(), Lines(Unknown));
}

TEST_F(AssetRequestTest, TheEditorLogsThePathsThatAreAskedFor) {
  for (const int32_t platform : {11, 7}) {
    client.options.platform = platform;
    Restart();
    StartWithAll();
    std::string paths;
    Pool().WriteLog = Action<std::string_view>::Unowned([&](std::string_view path) { paths += path; });
    Get("text");
    Pool().PreloadAsset({"tent", "sound"}, nullptr);
    Pool().WriteLogForSP = false;
    Get("text");
    // The last Get is missing, since WriteLogForSP was off by then; on platform 11 nothing is
    // written at all.
    EXPECT_EQ(paths, platform == 7 ? "texttentsound" : "");
  }
}

TEST_F(AssetRequestTest, ARequestForALoadedAssetAllocatesOnlyItsAnswer) {
  StartWithAll();
  Ref<Object> object;
  std::vector<Ref<Object>> objects;
  const AssetAnswer<Object> hear = Hear(object);
  const auto hearAll =
      ObjectPool::ObjectsAction::Unowned([&](std::vector<Ref<Object>> found) { objects = std::move(found); });
  const ObjectPool::Paths paths = {"text", "sound", "tent"};
  const auto askForOne = [&] {
    Pool().GetObject("text", hear);
    Step();
  };
  const auto askForAll = [&] {
    Pool().GetObjects(paths, hearAll);
    Step();
  };
  // Loads the assets and lets the pool's buffers grow to their size, so the counts below see the
  // steady state only.
  for (int round = 0; round < 3; ++round) {
    askForOne();
    askForAll();
  }
  EXPECT_EQ(CountAllocations(askForOne), 0u);
  EXPECT_EQ(CountAllocations(askForAll), 1u);
  EXPECT_TRUE(object && objects.size() == 3);
}

TEST_F(AssetRequestTest, OnlyAPoolOutsideMemoryNeedsFolders) {
  // A file with the folder's name keeps the folder from being made, so a pool that tries must
  // complain.
  Files::Write(DataPath("RuntimeResource"), "no folder");
  Pool().IsRunInMemory = true;
  Start({}, {});
  EXPECT_THAT(TakeLog(), IsEmpty());
  Pool().IsRunInMemory = false;
  Start({}, {});
  EXPECT_THAT(TakeLog(), Lines("the folders of assets"));
}

TEST_F(AssetRequestTest, TheManifestAndTheStatusTellOfBundles) {
  PutText("near.u", "");
  Start({{"near.u"}, {"open.u", 0x8}, {"far.u", 0x80}},
        {{"Near", {"open.u", "far.u", "near.u"}}, {"Bare", {}}});
  const AssetManifest& manifest = AssetManifest::Instance();
  EXPECT_THAT(manifest.GetDependAssetPhysicalPathList("Near"), ElementsAre("open.u", "far.u", "near.u"));
  // The last bundle listed is the path's own; without any the answer is empty.
  EXPECT_EQ(manifest.ConvertPathToPhysicalPath("Near"), "near.u");
  EXPECT_EQ(manifest.ConvertPathToPhysicalPath("Bare"), "");
  EXPECT_THAT(manifest.GetDependAssetPhysicalPathList("None"), IsEmpty());
  EXPECT_EQ(manifest.ConvertPathToPhysicalPath("None"), "");
  EXPECT_THAT(TakeLog(), Lines(Unknown, Unknown));

  // Of these three only far.u, marked 0x80, counts as absent; a name the manifest doesn't know is
  // taken to be there.
  EXPECT_TRUE(AssetStatus::ExistsInLocal("near.u") && AssetStatus::ExistsInLocal("none.u"));
  EXPECT_FALSE(AssetStatus::ExistsInLocal("far.u"));
  TakeInfo();
  Pool().GetObject("Near", Action<Ref<Object>>::Unowned([](Ref<Object>) {}));
  AssetStatus::LogReference();
  // The references are counted without waiting for a frame. far.u has none, and the lines go by
  // name, not in the order of the list.
  EXPECT_THAT(TakeInfo(), ElementsAre("LogReferenceCount: near.u  1", "LogReferenceCount: open.u  1"));
}
}  // namespace
