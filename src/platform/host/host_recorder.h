#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "platform/host/host.h"

namespace platform {
// With its type showing: `"gem"`, `3`, `120L`, `0.5f`, `true`, `null`.
std::string ToText(const HostValue& value);

struct HostCall {
  HostObject target;
  std::string method;
  std::vector<HostValue> arguments;

  // The call with the types showing: `activity.pay("gem", 3, 120L, 0.5f, true)`, `com.shop.Cart#1.clear()`.
  std::string ToString() const;
};

// The host of a headless client: it notes every call and answers as it was told to. A call that wants no
// result needs no telling. A class exists once anything was told of it. Any thread may use it.
class HostRecorder {
 public:
  using Script = std::function<HostValue(const HostCall&)>;

  // In place of the name of a class, and of a method.
  static constexpr std::string_view Activity = "activity";
  static constexpr std::string_view Constructor = "new";

  static HostRecorder& Instance();

  void AddClass(std::string_view className);
  void SetField(std::string_view className, std::string_view field, HostValue value);
  // Raises if the host has no such field. The client may have changed the value.
  HostValue GetField(std::string_view className, std::string_view field);
  void Answer(std::string_view className, std::string_view method, HostValue answer);
  // The script runs inside the call. It may send messages, and raise.
  void AnswerWith(std::string_view className, std::string_view method, Script script);
  void MarkMissing(std::string_view className, std::string_view method);

  // In their order, those that failed included.
  std::vector<HostCall> TakeCalls();

 private:
  friend class HostObject;

  struct KnownClass {
    std::map<std::string, HostValue, std::less<>> fields;
    std::map<std::string, Script, std::less<>> methods;
  };

  void CheckClass(std::string_view className);
  HostValue Take(const HostCall& call, bool wantsResult);
  void Write(std::string_view className, std::string_view field, HostValue value);
  HostValue& FindField(std::string_view className, std::string_view field);
  int32_t CountObject();

  std::mutex mutex;
  std::map<std::string, KnownClass, std::less<>> classes = {{std::string(Activity), {}}};
  std::vector<HostCall> calls;
  int32_t objects = 0;
};
}  // namespace platform
