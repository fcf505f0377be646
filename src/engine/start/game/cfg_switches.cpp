#include "engine/start/game/cfg_switches.h"

#include "act/actor/act_actor.h"
#include "act/system/act_logger.h"
#include "act/system/act_object_pool.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "foundation/text/value_parsers.h"
#include "foundation/upload/log_uploader.h"
#include "graphics/effects/material_tween.h"
#include "loader/screens/progress_bar.h"
#include "loader/update/version_manager.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/proxy/server_proxy.h"
#include "platform/core/instance_of.h"
#include "resource/delay/delayed_config.h"
#include "scene/loading/fading_floor.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "view/input/escape_response.h"
#include "world/entity/entity_lua_base.h"

namespace engine {
namespace {
using namespace platform;
using Texts = std::vector<std::string>;

// The parsers. One that gives nothing leaves the setting alone. An absent value is empty.
std::optional<bool> OnlyOn(std::string_view value) {
  return value == "1" ? std::optional(true) : std::nullopt;
}

std::optional<bool> OnlyOff(std::string_view value) {
  return value == "0" ? std::optional(false) : std::nullopt;
}

std::optional<bool> OnIfOne(std::string_view value) { return value == "1"; }
std::optional<bool> OnUnlessZero(std::string_view value) { return value != "0"; }

std::optional<bool> OnUnlessZeroOrAbsent(std::string_view value) {
  return value.empty() ? std::nullopt : OnUnlessZero(value);
}

template <class T> std::optional<T> Number(std::string_view value) {
  return foundation::TryParseNumber<T>(value);
}

// "a|b". No item is empty, since an empty one would be found in every text.
std::optional<Texts> Items(std::string_view value) {
  Texts items;
  for (const std::string_view item : foundation::Split(value, '|')) {
    if (!item.empty()) items.emplace_back(item);
  }
  return items.empty() ? std::nullopt : std::optional(items);
}

// The items with the empty ones among them: "a|" silences every error report.
std::optional<Texts> ItemsAndGaps(std::string_view value) {
  if (value.empty()) return std::nullopt;
  const std::vector<std::string_view> items = foundation::Split(value, '|');
  return Texts(items.begin(), items.end());
}

std::optional<Texts> List(std::string_view value) {
  return value.empty() ? std::nullopt : std::optional(CommonUtils::ParseList(value));
}

std::optional<ProgressBarInfo::Ids> ProgressIds(std::string_view value) {
  if (value.empty()) return std::nullopt;
  return CommonUtils::ParseMapIntString(value, {.keyValueSpriter = ':', .mapSpriter = ';'});
}

// The targets that are more than a member of a service.
void AddTweenColorScript(Ref<SceneObject> floor) {
  const auto brown = [](float alpha) { return Color{0.3529412f, 0.19607843f, 0, alpha}; };
  const Ref<TweenMaterialColor> tween = floor->Add<TweenMaterialColor>();
  tween->TargetProp = "_TintColor";
  tween->Duration = 5;
  tween->FadeInBeginValue = brown(1);
  tween->FadeInEndValue = brown(0.7f);
  tween->FadeOutBeginValue = brown(0.3f);
  tween->FadeOutEndValue = brown(0);
}

void UseFadeFloor(bool on) {
  FadingFloor& floor = FadingFloor::Instance();
  floor.UseFadeFloor = on;
  floor.AddTweenColorScript = Action<Ref<SceneObject>>::Of<&AddTweenColorScript>();
  floor.GetFadeFloorMat();
}

void SetMaxHandleDataTime(float seconds) {
  LoggerHelper::Info("MaxHandleDataTime: {0}", seconds);
  ServerProxy::Instance().SetHandlePerPackageSpaceTime(seconds);
}

void SetRefreshByPanels(bool on) { SortOrderedRenderAgent::Shared().refreshByPanels = on; }
void SetIsPlayerCanDelActor(bool on) { EntityLuaBase::Shared().IsPlayerCanDelActor = on; }

void SetUploadLogTimeGap(uint32_t milliseconds) {
  LoggerHelper::Info("UploadLogTimeGap: {0}", milliseconds);
  LogUploader::GetInstance().UploadLogTimeGap = milliseconds;
}

void AddNotLoadResources(const Texts& paths) {
  ACTObjectPool::Shared().NotLoadResources.insert(paths.begin(), paths.end());
}

void ForceHideFx(const Texts& types) {
  ACTActor::Switches& actors = ACTActor::Shared();
  actors.ForceHideFx = true;
  actors.HideFxType.insert(types.begin(), types.end());
  LoggerHelper::Info("ForceHideFx: {0}", SystemConfig::GetValueInCfg("ForceHideFx"));
}

void HandleEscape(bool /*on*/) { foundation::DriverHost::GetObject().Add<EscapeResponse>(); }

template <class Value> void Give(void target(Value), const auto& value) { target(value); }
template <class Service, class Member> void Give(Member Service::*target, const auto& value) {
  if constexpr (std::is_function_v<Member>) {
    (InstanceOf<Service>().*target)(value);
  } else {
    InstanceOf<Service>().*target = value;
  }
}

template <auto Parse, auto Target> void Set(std::string_view value) {
  if (const auto parsed = Parse(value)) Give(Target, *parsed);
}

constexpr struct {
  std::string_view key;
  void (*set)(std::string_view value);
} Switches[] = {
    {"UseFadeFloor", Set<OnlyOn, UseFadeFloor>},
    {"CanDelayLoading", Set<OnUnlessZeroOrAbsent, &DelayedConfig::SetCanDelayLoading>},
    {"RefreshByPanels", Set<OnUnlessZero, SetRefreshByPanels>},
    {"HideLoadingDelay", Set<Number<float>, &ProgressBar::HideDelay>},
    {"MaxHandleDataTime", Set<Number<float>, SetMaxHandleDataTime>},
    {"UploadLogWhiteList", Set<ItemsAndGaps, &LogUploader::SetWhiteList>},
    {"FixProgressIds", Set<ProgressIds, &ProgressBar::SetFixProgressIds>},
    {"OutterProgressIds", Set<ProgressIds, &ProgressBar::SetOutterProgressIds>},
    {"IsPlayerCanDelActor", Set<OnlyOff, SetIsPlayerCanDelActor>},
    {"UploadLogTimeGap", Set<Number<uint32_t>, SetUploadLogTimeGap>},
    {"EquipLogFlag", Set<OnIfOne, &ACTLogger::EquipLogFlag>},
    {"NotLoadResWhiteList", Set<Items, AddNotLoadResources>},
    {"ForceHideFx", Set<List, ForceHideFx>},
    {"HandleEscape", Set<OnlyOn, HandleEscape>},
};
}  // namespace

void ApplyCfgSwitches() {
  RPCMsgLogManager::SetRecord(SystemConfig::Instance().IsRecordRPCMsg);
  LogUploader::GetInstance().Paras = VersionManager::Instance()->LocalVersion->ToString();
  DelayedConfig::Instance().InitConfig();
  for (const auto& [key, set] : Switches) set(SystemConfig::GetValueInCfg(key));
}
}  // namespace engine
