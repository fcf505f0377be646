/*
 * Makes the SDK enum, the manager classes and their members known to scripts by name. Members of
 * the base manager come mainly from the table of operations: a get_ name becomes a property, with
 * the set_ operation of the same ending as its setter, and other names become methods, all of them
 * done by CallForScript. Callbacks, handlers and fields have no such form and are bound to the C++
 * members by hand. The Android manager gets one handler for each host message on top of that.
 */
#include "sdk/register_types.h"

#include <algorithm>

#include "platform/script/binding.h"
#include "sdk/android/android_sdk_mgr.h"
#include "sdk/android/host_message.h"
#include "sdk/script_call.h"

namespace sdk {
namespace {
using namespace platform;
using Manager = PlatformSdkMgr;

constexpr std::string_view Getter = "get_", Setter = "set_";

// Null if no operation is called set_ and then exactly that property. For "level" only "set_level"
// matches, not "set_levelMax".
const Operation* FindSetter(std::string_view property) {
  const auto isIt = [&](const Operation& operation) {
    // The prefix is tested first because substr throws when its start lies beyond the end, as it
    // would for a name of three letters.
    return operation.name.starts_with(Setter) && operation.name.substr(Setter.size()) == property;
  };
  const auto found = std::ranges::find_if(Operation::All(), isIt);
  return found == Operation::All().end() ? nullptr : &*found;
}

void AddProperty(Rows<Manager>& rows, const Operation& getter) {
  const std::string_view name = getter.name.substr(Getter.size());
  // The lambda keeps a reference into Operation::All(), so those entries must stay in place as
  // long as scripts can read the property. A getter has to have a result: for a result type of
  // Nothing the tail is empty, and at(0) finds no element.
  const auto get = [&getter](Manager& manager) -> platform::Value {
    return CallForScript(manager, getter, {}).at(0);
  };
  const Operation* const setter = FindSetter(name);
  if (!setter) {
    rows.Property(name, get);
    return;
  }
  const auto set = [setter](Manager& manager, const platform::Value& value) {
    CallForScript(manager, *setter, Tail{{value}});
  };
  rows.Property(name, get, set);
}

// These two keep a callback first, so they have functions.
constexpr std::string_view WithCallback[] = {"Login", "SetLoginDataToSDK"};

// A set_ operation is passed over here since its getter takes it along in AddProperty. One without
// a getter is therefore not registered at all.
void AddOperations(Rows<Manager>& rows) {
  for (const Operation& operation : Operation::All()) {
    if (operation.name.starts_with(Getter)) {
      AddProperty(rows, operation);
    } else if (!operation.name.starts_with(Setter) &&
               std::ranges::find(WithCallback, operation.name) == std::end(WithCallback)) {
      // This refers to the entry of the table itself, not to a copy that ends with the loop.
      const auto call = [&operation](Manager& manager, const Tail& given) {
        return CallForScript(manager, operation, given);
      };
      rows.Method(operation.name, call);
    }
  }
}

void AddManager(TypeRegistry& types) {
  Rows<Manager> rows = types.Add<Manager, Component>("PlatformSdkMgr");
  AddOperations(rows);
  // Login and SetLoginDataToSDK are bound here only, as AddOperations leaves out the names in
  // WithCallback. A new operation that is bound by hand must be added to that list too, or its
  // name is registered twice.
  rows.Property("Instance", &Manager::Instance)
      .Method("Login", &Manager::Login)
      .Method("SetLoginDataToSDK", &Manager::SetLoginDataToSDK)
      .Method("SetSwitchAccountCB", &Manager::SetSwitchAccountCB)
      .Method("SetOnCheckPermissionSucessCB", &Manager::SetOnCheckPermissionSucessCB)
      .Method("SetTakePhotoHandler", &Manager::SetTakePhotoHandler)
      .Handler("OnTakePhotoFinished", &Manager::OnTakePhotoFinished);
  rows.Field("maxEnergyHandler", &Manager::maxEnergyHandler)
      .Field("webLoginHandler", &Manager::webLoginHandler)
      .Field("sdkTipHandler", &Manager::sdkTipHandler)
      .Field("voucherHandler", &Manager::voucherHandler)
      .Field("sdkLoginOkHandler", &Manager::sdkLoginOkHandler)
      .Field("wxShareResultHandler", &Manager::wxShareResultHandler)
      .Field("shareUrlHandler", &Manager::shareUrlHandler)
      .Field("isJustAutoLogin", &Manager::isJustAutoLogin)
      .Field("ActualserverInfo", &Manager::ActualserverInfo)
      .Field("m_isLoginDone", &Manager::m_isLoginDone);
}

// Start-up finds them by these names.
void AddAndroidManagers(TypeRegistry& types) {
  Rows<AndroidSdkMgr> rows = types.Add<AndroidSdkMgr, Manager>("AndroidSdkMgr");
  for (const HostMessage& message : HostMessage::All()) {
    const auto take = [&message](AndroidSdkMgr& manager, const std::optional<std::string>& text) {
      message.Take(manager, text);
    };
    rows.Handler(message.name, take);
  }
  types.Add<AndroidUsSdkMgr, AndroidSdkMgr>("AndroidUsSdkMgr");
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  types.AddEnum<PlatformSdkType>("PlatformSdkType", {{"None", PlatformSdkType::None},
                                                     {"AndroidFn", PlatformSdkType::AndroidFn},
                                                     {"AndroidKorea", PlatformSdkType::AndroidKorea},
                                                     {"IOS", PlatformSdkType::IOS},
                                                     {"IOSUS", PlatformSdkType::IOSUS},
                                                     {"IOSTw", PlatformSdkType::IOSTw}});
  // The Android managers name this type as their parent, so it goes first.
  AddManager(types);
  AddAndroidManagers(types);
}
}  // namespace sdk
