#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/host/host_recorder.h"
#include "sdk/platform_sdk_mgr.h"

namespace test {
// An SDK that notes what it is asked, as `QueryUpdate("")`, and answers as told or as the base class does.
struct RecordingSdk : PlatformSdkMgr {
  sdk::Value Call(const sdk::Operation& operation, const sdk::Values& arguments) override {
    std::vector<std::string> texts;
    for (const sdk::Value& argument : arguments) texts.push_back(platform::ToText(argument));
    calls.push_back(fmt::format("{}({})", operation.name, fmt::join(texts, ", ")));
    const auto told = answers.find(operation.name);
    return told == answers.end() ? PlatformSdkMgr::Call(operation, arguments) : told->second;
  }

  std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

  std::vector<std::string> calls;
  std::map<std::string_view, sdk::Value> answers;  // by the operation's name
};
}  // namespace test
