/*
 * Connects events of the client to global functions of the scripts. ForwardEvents registers the
 * listeners; when an event fires, its listener passes the argument to an overload of Tell, which
 * makes the script call. The overload decides the shape of that call: one value, three numbers for
 * a vector, or no argument at all for a check result. The function names are fields of one shared
 * instance, which the listeners refer to.
 */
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
  const std::string OnActionAllPackageFinish = Text(20099);
};

struct ScriptFunctions : foundation::Names<ScriptFunctions> {
  const std::string CSCALL_OnScreenResize = Text(20103);
  const std::string CSCALL_OnTouchScreen = Text(20104);
  const std::string CSCALL_OnSlideUp = "CSCALL_OnSlideUp";
  const std::string CSCALL_OnSlideDown = "CSCALL_OnSlideDown";
  const std::string CSCALL_OnTriggerSceneWaitingArea = Text(85);
  const std::string CSCALL_OnActionAllPackageFinish = Text(86);
  const std::string CSCALL_ON_CHECK_DEF_NOMATCH = Text(20117);
  const std::string CSCALL_ON_CHECK_DEF_NO_SERVICE = Text(20115);
};

void Tell(LuaState& scripts, const std::string& function, const auto& argument) {
  scripts.Call(function, argument);
}

// Chosen over the template above for a Vector3, because a plain function wins when both match
// equally well. The script gets three numbers instead of one object: (1, 2, 0) arrives as 1, 2, 0.
void Tell(LuaState& scripts, const std::string& function, const Vector3& place) {
  scripts.Call(function, place.x, place.y, place.z);
}

// The state is the listener's target, so that it leaves with it.
template <class Argument>
void Forward(LuaState& scripts, const std::string& event, const std::string& function) {
  // Captures the name by reference, so the string must outlive the listener. Pass a field of a
  // shared instance here, not a temporary.
  const auto tell = [&scripts, &function](Argument argument) { Tell(scripts, function, argument); };
  EventDispatcher::AddEventListener(event, Action<Argument>::Of(scripts, tell));
}

// One known result of the check: its name for the log and, for a failure, the error text and the
// script function to call. A null function marks a result that no script hears of.
struct CheckOutcome {
  DefCheckResult result;
  std::string_view name;
  std::string_view problem;
  const std::string ScriptFunctions::*function;
};

// A pointer to a member is a constant, so the table can be constexpr although the function names
// are strings made at run time.
constexpr CheckOutcome CheckOutcomes[] = {
    {DefCheckResult::ENUM_LOGIN_CHECK_SUCCESS, "ENUM_LOGIN_CHECK_SUCCESS", {}, nullptr},
    {DefCheckResult::ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH, "ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH",
     "检查DEF时MD5码不正确！", &ScriptFunctions::CSCALL_ON_CHECK_DEF_NOMATCH},
    {DefCheckResult::ENUM_LOGIN_CHECK_NO_SERVICE, "ENUM_LOGIN_CHECK_NO_SERVICE",
     "检查DEF时服务器链接不成功！", &ScriptFunctions::CSCALL_ON_CHECK_DEF_NO_SERVICE},
};

void Tell(LuaState& scripts, DefCheckResult result) {
  const auto* outcome = std::ranges::find(CheckOutcomes, result, &CheckOutcome::result);
  // A result without a row is logged as its bare number, and no script is called.
  if (outcome == std::end(CheckOutcomes))
    return LoggerHelper::Info("OnCheckDefMD5: {0}", static_cast<int>(result));
  // Success has no function and gives just the info line below. A mismatch first logs its problem
  // as an error and calls its script function.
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
  Forward<float>(scripts, ScreenEvents::Instance().ON_SCREEN_RESIZE, functions.CSCALL_OnScreenResize);
  Forward<Vector3>(scripts, touches.ON_TOUCH_SCREEN, functions.CSCALL_OnTouchScreen);
  Forward<Vector3>(scripts, touches.ON_SLIDE_UP, functions.CSCALL_OnSlideUp);
  Forward<Vector3>(scripts, touches.ON_SLIDE_DOWN, functions.CSCALL_OnSlideDown);
  Forward<std::string_view>(scripts, SceneEvents::Instance().TriggerSceneWaitingArea,
                            functions.CSCALL_OnTriggerSceneWaitingArea);
  Forward<bool>(scripts, Events::Instance().OnActionAllPackageFinish,
                functions.CSCALL_OnActionAllPackageFinish);
  // This does not go through Forward, since the function to call depends on the result and is
  // looked up in the table.
  const auto tellCheck = [&scripts](DefCheckResult result) { Tell(scripts, result); };
  EventDispatcher::AddEventListener(RPCEvents::Instance().CheckDef,
                                    Action<DefCheckResult>::Of(scripts, tellCheck));

  // Here the argument is itself the name of the script function, which is called without
  // arguments.
  const auto call = [&scripts](std::string_view function) { scripts.Call(function); };
  NetSocketManager::CallFunction.Set(Action<std::string_view>::Of(scripts, call));
}
}  // namespace lua_driver
