#include "sdk/android/host_call.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"

namespace sdk {
namespace {
using namespace platform;

// What the host may also get.
struct Fact {
  std::string_view name;
  Value (*get)(AndroidSdkMgr& manager);
};

constexpr Fact Facts[] = {
    {"UserID", [](AndroidSdkMgr& manager) -> Value { return manager.UserID; }},
    {"Uid", [](AndroidSdkMgr& manager) { return manager.Call(Operation::Get("get_Uid"), {}); }},
    {"ActualserverInfo", [](AndroidSdkMgr& manager) -> Value { return manager.ActualserverInfo; }},
    {"ShareImagePath", [](AndroidSdkMgr&) -> Value { return AndroidSdkMgr::ShareImagePath(); }},
};

// ---- Arguments ----

Value FindFact(AndroidSdkMgr& manager, std::string_view name) {
  if (name.starts_with('\'')) return std::string(name.substr(1, name.size() - 2));
  const auto found = std::ranges::find(Facts, name, &Fact::name);
  if (found == std::end(Facts)) throw Error("the SDK has no argument {}", name);
  return found->get(manager);
}

Values Arrange(const Request& request, const Parameters& wanted) {
  const Parameters& known = request.operation.parameters;
  Values arranged;
  size_t next = 0;
  for (const Parameter& parameter : wanted) {
    if (parameter.name == "...") {
      arranged.insert(arranged.end(), request.arguments.begin() + next, request.arguments.end());
      continue;
    }
    const auto place = std::ranges::find(known, parameter.name, &Parameter::name) - known.begin();
    if (place == std::ssize(known)) {
      arranged.push_back(FindFact(request.manager, parameter.name));
      continue;
    }
    next = place + 1;
    const Value& argument = request.arguments[place];
    const bool isWidened = parameter.type == Type::Long;
    arranged.push_back(isWidened ? Value(int64_t{std::get<int32_t>(argument)}) : argument);
  }
  return arranged;
}

// ---- Lines ----

// A missing text is an empty one.
foundation::FormatArgument ForLog(const Value& argument) {
  const auto convert = []<class T>(const T& value) -> foundation::FormatArgument {
    if constexpr (std::integral<T> || std::same_as<T, std::string>) return value;
    return "";
  };
  return std::visit(convert, argument);
}

void WriteLine(std::string_view format, const Request& request) {
  if (format.empty()) return;
  std::vector<foundation::FormatArgument> arguments;
  for (const Value& argument : request.arguments) arguments.push_back(ForLog(argument));
  arguments.push_back(request.manager.channel.managerName);
  LoggerHelper::Info(foundation::WithoutStack(foundation::FormatList(format, arguments)));
}

// ---- Answers ----

template <class T> Value ToValue(std::optional<T> answer) {
  return answer ? Value(*std::move(answer)) : Value();
}

// `ask` asks the host for a result of the type that it is given.
template <class Ask> Value TakeAnswer(Type type, const Ask& ask) {
  switch (type) {
    case Type::Bool: return ask.template operator()<bool>();
    case Type::Int: return ask.template operator()<int32_t>();
    case Type::Text: return ToValue(ask.template operator()<std::optional<std::string>>());
    default: return ToValue(ask.template operator()<std::optional<std::vector<std::string>>>());
  }
}
}  // namespace

std::string_view Request::Text() const {
  const auto* text = std::get_if<std::string>(&arguments.at(0));
  return text ? std::string_view(*text) : "";
}

Value HostCall::operator()(const Request& request) const {
  WriteLine(lineBefore, request);
  Value answer = Send(request);
  WriteLine(lineAfter, request);
  return answer;
}

Value HostCall::Send(const Request& request) const {
  const HostObject activity = HostObject::Activity();
  const Values given = Arrange(request, arguments);
  const Type type = request.operation.ResultType();
  if (type != Type::Nothing)
    return TakeAnswer(type, [&]<class T>() { return activity.CallWith<T>(method, given); });
  activity.CallWith(method, given);
  return {};
}

Value LogLine::operator()(const Request& request) const {
  WriteLine(format, request);
  return {};
}

Value HostField::operator()(const Request& request) const {
  if (request.arguments.empty())
    return TakeAnswer(request.operation.ResultType(), [this]<class T>() { return Read<T>(); });
  std::visit([this](const auto& value) { Config().SetField(name, value); }, request.arguments[0]);
  return {};
}

Value HostFlag::operator()(const Request&) const {
  if (EnginePropUtils::Instance().Platform != RuntimePlatform::Android) return false;
  try {
    const bool isOn = field.Read<bool>();
    LoggerHelper::Info("{0}{1}", line, isOn);
    return isOn;
  } catch (const HostError& error) {
    LoggerHelper::Except(error);
    return false;
  }
}
}  // namespace sdk
