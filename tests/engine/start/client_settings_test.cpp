// What the client takes from the cfg and from the device as it starts.

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "act/system/act_logger.h"
#include "act/system/act_object_pool.h"
#include "engine/start/game/binding_libraries.h"
#include "engine/start/game/cfg_switches.h"
#include "engine/start/game/logo.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/upload/log_uploader.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/version_manager.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "resource/delay/delayed_config.h"
#include "scene/loading/fading_floor.h"
#include "support/assets_test.h"
#include "support/boot_test.h"
#include "support/near.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "view/input/escape_response.h"
#include "world/entity/entity_lua_base.h"

namespace {
using namespace platform;

using test::AssetsTest;
using testing::Contains, testing::IsEmpty;

class ClientSettings : public test::BootTest {
 protected:
  ClientSettings() {
    StartBare();
    InstallScreens();
    VersionManager::Install();
    AssetsTest::Put("floor.u", BundleWriter().Add("Floor", "material", R"({"shader": "Model"})"));
    AssetsTest::Start({{"floor.u"}}, {{"Materials/FadeFloor.mat", {"floor.u"}}});
  }
  ~ClientSettings() override { EXPECT_THAT(TakeLog(), IsEmpty()); }

  static void SetCfg(std::string_view key, std::string_view value) {
    SystemConfig::Instance().CfgNodeData.Set(std::string(key), std::string(value));
  }
};

template <class Texts> std::string Joined(const Texts& texts) {
  return fmt::format("{}", fmt::join(texts, " "));
}

TEST_F(ClientSettings, EachCfgSwitchReachesItsServiceAndABadValueChangesNothing) {
  struct Case {
    const char* key;
    std::string (*read)();
    std::vector<std::pair<const char*, const char*>> settings;  // for each value, one after the other
  };
  const Case cases[] = {
      {"UseFadeFloor",
       [] { return fmt::to_string(FadingFloor::Instance().UseFadeFloor); },
       {{"", "false"}, {"1", "true"}}},
      {"RefreshByPanels",
       [] { return fmt::to_string(SortOrderedRenderAgent::Shared().refreshByPanels); },
       {{"0", "false"}, {"", "true"}}},
      {"HideLoadingDelay",
       [] { return fmt::to_string(ProgressBar::Instance()->HideDelay); },
       {{"soon", "700"}, {"250.5", "250.5"}}},
      {"UploadLogWhiteList",
       [] {
         const LogUploader& uploader = LogUploader::GetInstance();
         return fmt::format("{} {}", uploader.IsOnWhiteList("line lost"), uploader.IsOnWhiteList("other"));
       },
       {{"", "false false"}, {"timeout|lost", "true false"}, {"timeout|", "true true"}}},
      {"IsPlayerCanDelActor",
       [] { return fmt::to_string(EntityLuaBase::Shared().IsPlayerCanDelActor); },
       {{"", "true"}, {"0", "false"}}},
      {"UploadLogTimeGap",
       [] { return fmt::to_string(LogUploader::GetInstance().UploadLogTimeGap); },
       {{"-1", "1000"}, {"4000000000", "4000000000"}}},
      {"EquipLogFlag",
       [] { return fmt::to_string(ACTLogger::Instance().EquipLogFlag); },
       {{"1", "true"}, {"", "false"}}},
      {"NotLoadResWhiteList",
       [] { return Joined(ACTObjectPool::Shared().NotLoadResources); },
       {{"", ""}, {"b.prefab|a.prefab", "a.prefab b.prefab"}}},
      {"ForceHideFx",
       [] { return ACTActor::Shared().ForceHideFx ? Joined(ACTActor::Shared().HideFxType) : "shown"; },
       {{"", "shown"}, {"Monster,Avatar", "Avatar Monster"}}},
      {"HandleEscape",
       [] {
         const bool hears = static_cast<bool>(foundation::DriverHost::GetObject().Get<EscapeResponse>());
         return fmt::to_string(hears);
       },
       {{"0", "false"}, {"1", "true"}}},
      {"CanDelayLoading",
       [] { return fmt::to_string(DelayedConfig::Instance().CanDelayLoading()); },
       {{"", "true"}, {"0", "false"}, {"1", "true"}}},
  };
  for (const auto& [key, read, settings] : cases) {
    for (const auto& [value, setting] : settings) {
      SetCfg(key, value);
      engine::ApplyCfgSwitches();
      EXPECT_EQ(read(), setting) << key << " = " << value;
    }
  }
  EXPECT_EQ(LogUploader::GetInstance().Paras, VersionManager::Instance()->LocalVersion->ToString());
}

// These show nothing, but for what the log tells.
TEST_F(ClientSettings, TheOtherCfgSwitchesAreReadToo) {
  SetCfg("MaxHandleDataTime", "0.02");
  SetCfg("FixProgressIds", "5:1,30,0,7;six");
  SetCfg("OutterProgressIds", "7:1,99,8,365;eight");
  engine::ApplyCfgSwitches();
  EXPECT_THAT(TakeInfo(), Contains(testing::HasSubstr("MaxHandleDataTime: 0.02")));
  EXPECT_THAT(TakeLog(), test::Lines("not match: six", "not match: eight"));
}

TEST_F(ClientSettings, TheTintOfAFloorFades) {
  SetCfg("UseFadeFloor", "1");
  engine::ApplyCfgSwitches();
  ShaderDescription description;
  description.colors.Set("_TintColor", Color::White);
  const Ref<MeshRenderer> floor = SceneObject::Create("floor")->Add<MeshRenderer>();
  floor->SetSharedMaterial(Material::Create(Shader::FromDescription(description)));
  FadingFloor::Instance().AddTweenColorScript(floor->GetOwner());
  Run(2.5);
  EXPECT_THAT(floor->propertyBlock.GetColor("_TintColor"),
              test::IsNear(Color{90 / 255.0f, 50 / 255.0f, 0, 0.5f}, 0.02f));
}

TEST_F(ClientSettings, TheLogoFollowsTheCfg) {
  const std::string path = Folders::Instance().data + ConstString::Instance().LogoPath;
  int loaded = 0;
  EventDispatcher::AddEventListener("OnLogoLoaded", Action<>::Unowned([&] { ++loaded; }));
  server.Put("/logo.png", "new logo");
  const auto refresh = [&] {
    engine::OnGetLogo();
    Run(2);
    return Files::Read(path).value_or("none");
  };

  SetCfg("LogoUrl", server.Address() + "/logo.png");
  SetCfg("LogoMd5", MD5Utils::CreateMD5("new logo"));
  EXPECT_EQ(refresh(), "new logo");
  EXPECT_EQ(refresh(), "new logo");
  EXPECT_THAT(server.TakeRequests(), testing::SizeIs(1));

  server.Put("/logo.png", "newer logo");
  SetCfg("LogoMd5", MD5Utils::CreateMD5("newer logo"));
  EXPECT_EQ(refresh(), "newer logo");
  EXPECT_EQ(loaded, 2);

  server.SetFault("/logo.png", {.status = 404});
  SetCfg("LogoMd5", "another");
  EXPECT_EQ(refresh(), "newer logo");
  EXPECT_THAT(TakeLog(), test::Lines("(404)"));
  SetCfg("LogoUrl", "");
  EXPECT_EQ(refresh(), "none");
  EXPECT_EQ(loaded, 2);
}

TEST_F(ClientSettings, AMissingBindingLibraryCostsOnlyItsLine) {
  SystemConfig::Instance().DllPath = ContentPath("libraries/");
  engine::LoadBindingLibraries();
  EXPECT_THAT(TakeLog(), IsEmpty());
  Files::Delete(ContentPath("libraries/LuaRuntime.dll"));
  engine::LoadBindingLibraries();
  EXPECT_THAT(TakeLog(), test::Lines("LuaRuntime.dll is missing"));
}
}  // namespace
