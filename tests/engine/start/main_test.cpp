#include "engine/start/main.h"

#include "platform/core/not_built.h"
#include "platform/script/binding.h"
#include "start_up_fixture.h"
#include "support/screens.h"

namespace {
using namespace platform;
using enum RuntimePlatform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

struct Engine : Component {
  void OnFirstFrame() override { LoaderDriver::Instance()->LoadClient(); }
};

class Mains : public test::StartUpTest {
 protected:
  ~Mains() override { EXPECT_THAT(TakeProblems(), IsEmpty()); }

  void BootWithMain() {
    TypeRegistry::Instance().Replace<Engine, Component>("EngineDriver");
    Boot();
  }
  static bool HasReachedScripts() { return test::LoadingScreen::Tip() == "Preparing the login..."; }
};

// The list shrinks as services are built.
TEST_F(Mains, StartUpGoesOnWhereAServiceIsNotBuilt) {
  BootWithMain();
  ASSERT_TRUE(RunUntil(HasReachedScripts));
  EXPECT_THAT(NotBuilt::Logged(),
              ElementsAre("GraphicsQuality.SetScreenResolution", "ACTSystemAdapter.InitACTSystem", "CameraRTManager.Init",
                          "AudioManager.SetRootGameObject", "VestManager.GetInstance",
                          "ResourceMappingManager.Init", "ObjectPool.GetResMapping",
                          "DelayedConfig.InitConfig", "ObjectPool.DontDestroy", "GameAtlasUtils.Init",
                          "LuaDriver", "ScreenUtil", "ProjectionManager.GetInstance",
                          "ResourceMappingManager.LoadUI", "ShaderRuntimeLoader.Warmup"));
}
}  // namespace
