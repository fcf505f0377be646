#include "resource/pool/animator_proxy.h"

#include "platform/animation/animator.h"
#include "resource/pool/asset_status.h"
#include "support/assets_test.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

class AnimatorProxyTest : public AssetsTest {
 protected:
  AnimatorProxyTest() {
    for (const std::string name : {"walk", "run"})
      Put(name + ".u", BundleWriter().Add(name, "controller", "{}"));
    PutText("text.u", "");
    Start({{"walk.u"}, {"run.u"}, {"text.u"}, {"lost.u"}},
          {{"walk", {"walk.u"}}, {"run", {"run.u"}}, {"text", {"text.u"}}, {"lost", {"lost.u"}}});
  }

  void Set(std::string_view path) {
    proxy->SetController(path, Action<>::Unowned([this, path] { heard += fmt::format("{} ", path); }));
  }
  std::string Current() const { return animator->GetController() ? animator->GetController()->name : ""; }

  const Ref<SceneObject> model = SceneObject::Create("model");
  const Ref<Animator> animator = model->Add<Animator>();
  const Ref<AnimatorProxy> proxy = model->Add<AnimatorProxy>();
  std::string heard;
};

TEST_F(AnimatorProxyTest, TheNewestControllerIsSet) {
  Set("walk");
  Set("run");
  Finish();
  EXPECT_EQ(Current(), "run");
  EXPECT_EQ(heard, "walk run ");
  Set("run");
  EXPECT_EQ(heard, "walk run run ");
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), ElementsAre(Pair("run.u", 1)));

  proxy->SetController("");
  Set("lost");
  Finish();
  EXPECT_EQ(Current(), "run");
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), ElementsAre(Pair("run.u", 1)));
  EXPECT_THAT(TakeLog(), Lines("lost.u", "lost not found!!"));

  Set("text");  // no controller
  Finish();
  EXPECT_EQ(Current(), "");
  EXPECT_EQ(heard, "walk run run lost text ");
}

TEST_F(AnimatorProxyTest, ItsReferenceEndsWithIt) {
  Set("walk");
  Finish();
  Set("run");
  Destroy(model);
  Finish();
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
  EXPECT_EQ(heard, "walk ");

  const Ref<SceneObject> hidden = SceneObject::Create("hidden");
  hidden->SetActive(false);
  hidden->Add<AnimatorProxy>()->SetController("walk");
  Finish();
  EXPECT_EQ(AssetStatus::GetAssetReferenceCountDict().size(), 1u);
  Destroy(hidden);  // it was never active
  Step();
  EXPECT_THAT(AssetStatus::GetAssetReferenceCountDict(), IsEmpty());
}
}  // namespace
