/*
 * Checks two asset loaders against the same kind of paths: ACTSimpleLoader answers from built-in
 * templates, while ACTRuntimeLoader answers from bundles that the test puts in place. Answer turns
 * whatever arrives into a flat list of names, so that order, clones and nulls can be compared at
 * once. In the bundle test, answers are read after Assets::Finish, and the reference count of
 * Fire.u then shows how requests, releases and an AssetSlot hold on to the bundle.
 */
#include "act/act_test.h"
#include "act/system/act_runtime_loader.h"
#include "act/system/act_simple_loader.h"
#include "platform/media/audio_clip.h"
#include "resource/pool/asset_slot.h"
#include "resource/pool/asset_status.h"
#include "support/assets_test.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;
using Paths = IACTAssetLoader::Paths;
using ActLoaders = ActTest;

// Notes the names of the objects that loaders give, and "-" for null.
class Answer {
 public:
  // The callbacks capture this without an owner, so the Answer has to outlive the requests it is
  // passed to.
  template <class T> ACT_VOID_OBJ<T> One() {
    return ACT_VOID_OBJ<T>::Unowned([this](Ref<T> object) { Add(object); });
  }
  template <class T> ACT_VOID_OBJS<T> Several() {
    return ACT_VOID_OBJS<T>::Unowned([this](const std::vector<Ref<T>>& objects) {
      for (const Ref<T>& object : objects) Add(object);
    });
  }
  AssetSlot::Fit Worn() {
    return AssetSlot::Fit::Unowned([this](const IACTAssetLoader::Paths&, const AssetSlot::Objects& assets) {
      for (const Ref<Object>& asset : assets) Add(asset);
      return true;
    });
  }

  std::vector<std::string> names;

 private:
  void Add(Ref<Object> object) {
    // An object that is not a SceneObject would be noted as "-" too, just like null.
    const Ref<SceneObject> found = object.As<SceneObject>();
    names.push_back(found ? found->GetName() : "-");
  }
};

TEST_F(ActLoaders, SimpleOnesTakeBuiltInTemplates) {
  // Only an extension of the last path part goes: "fire.high.prefab" keeps ".high", and the dot in
  // the folder "v1.2" is left alone although it is the last dot of the path.
  const std::pair<std::string_view, std::string_view> paths[] = {
      {"Assets/Resources/Fx/fire.prefab", "Fx/fire"},
      {"Fx/fire", "Fx/fire"},
      {"fire.high.prefab", "fire.high"},
      {"v1.2/fire", "v1.2/fire"},
  };
  for (const auto& [path, name] : paths) EXPECT_EQ(ACTSimpleLoader::GetResourcePath(path), name);

  ACTSimpleLoader simple;
  Answer answer;
  // The middle path has no template. It still takes its place in the answer, as null, so callers
  // can match objects to paths by index.
  Paths wanted = {"Assets/Resources/lantern.prefab", "Assets/Resources/Fx/none.prefab", "lantern"};
  simple.GetGameObjects(wanted, answer.Several<SceneObject>());
  simple.GetGameObject(wanted[1], answer.One<SceneObject>());
  EXPECT_THAT(answer.names, ElementsAre("Lantern(Clone)", "-", "Lantern(Clone)", "-"));
  EXPECT_THAT(TakeLog(),
              test::Lines("Fx/none -> is null !!!!", "Assets/Resources/Fx/none.prefab -> is null !!!!"));

  answer.names.clear();
  // GetObjects and GetObject give the template itself, hence no "(Clone)" in the names. The empty
  // callback below must be accepted and adds no name.
  simple.GetObjects(wanted, answer.Several<Object>());
  simple.GetObject(wanted[0], answer.One<Object>());
  simple.GetObject(wanted[0], {});
  simple.GetObject("Assets/Resources/Sound/Slash.ogg", ACT_VOID_OBJ<Object>::Unowned([](Ref<Object> sound) {
                     EXPECT_TRUE(sound.As<AudioClip>());
                   }));
  EXPECT_THAT(answer.names, ElementsAre("Lantern", "-", "Lantern", "Lantern"));
}

TEST_F(ActLoaders, OfTheGameCutThePathsOfTheActionData) {
  // The cut goes by length, not by where the folder stands: the third path merely contains
  // "Assets/Resources/", yet loses its first 17 characters, "old/Assets/Resour", which leaves
  // "ces/Fx/fire.prefab".
  const std::pair<std::string_view, std::string_view> paths[] = {
      {"Assets/Resources/Fx/fire.prefab", "Fx/fire.prefab"},
      {"Fx/fire.prefab", "Fx/fire.prefab"},
      {"old/Assets/Resources/Fx/fire.prefab", "ces/Fx/fire.prefab"},
  };
  for (const auto& [path, name] : paths) EXPECT_EQ(ACTRuntimeLoader::transformPath(path), name);

  using Assets = test::AssetsTest;
  Assets::Put("Fire.u", BundleWriter().Add("Fire", "template", "{}"));
  Assets::Start({{"Fire.u"}}, {{"Fx/fire.prefab", {"Fire.u"}}});
  ACTRuntimeLoader runtime;
  Answer answer;
  const Paths written = {"Assets/Resources/Fx/fire.prefab"};
  // Each call gets its own copy, because these calls rewrite the caller's list in place, as the
  // loop below checks.
  Paths callers = written, preloaded = written, mapped = written;
  runtime.GetGameObjects(callers, answer.Several<SceneObject>());
  runtime.PreloadAsset(preloaded, {});
  EXPECT_THAT(runtime.GetResMappings(mapped), ElementsAre("Fx/fire.prefab"));
  for (const Paths& cut : {callers, preloaded, mapped}) EXPECT_THAT(cut, ElementsAre("Fx/fire.prefab"));
  runtime.GetObject("Assets/Resources/Fx/fire.prefab", answer.One<Object>());
  Assets::Finish();
  EXPECT_THAT(answer.names, ElementsAre("Fire(Clone)", "Fire"));
  // Three requests have named the bundle, but the count equals the two objects delivered.
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().at("Fire.u"), 2);
  // The empty path is passed over, and the other one gives back a single reference.
  runtime.ReleaseAssets({"", "Assets/Resources/Fx/fire.prefab"});
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().at("Fire.u"), 1);

  answer.names.clear();
  // The slot takes a reference of its own, from 1 to 2, and gives it back when cleared.
  AssetSlot worn{answer.Worn(), runtime};
  worn.Want({"Assets/Resources/Fx/fire.prefab"});
  Assets::Finish();
  EXPECT_THAT(answer.names, ElementsAre("Fire"));
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().at("Fire.u"), 2);
  worn.Clear();
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().at("Fire.u"), 1);
}
}  // namespace
}  // namespace act
