#include "platform/host/host_recorder.h"

#include <fmt/format.h>

#include <utility>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct Spelling {
  std::string operator()(std::monostate) const { return "null"; }
  std::string operator()(bool flag) const { return flag ? "true" : "false"; }
  std::string operator()(int32_t number) const { return fmt::format("{}", number); }
  std::string operator()(int64_t number) const { return fmt::format("{}L", number); }
  std::string operator()(float number) const { return fmt::format("{}f", number); }
  std::string operator()(const std::string& text) const { return fmt::format("\"{}\"", text); }
  std::string operator()(const std::vector<std::string>& texts) const {
    return fmt::format("[{}]", fmt::join(texts, ", "));
  }
  std::string operator()(const HostObject& object) const {
    return object.GetClassName() + (object.GetNumber() ? fmt::format("#{}", object.GetNumber()) : "");
  }
};
}  // namespace

std::string ToText(const HostValue& value) { return std::visit(Spelling(), value); }

std::string HostCall::ToString() const {
  std::vector<std::string> spelled;
  for (const HostValue& argument : arguments) spelled.push_back(ToText(argument));
  return fmt::format("{}.{}({})", Spelling()(target), method, fmt::join(spelled, ", "));
}

HostRecorder& HostRecorder::Instance() { return Singleton<HostRecorder>(); }

void HostRecorder::AddClass(std::string_view className) {
  const std::lock_guard lock(mutex);
  classes.try_emplace(std::string(className));
}

void HostRecorder::SetField(std::string_view className, std::string_view field, HostValue value) {
  const std::lock_guard lock(mutex);
  classes[std::string(className)].fields[std::string(field)] = std::move(value);
}

void HostRecorder::Answer(std::string_view className, std::string_view method, HostValue answer) {
  AnswerWith(className, method, [answer = std::move(answer)](const HostCall&) { return answer; });
}

void HostRecorder::AnswerWith(std::string_view className, std::string_view method, Script script) {
  const std::lock_guard lock(mutex);
  classes[std::string(className)].methods[std::string(method)] = std::move(script);
}

void HostRecorder::MarkMissing(std::string_view className, std::string_view method) {
  AnswerWith(className, method, [](const HostCall& call) -> HostValue {
    throw HostError("the host has no method {}.{}", call.target.GetClassName(), call.method);
  });
}

std::vector<HostCall> HostRecorder::TakeCalls() {
  const std::lock_guard lock(mutex);
  return std::exchange(calls, {});
}

void HostRecorder::CheckClass(std::string_view className) {
  const std::lock_guard lock(mutex);
  if (!classes.contains(className)) throw HostError("the host has no class {}", className);
}

HostValue HostRecorder::Take(const HostCall& call, bool wantsResult) {
  std::unique_lock lock(mutex);
  calls.push_back(call);
  const auto& methods = classes[call.target.GetClassName()].methods;
  const auto known = methods.find(call.method);
  const Script script = known == methods.end() ? nullptr : known->second;
  lock.unlock();

  if (script) return script(call);
  if (wantsResult)
    throw HostError("the host has no answer to {}.{}", call.target.GetClassName(), call.method);
  return {};
}

HostValue HostRecorder::GetField(std::string_view className, std::string_view field) {
  const std::lock_guard lock(mutex);
  return FindField(className, field);
}

void HostRecorder::Write(std::string_view className, std::string_view field, HostValue value) {
  const std::lock_guard lock(mutex);
  HostValue& known = FindField(className, field);
  const auto isNull = [](const HostValue& text) { return std::holds_alternative<std::monostate>(text); };
  if (known.index() != value.index() && !isNull(known) && !isNull(value))
    throw HostError("the host's field {}.{} has another type", className, field);
  known = std::move(value);
}

HostValue& HostRecorder::FindField(std::string_view className, std::string_view field) {
  auto& fields = classes[std::string(className)].fields;
  const auto known = fields.find(field);
  if (known == fields.end()) throw HostError("the host has no field {}.{}", className, field);
  return known->second;
}

int32_t HostRecorder::CountObject() {
  const std::lock_guard lock(mutex);
  return ++objects;
}
}  // namespace platform
