/*
 * Turns what a script gives into the values of an operation, has the manager do it, and turns the
 * answer back. CallForScript checks the number of arguments and reads them all by the types of the
 * parameters before it calls the manager, so a bad argument raises while nothing has been done
 * yet. The tail that comes back holds one value, or none if the operation has no result.
 */
#include "sdk/script_call.h"

#include "platform/data/value.h"
#include "platform/script/int64.h"

namespace sdk {
namespace {
using ScriptValue = platform::Value;

template <class T> Value Take(const ScriptValue& given) {
  std::optional<T> value = given.To<T>();
  return value ? Value(*std::move(value)) : Value();
}

// Wherever a script's number becomes an integer, it is cut toward zero and wraps.
template <class T> Value TakeInteger(const ScriptValue& given) {
  // With int32_t, -2.7 becomes -2 and 4294967297 becomes 1. What is not held as a double goes
  // through Take, which may find no value.
  const auto* number = given.GetIf<double>();
  return number ? Value(static_cast<T>(platform::CutAndWrap(*number))) : Take<T>(given);
}

// No value for one that does not fit.
Value Read(Type type, const ScriptValue& given) {
  switch (type) {
    case Type::Bool: return Take<bool>(given);
    case Type::Int: return TakeInteger<int32_t>(given);
    case Type::Long: return TakeInteger<int64_t>(given);
    default: return Take<std::string>(given);
  }
}

Value Read(const Operation& operation, const Parameter& parameter, const ScriptValue& given) {
  Value value = Read(parameter.type, given);
  // Index 0 is the empty Value that Take gives when the conversion fails. Only a text may stay
  // empty, and only if the script gave none.
  const bool mayBeMissing = parameter.type == Type::Text && given.IsNone();
  if (value.index() == 0 && !mayBeMissing)
    throw platform::Error("{}: {} cannot be {}", operation.name, parameter.name, given.Describe());
  return value;
}

struct ToScript {
  ScriptValue operator()(std::monostate) const { return {}; }
  // A host object is not handed on: the script gets an empty value, as for no answer.
  ScriptValue operator()(const platform::HostObject&) const { return {}; }
  ScriptValue operator()(const std::vector<std::string>& texts) const {
    return platform::List(texts.begin(), texts.end());
  }
  ScriptValue operator()(const auto& value) const { return value; }
};
}  // namespace

platform::Tail CallForScript(PlatformSdkMgr& manager, const Operation& operation,
                             const platform::Tail& given) {
  if (given.size() != operation.parameters.size())
    throw platform::Error("{} takes {} arguments, not {}", operation.name, operation.parameters.size(),
                          given.size());
  Values arguments;
  // The size of arguments is also the index of the next one, and the check above keeps it in
  // range.
  for (const Parameter& parameter : operation.parameters)
    arguments.push_back(Read(operation, parameter, given[arguments.size()]));
  const Value answer = manager.Call(operation, arguments);
  platform::Tail results;
  if (operation.ResultType() != Type::Nothing) results.push_back(std::visit(ToScript(), answer));
  return results;
}
}  // namespace sdk
