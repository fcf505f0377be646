/*
 * Checks what the settings for quality, sound and shadows do to the systems behind them. Begin
 * starts over with a chosen device, a script calls LuaFacade, and the outcome is read from those
 * systems: DescribeQuality packs the picture into one string, and the sound case lists five
 * volumes. The shadow case builds on PlayersTest instead, as it needs a player with a model.
 */
#include "world/player/player_setting_manager.h"

#include "act/system/act_system_driver.h"
#include "audio/audio_state.h"
#include "graphics/post/post_effect_quality.h"
#include "graphics/quality/graphics_quality.h"
#include "graphics/quality/shader_quality.h"
#include "graphics/quality/shadow_manager.h"
#include "graphics/quality/water_quality.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/scene/scene.h"
#include "scene/loading/scene_mgr.h"
#include "support/script_test.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;

// A phone with a fine screen.
struct PlayerSettings : test::ScriptTest {
  static PlayerSettingManager& Settings() { return PlayerSettingManager::GetInstance(); }

  void Begin(int memoryMb = 4096, bool isEditor = false) {
    Restart();
    Device::Instance().memoryMb = memoryMb;
    Device::Instance().isEditor = isEditor;
    Display::Instance().SetResolution(2560, 1440, true, 0);
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    RunMain("");
  }
  // The letters are for graphics, post effects, water and shaders, followed by the driver's visual
  // quality, the height and the frame rate. In "MMLM2 810 30" the water has an L because whatever
  // isn't High is written so.
  static std::string DescribeQuality() {
    const auto name = [](auto level) {
      // Levels count down from the finest: 0 gives H, 1 gives M and 2 gives L.
      return std::string_view("HML").substr(static_cast<size_t>(level), 1);
    };
    const bool isWaterFine = WaterQuality::QualityLevel() == WaterQuality::Quality::High;
    return fmt::format("{}{}{}{}{} {} {}{}", name(GraphicsQuality::QualityLevel()),
                       name(PostEffectQuality::QualityLevel()), isWaterFine ? "H" : "L",
                       name(ShaderQuality::QualityLevel()), ACTSystemDriver::GetInstance()->CurVisualQuality,
                       Display::Instance().height, Display::Instance().targetFrameRate,
                       SceneMgr::Instance().IsLowModel() ? " bare" : "");
  }
};

TEST_F(PlayerSettings, GiveEachLevelOfQualityItsPicture) {
  // With 1500 MB level 0 gets the M picture at full 1080 lines, with 1501 MB or in the editor it
  // doesn't. A positive delta makes the level finer: 7 counts as 2, so +1 leads to 1, while -9
  // from 0 stops at 2. The largest int mustn't overflow on the way.
  const struct {
    const char* calls;
    const char* quality;
    int memoryMb = 4096;
    bool isEditor = false;
  } cases[] = {
      {"f.SetGameQuality(0)", "HHHH2 1080 30"},
      {"f.SetGameQuality(0)", "HHHH2 1080 30", 1501},
      {"f.SetGameQuality(0)", "MMLM2 1080 30", 1500},
      {"f.SetGameQuality(0)", "HHHH2 1080 30", 1500, true},
      {"f.SetGameQuality(1)", "MMLM2 810 30"},
      {"f.SetGameQuality(2)", "LLLL0 720 24 bare"},
      {"f.SetGameQuality(7)", "LLLL0 720 24 bare"},
      {"f.SetGameQuality(7) f.SetGameQualityDelta(1)", "MMLM2 810 30"},
      {"f.SetGameQuality(0) f.SetGameQualityDelta(-1)", "MMLM2 810 30"},
      {"f.SetGameQuality(0) f.SetGameQualityDelta(-9)", "LLLL0 720 24 bare"},
      {"f.SetGameQualityDelta(2147483647) f.SetGameQuality(0)", "HHHH2 1080 30"},
      {"f.SetGameQuality(2) f.SetGameQuality(1)", "MMLM2 810 30"},
      {"f.SetGameQuality(0) f.SetUseLowQuality()", "LLLL0 1080 30"},
      {"f.SetGameQuality(1) f.SetUseLowQuality() f.ResetCurQualityLevel()", "MMLM2 810 30"},
  };
  for (const auto& [calls, quality, memoryMb, isEditor] : cases) {
    Begin(memoryMb, isEditor);
    LuaDriver::Instance()->DoString(fmt::format("local f = LuaFacade {}", calls));
    EXPECT_EQ(DescribeQuality(), quality) << calls << " with " << memoryMb << " MB";
  }
}

TEST_F(PlayerSettings, MuteAndGiveTheVolumesBack) {
  Begin();
  const auto list = [] {
    const AudioState& state = AudioState::Instance();
    return std::vector{state.bgMusicVolume, state.uiVolume, state.battleVolume,
                       ACTSystemDriver::GetInstance()->soundVolume, state.speechVolume};
  };
  // The cases build on one another, as Begin isn't called between them. Closing stores the volumes
  // it finds, so a second close in a row stores zeros, and the reset then gives back those.
  const struct {
    const char* calls;
    std::vector<float> volumes;
  } cases[] = {
      {"f.SetMusicVolume(0.25) f.SetSoundVolume(0.5)", {0.25f, 0.5f, 0.5f, 0.5f, 1}},
      {"f.TempCloseMusicAndSoundVolume()", {0, 0, 0, 0, 1}},
      {"f.ResetMusicAndSoundVolume()", {0.25f, 0.5f, 0.5f, 0.5f, 1}},
      {"f.TempCloseMusicAndSoundVolume() f.TempCloseMusicAndSoundVolume()", {0, 0, 0, 0, 1}},
      {"f.ResetMusicAndSoundVolume()", {0, 0, 0, 0, 1}},
  };
  for (const auto& [calls, volumes] : cases) {
    LuaDriver::Instance()->DoString(fmt::format("local f = LuaFacade {}", calls));
    EXPECT_EQ(list(), volumes) << calls;
  }
}

TEST_F(PlayersTest, StandOnShadowsOfTheChosenKind) {
  Dress(Enter(), Guard);
  const auto hasSpot = [] {
    Step();
    // A child at x = -1000 is put away and doesn't count, one anywhere else is a spot in use.
    return std::ranges::any_of(Scenes::Find("ProjectionRoot")->GetChildren(), [](const auto& spot) {
      constexpr float Away = -1000;
      return spot->GetTransform().GetPosition().x != Away;
    });
  };
  // Mode 1 stands in the middle, so that the spot has to vanish and come back.
  for (const int mode : {0, 1, 2}) {
    Run(fmt::format("LuaFacade.SetRealTimeShadow({})", mode));
    EXPECT_EQ(hasSpot(), mode != 1);
    EXPECT_EQ(ShadowManager::QualityLevel() == ShadowManager::Quality::High, mode == 1);
  }
}
}  // namespace
}  // namespace world
