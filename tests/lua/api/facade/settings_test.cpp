#include "audio/audio_manager.h"
#include "combat/equipment/equip_manager.h"
#include "foundation/time/timer_heap.h"
#include "graphics/quality/fps_util.h"
#include "graphics/quality/graphics_quality.h"
#include "lua/api/api_test.h"
#include "lua/api/bound_classes.h"
#include "lua/api/hooks.h"
#include "platform/core/display.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene.h"
#include "world/player/performace_manager.h"
#include "world/player/player_setting_manager.h"
#include "world/player/players_test.h"

namespace {
using namespace platform;

struct LuaFacadeSettings : test::ApiTest {};

TEST_F(LuaFacadeSettings, ReadAndSteerHowFastTheClientRuns) {
  FPSUtil::Shared() = {.fps = 28.5f, .averageFps = 19, .lowFps = true};
  Display::Instance().targetFrameRate = 24;
  Expect({
      {"local f = LuaFacade return f.GetFps(), f.GetAverageFps(), f.GetLowFps(), f.GetTargetFrameRate()",
       "28.5 19 true 24"},
      {"LuaFacade.SetLowFps(false) return LuaFacade.GetLowFps()", "false"},
      {"LuaFacade.SetTargetFrameRate(60) return LuaFacade.GetTargetFrameRate()", "60"},
      {"LuaFacade.SetPauseFps(1, true) LuaFacade.InitPauseFps({1, 2}, true)", ""},
      {"LuaFacade.SetMaxScreenPlayerCount(7) return LuaFacade.GetMaxScreenPlayerCount()", "7"},
      {"LuaFacade.SetMaxScreenMonsterCount(4)", ""},
      {"LuaFacade.SetDamageHandlerRunning(false)", ""},
      {"LuaFacade.OnAddTimerData('rain', 50) LuaFacade.OnAddTimerData('rain', 60)", ""},
      {"LuaFacade.OnDelTimerData('rain')", ""},
      {"return LuaFacade.PlayVideo(1, true)", ""},
  });
  EXPECT_EQ(Display::Instance().targetFrameRate, 60);
  EXPECT_EQ(PlayerSettingManager::GetInstance().maxScreenMonsterCount, 4);
  EXPECT_FALSE(PerformaceDamageHandler::Shared().isRunning);
  const TimerVAData rain{.remaincount = 1, .interval = 60, .usecount = 2};
  EXPECT_THAT(TimerHeap::timerDataList().Find("rain"), testing::Pointee(rain));
}

TEST_F(LuaFacadeSettings, KnowThreeLevelsOfDevices) {
  const std::pair<float, const char*> cases[] = {{60, "0"}, {40, "1"}, {25, "2"}, {10, "2"}};
  EXPECT_EQ(Run("return LuaFacade.GetAutoQualityLevel()"), "-1");
  for (const auto& [fps, level] : cases) {
    GraphicsQuality::SetAutoQualityLevelByFps(fps);
    EXPECT_EQ(Run("return LuaFacade.GetAutoQualityLevel()"), level) << fps;
  }
}

TEST_F(LuaFacadeSettings, TellWhetherTheFirstVideoPlays) {
  bool isPlaying = true;
  const auto ask = [&] { return isPlaying; };
  lua_api::IsPlayingVideo.Set(Delegate<bool()>::Unowned(ask));
  EXPECT_EQ(Run("return LuaFacade.IsPlayingVideo()"), "true");
  isPlaying = false;
  EXPECT_EQ(Run("return LuaFacade.IsPlayingVideo()"), "false");
}

struct LuaFacadeSounds : world::PlayersTest {
  LuaFacadeSounds() { AudioManager::Instance().SetRootGameObject(*SceneObject::Create("root")); }

  static size_t CountPlaying() {
    size_t count = 0;
    for (const Ref<AudioSource>& source : Scenes::FindAll<AudioSource>()) count += source->IsPlaying();
    return count;
  }
};

TEST_F(LuaFacadeSounds, BeginAndEnd) {
  const struct {
    const char* call;
    const char* answer;
    size_t playing;
  } cases[] = {
      {"PlayBgMusic(1, false, false)", "", 1},
      {"PlaySound(3)", "1", 2},
      {"StopSound(1)", "true", 1},
      {"StopSound(9)", "false", 1},
      {"PlaySound(3)", "1", 2},
      {"ResetAllSound()", "", 1},
      {"StopAllBgMusic()", "", 0},
  };
  Run("LuaFacade.SetSoundVolume(1)");
  for (const auto& [call, answer, playing] : cases) {
    EXPECT_EQ(Ask(fmt::format("LuaFacade.{}", call)), answer) << call;
    Finish();
    EXPECT_EQ(CountPlaying(), playing) << call;
  }
  EXPECT_EQ(Ask("LuaFacade.SetSoundVolume(0), LuaFacade.PlaySound(3)"), "nil 0");
}

struct LuaFacadeLook : world::PlayersTest {};

TEST_F(LuaFacadeLook, ReachesTheServerWithoutWhatThePlayerHides) {
  constexpr double SettlingSeconds = 4;
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  for (const int32_t piece : {130, 801, 901}) player->equipManager->AddEquip({.equipID = piece});
  const auto isTold = [&](std::string_view call) {
    const std::string last = player->facade;
    Run(call);
    Step(SettlingSeconds, 2);
    return player->facade != last;
  };
  EXPECT_TRUE(isTold(""));
  for (const char* what : {"MyManteau", "MyGuard", "MyWing", "AllPeopelGuard", "AllPeopelWing"}) {
    for (const int mode : {1, 0})
      EXPECT_TRUE(isTold(fmt::format("LuaFacade.SetHide{}({})", what, mode))) << what << mode;
  }
}

// Without the driver there is none.
using LuaFacadeWithoutDriver = test::WorldTest;

TEST_F(LuaFacadeWithoutDriver, GoesOnWithoutMusic) {
  LuaState lua;
  lua_api::BindClasses(lua);
  EXPECT_EQ(test::RunCase(lua, "LuaFacade.PlayBgMusic(1, false, false) return 'next'"), "next");
  EXPECT_THAT(TakeLog(), test::Lines("PlayBgMusic:"));
}
}  // namespace
