#include "engine/start/game/main.h"

#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "audio/act_runtime_sound_player.h"
#include "audio/audio_manager.h"
#include "audio/bg_music_manager.h"
#include "config/lookups/combat_lookups.h"
#include "config/reload/reload_xml_manager.h"
#include "config/tables/xml_data_runtime_loader.h"
#include "config/tables/xml_manager.h"
#include "engine/core/cache/local_cache_helper.h"
#include "engine/core/constants/path_utils.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/world/async_mgr.h"
#include "engine/start/boot/game_loading.h"
#include "engine/start/boot/loader_driver.h"
#include "engine/start/game/binding_libraries.h"
#include "engine/start/game/cfg_switches.h"
#include "engine/start/game/device_facts.h"
#include "engine/start/game/logo.h"
#include "engine/start/game/service_hooks.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/default_language.h"
#include "loader/screens/progress_bar.h"
#include "lua/api/tools/inspectors.h"
#include "lua/driver/lua_driver.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/types/type_registry.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/vest_manager.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "ui/atlas/game_atlas_utils.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_rt_manager.h"
#include "view/input/screen_util.h"
#include "world/entity/entity_lua_base.h"
#include "world/entity/projection_manager.h"

using namespace platform;
using engine::StartMode;

namespace {
SceneObject& DriverObject() { return LoaderDriver::Instance()->GetOwner(); }

// The tables that fights need at once are opened here, while the player still waits.
void OpenConfigTables() {
  XMLManager::Instance().dataLoader = std::make_shared<XMLDataRuntimeLoader>();
  ReloadXmlManager::GetInstance().ReloadFromLocal();
  spell_state_helper::GetSpellStateData(0);
  XMLManager::buff();
  XMLManager::spell();
  XMLManager::spell_action();
}

void IgnoreTerrainCollisions() {
  const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
  const int terrain = Layers::NumberOf(layers.Terrain);
  for (const std::string* layer :
       {&layers.Pet, &layers.Avatar, &layers.Dummy, &layers.Monster, &layers.Actor})
    IgnoredLayerPairs::Set(Layers::NumberOf(*layer), terrain, true);
}

void KeepAndPreload(const ObjectPool::Paths& paths, const Action<>& callback) {
  ObjectPool::Instance().DontDestroy(paths);
  ObjectPool::Instance().PreloadAsset(paths, callback);
}

void PreloadNeededResources(const Action<>& callback) {
  KeepAndPreload({ProjectionManager::Texts::Instance().PROJECTION_PATH}, callback);
}

void PreloadLoginResources(const Action<>& callback) {
  const std::string panel =
      fmt::format("GUI/{}/Panel_Login/Panel_Login.prefab", SystemConfig::Instance().Language);
  ObjectPool::Instance().PreloadAsset(
      {"Scenes/1000/1000_p/1000.prefab", panel, "Characters/Avatar/101/101.prefab",
       "Characters/Avatar/102/102.prefab"},
      callback);
}

void SwitchSound(bool on) {
  AudioManager::Instance().SetAudioListenerEx(on);
  BgMusicManager::GetInstance().SetAudioSourceActive(on);
}
}  // namespace

Main::Main() {
  stepTime.Restart();
  InitBaseLibs(Action<>::Of<&Main::OnBaseLibsLoaded>(this));
}

void Main::InitBaseLibs(const Action<>& next) {
  LoggerHelper::Info("[Main] 正在初始化XmlData");
  constexpr const char* Line = "[{0}][Main] 加载代码库[Start]";
  switch (engine::GetStartMode()) {
    case StartMode::None: return;
    case StartMode::IPhone: return next();
    case StartMode::Android: LoggerHelper::Info(Line, "Android发布模式"); return next();
    default: break;
  }
  const SystemConfig& config = SystemConfig::Instance();
  LoggerHelper::Info(Line, config.ReleaseMode    ? "开发模式下--发布模式"
                           : config.isIphoneTest ? "IphoneTest模式"
                                                 : "开发模式");
  AsyncMgr::BeginInvoke(Action<>::Of<&engine::LoadBindingLibraries>(), next);
}

void Main::OnBaseLibsLoaded() {
  OpenConfigTables();
  LoggerHelper::Info("InitXmlData cost:{0}ms", stepTime.ElapsedMs());
  IgnoreTerrainCollisions();
  stepTime.Restart();
  ACTSystemAdapter::InitACTSystem(Action<>::Of<&Main::InitServices>(this));
}

void Main::InitServices() {
  ACTSystemDriver::GetInstance()->SoundPlayer = std::make_unique<ACTRuntimeSoundPlayer>();
  engine::SetControlHooks();
  engine::SetViewHooks();
  engine::SetInspectors();
  CameraRTManager::Init();
  EntityMgr::Instance().RegisterDefaultEntityType(TypeRegistry::Instance().Get(typeid(EntityLuaBase)));
  AudioManager::Instance().SetRootGameObject(DriverObject());
  VestManager::GetInstance();
  ResourceMappingManager::GetInstance().Init();
  LocalCacheHelper::InitCommonLocalCache();
  OpenPathLog();
  engine::ApplyCfgSwitches();
  LoggerHelper::Info("InitACTSystem cost:{0}ms", stepTime.ElapsedMs());
  Start();
}

void Main::OpenPathLog() {
  if (!EnginePropUtils::Instance().IsEditor || !SystemConfig::Instance().IsLogForSP) return;
  pathLog.emplace(LogWriter::Options::OfGame("/LogForSP"));
  ObjectPool::Instance().WriteLog = Action<std::string_view>::Of<&Main::LogPath>(this);
}

void Main::Start() {
  PreloadNeededResources(Action<>::Of<&Main::OnPreloaded>(this));
  RunLogged("the logo", engine::OnGetLogo);
  InspectingTool::Inspect(std::make_unique<InspectingNetState>(), DriverObject());
}

// The start-up video has its own sound, and the scripts wait for its end.
void Main::OnPreloaded() {
  LoaderDriver& driver = *LoaderDriver::Instance();
  if (!driver.pvPlaying) return StartScripts();
  SwitchSound(false);
  driver.pvCallback = Action<>::Of<&Main::OnVideoEnded>(this);
}

void Main::OnVideoEnded() {
  SwitchSound(true);
  PreloadLoginResources(Action<>::Of<&Main::StartScripts>(this));
}

void Main::StartScripts() {
  GameAtlasUtils::Init();
  engine::SetScriptHooks(*this);
  DriverObject().Add<LuaDriver>();
  DriverObject().Add<ScreenUtil>();
  ProjectionManager::GetInstance();
  ResourceMappingManager::GetInstance().LoadUI();
  ShaderRuntimeLoader::Warmup();
  ProgressBar::Instance()->UpdateTip(DefaultLanguage::GetString("load_login"));
  engine::TellScriptsOfDevice();
}

void Main::PreloadNeededResourcesEx() {
  KeepAndPreload({GameAtlasUtils::Instance().ATLAS_JSON_PATH, "Shader/UGUI/UGUI_IMAGEGREY.shader",
                  CameraManager::GetInstance().MAIN_CAMERA_PREFAB,
                  WaitingLoadResourceUIManager::Texts::Instance().WaitingLoadResourceUIPath,
                  PathUtils::Instance().UIFlowLightPath},
                 {});
}

void Main::Destroy() {
  if (pathLog) pathLog->Release();
}
