#include "lua/driver/forwarded_events.h"

#include <algorithm>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "net/messages/login_results.h"
#include "net/proxy/net_socket_manager.h"
#include "platform/math/vector.h"
#include "platform/script/lua_state.h"

namespace lua_driver {
namespace {
using namespace platform;

struct Events : foundation::Names<Events> {
  const std::string ActionAllPackageFinish = Text(20099);
};

struct ScriptFunctions : foundation::Names<ScriptFunctions> {
  const std::string OnScreenResize = Text(20103);
  const std::string OnTouchScreen = Text(20104);
  const std::string OnSlideUp = "CSCALL_OnSlideUp";
  const std::string OnSlideDown = "CSCALL_OnSlideDown";
  const std::string OnTriggerSceneWaitingArea = Text(85);
  const std::string OnActionAllPackageFinish = Text(86);
  const std::string OnCheckDefNoMatch = Text(20117);
  const std::string OnCheckDefNoService = Text(20115);
};

void Tell(LuaState& scripts, const std::string& function, const auto& argument) {
  scripts.Call(function, argument);
}

void Tell(LuaState& scripts, const std::string& function, const Vector3& place) {
  scripts.Call(function, place.x, place.y, place.z);
}

// The state is the listener's target, so that it leaves with it.
template <class Argument>
void Forward(LuaState& scripts, const std::string& event, const std::string& function) {
  const auto tell = [&scripts, &function](Argument argument) { Tell(scripts, function, argument); };
  EventDispatcher::AddEventListener(event, Action<Argument>::Of(scripts, tell));
}

struct CheckOutcome {
  DefCheckResult result;
  std::string_view name;
  std::string_view problem;
  const std::string ScriptFunctions::*function;
};

constexpr CheckOutcome CheckOutcomes[] = {
    {DefCheckResult::ENUM_LOGIN_CHECK_SUCCESS, "ENUM_LOGIN_CHECK_SUCCESS", {}, nullptr},
    {DefCheckResult::ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH, "ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH",
     "检查DEF时MD5码不正确！", &ScriptFunctions::OnCheckDefNoMatch},
    {DefCheckResult::ENUM_LOGIN_CHECK_NO_SERVICE, "ENUM_LOGIN_CHECK_NO_SERVICE",
     "检查DEF时服务器链接不成功！", &ScriptFunctions::OnCheckDefNoService},
};

void Tell(LuaState& scripts, DefCheckResult result) {
  const auto* outcome = std::ranges::find(CheckOutcomes, result, &CheckOutcome::result);
  if (outcome == std::end(CheckOutcomes))
    return LoggerHelper::Info("OnCheckDefMD5: {0}", static_cast<int>(result));
  if (outcome->function) {
    LoggerHelper::Error(outcome->problem);
    scripts.Call(ScriptFunctions::Instance().*outcome->function);
  }
  LoggerHelper::Info("OnCheckDefMD5: {0}", outcome->name);
}
}  // namespace

void ForwardEvents(LuaState& scripts) {
  const ScriptFunctions& functions = ScriptFunctions::Instance();
  const TouchEvents& touches = TouchEvents::Instance();
  Forward<float>(scripts, ScreenEvents::Instance().ON_SCREEN_RESIZE, functions.OnScreenResize);
  Forward<Vector3>(scripts, touches.ON_TOUCH_SCREEN, functions.OnTouchScreen);
  Forward<Vector3>(scripts, touches.ON_SLIDE_UP, functions.OnSlideUp);
  Forward<Vector3>(scripts, touches.ON_SLIDE_DOWN, functions.OnSlideDown);
  Forward<std::string_view>(scripts, SceneEvents::Instance().TriggerSceneWaitingArea,
                            functions.OnTriggerSceneWaitingArea);
  Forward<bool>(scripts, Events::Instance().ActionAllPackageFinish, functions.OnActionAllPackageFinish);
  const auto tellCheck = [&scripts](DefCheckResult result) { Tell(scripts, result); };
  EventDispatcher::AddEventListener(RPCEvents::Instance().CheckDef,
                                    Action<DefCheckResult>::Of(scripts, tellCheck));

  const auto call = [&scripts](std::string_view function) { scripts.Call(function); };
  NetSocketManager::CallFunction.Set(Action<std::string_view>::Of(scripts, call));
}
}  // namespace lua_driver
