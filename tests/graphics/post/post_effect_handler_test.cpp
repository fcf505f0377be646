/*
 * Calls the handler for cameras in three states: never set up, set up twice, and holding a proxy
 * without the effects it looks for. The handler finds the effects through the camera it is given,
 * so a call must leave other cameras alone and pass over whatever is absent.
 */
#include "graphics/post/post_effect_handler.h"

#include "graphics/post/post_effects_test.h"

namespace graphics {
namespace {
using namespace platform;
using test::Lines;
using testing::IsEmpty;

using PostEffectHandlers = PostEffectsTest;

TEST_F(PostEffectHandlers, PassOverACameraThatWasNeverSetUp) {
  Camera& other = *SceneObject::Create("other")->Add<Camera>();
  // The second round shows that the message comes once for the camera, not with each call.
  for (int i = 0; i < 2; ++i) {
    effects.SetBloomEnabled(other, true);
    effects.PlayScreenWhite(other, 0, 1, 1, {}, false);
    EXPECT_FALSE(effects.GetPostEffectEnabled(other));
  }
  EXPECT_THAT(TakeInfo(), Lines("Camera of \"other\" has no post effects"));
  effects.SetRadialBlurEnabled(*eye, true);
  EXPECT_TRUE(effects.GetRadialBlurEnabled(*eye));
  effects.InitAll(other);
  // The blur was switched on for the other camera and must not carry over to this one.
  EXPECT_FALSE(effects.GetRadialBlurEnabled(other));
  EXPECT_TRUE(effects.GetPostEffectEnabled(other));
}

TEST_F(PostEffectHandlers, ASecondSetUpKeepsWhatIsThere) {
  const PostEffect& effect = Get<PostEffect>();
  effects.SetScreenWhiteEnabled(*eye, true);
  effects.InitAll(*eye);
  // A second component would lose the settings, so the same object has to be found again.
  EXPECT_EQ(&Get<PostEffect>(), &effect);
  EXPECT_TRUE(Get<ScreenWhite>().IsEnabled());
}

TEST_F(PostEffectHandlers, PassOverWhatTheCameraLacks) {
  Camera& bare = *SceneObject::Create("bare")->Add<Camera>();
  // The proxy looks for the effects when it is added and reports each absent one then. The calls
  // below must do nothing, and add no error of their own.
  bare.GetOwner().Add<PostEffectProxy>();
  EXPECT_THAT(TakeLog(), Lines("PostEffect is null!", "ScreenWhite is null!",
                               "[PostEffectProxy.Awake] ScreenFog is null!"));
  effects.SetBloomEnabled(bare, true);
  effects.SetRadialBlurEnabled(bare, true);
  effects.SetScreenWhiteColor(bare, Color::Black);
  effects.PlayRadialBlur(bare, {}, {}, 1, {}, false);
  effects.PlayScreenDark(bare, 0, 1, 1, {}, false);
  effects.PlayScreenWhite(bare, nullptr, nullptr, 1, {}, false);
  effects.PlayScreenWhite(bare, 0, 1, 1, {}, false);
  effects.PlayScreenFog(bare, {}, {}, 1, {}, false);
  Step();
  EXPECT_FALSE(effects.GetPostEffectEnabled(bare));
}
}  // namespace
}  // namespace graphics
