#pragma once

#include <string>
#include <string_view>

#include "foundation/text/text_utils.h"
#include "platform/host/host.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "standin/host/sdk_host.h"
#include "support/script_test.h"

namespace test {
// Scripts that have a manager as `sdk`, on an Android phone.
struct SdkTest : ScriptTest {
  SdkTest() { RunMain(""); }

  // From now on this one serves, on a new phone.
  static void Use(std::string_view manager) {
    standin::SdkHost::Install();
    DestroyNow(platform::Scenes::Find("phone"));
    platform::SceneObject::Create("phone")->Add(manager);
    Do("sdk = PlatformSdkMgr.Instance");
    TakeHostCalls();
  }

  static void Do(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  // What the expression is for a script.
  static std::string Ask(std::string_view expression) {
    Do(fmt::format("Record('', {})", expression));
    const std::string call = TakeCalls().back();
    return call.substr(1, call.size() - 2);
  }

  // "login(); showLog("hello")": the calls of the activity have no name before them.
  static std::string TakeHostCalls() {
    std::string calls;
    for (const platform::HostCall& call : platform::HostRecorder::Instance().TakeCalls())
      calls += (calls.empty() ? "" : "; ") + call.ToString();
    return foundation::ReplaceAll(calls, "activity.", "");
  }

  // The host tells something, and the client hears it.
  static void Hear(const std::string& message, std::optional<std::string> text = std::nullopt) {
    platform::Host::SendMessage("phone", message, std::move(text));
    Step();
  }
};
}  // namespace test
