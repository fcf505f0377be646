/*
 * Delivers named messages to the handlers on an object's components, at once or after a delay.
 * TryCall takes a snapshot of the components, builds a message for each that has a handler of the
 * name, and lets CallHandler choose the overload. CallLater files a call in a list sorted by end
 * time, and RunDelayedCalls later sends what is due through the same path. Templates take no
 * messages by either way.
 */
#include "platform/scene/messages.h"

#include <algorithm>
#include <array>
#include <functional>
#include <iterator>
#include <utility>

#include "platform/core/singleton.h"
#include "platform/core/waits.h"
#include "platform/scene/component_snapshot.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"

namespace platform {
namespace {
struct DelayedCall {
  bool IsDue() const { return wait.IsOver(since); }
  double End() const { return wait.EndAfter(since); }

  Seconds wait;
  Moment since;
  Ref<SceneObject> object;
  std::string method;
};

struct DelayedCalls {
  std::vector<DelayedCall> waiting;  // by their ends
  std::vector<DelayedCall> due;
};

// The receiver, and then what it is told. Only long messages allocate.
class Message {
 public:
  // The receiver takes the first place, so up to two arguments fit into the array of three; a
  // third moves the whole message into the list.
  Message(Component& receiver, std::span<const Value> arguments) : count(arguments.size() + 1) {
    if (count > few.size()) many.resize(count);
    Value* const all = many.empty() ? few.data() : many.data();
    *all = receiver;
    std::ranges::copy(arguments, all + 1);
  }

  std::span<const Value> GetAll() const { return {many.empty() ? few.data() : many.data(), count}; }

 private:
  const size_t count;
  std::array<Value, 3> few;
  List many;
};

// The first handler that takes the whole message gets it; else the first that wants only the call.
void CallHandler(const Type& type, std::string_view method, std::span<const Value> message) {
  bool isDone = false;
  const auto offer = [&](std::span<const Value> part, bool isWhole) {
    type.ForEachOverload(method, [&](const Overload& handler) {
      const bool fits = isWhole ? handler.Takes(part.size()) : handler.parameters.size() == 1;
      // Once a handler has taken the message, `isDone` keeps the overloads that follow from being
      // called. For a message with the argument 5, a handler of receiver and number is tried
      // before one of the receiver alone.
      isDone = isDone || (handler.isHandler && fits && handler.CallByMessage(part));
    });
  };
  offer(message, true);
  if (!isDone) offer(message.first(1), false);
  if (isDone) return;

  // Reached only when no handler took the message. The error sets the handlers' signatures against
  // the values given.
  std::vector<const Overload*> handlers = type.FindOverloads(method);
  std::erase_if(handlers, [](const Overload* overload) { return !overload->isHandler; });
  std::vector<std::string> given;
  for (const Value& argument : message) given.push_back(argument.Describe());
  throw Error(Overload::DescribeMisfit(handlers, given));
}

bool HasHandler(const Type& type, std::string_view method) {
  bool isThere = false;
  type.ForEachOverload(method, [&](const Overload& overload) { isThere |= overload.isHandler; });
  return isThere;
}
}  // namespace

void SceneObject::Call(std::string_view method, const List& arguments) {
  if (!TryCall(method, arguments))
    EngineLog::Error(fmt::format("\"{}\" has no handler of the message \"{}\"", name, method));
}

bool SceneObject::TryCall(std::string_view method, std::span<const Value> arguments) {
  if (isTemplate) throw Error("\"{}\" is a template and takes no message", name);
  // A handler may add or destroy components, which would disturb a loop over the object's own
  // list.
  ComponentSnapshot receivers;
  for (const auto& component : components) receivers.Add(*component);

  bool isHandled = false;
  receivers.ForEach([&](Component& component) {
    const Type& type = TypeRegistry::Instance().Of(component);
    if (!HasHandler(type, method)) return;
    // Set before the call, so the result tells that a handler exists, not that it ran or
    // succeeded.
    isHandled = true;
    // A receiver earlier in the snapshot may have destroyed this one.
    if (!component.IsAlive()) return;
    RunLogged([&] { return component.Describe(); },
              [&] { CallHandler(type, method, Message(component, arguments).GetAll()); });
  });
  return isHandled;
}

void SceneObject::CallLater(std::string_view method, float seconds) {
  if (isTemplate) throw Error("\"{}\" is a template and takes no message", name);
  DelayedCall call{Seconds(seconds), Moment::Now(), this, std::string(method)};
  auto& waiting = Singleton<DelayedCalls>().waiting;
  // The upper bound puts a new call behind those with the same end. With ends 2, 3 and 3 waiting,
  // another 3 goes last, which keeps equal calls in the order they were asked.
  const auto place = std::ranges::upper_bound(waiting, call.End(), {}, &DelayedCall::End);
  waiting.insert(place, std::move(call));
}

void RunDelayedCalls() {
  auto& [waiting, due] = Singleton<DelayedCalls>();
  // The due calls leave `waiting` before the first one runs, because a handler may use CallLater
  // and change that list. A call it adds with no delay is therefore left for the next run.
  std::ranges::copy_if(waiting, std::back_inserter(due), &DelayedCall::IsDue);
  std::erase_if(waiting, std::mem_fn(&DelayedCall::IsDue));
  for (const DelayedCall& call : due) {
    // The object may have been destroyed during the wait or by a call just before; its message is
    // then dropped.
    if (call.object) call.object->Call(call.method);
  }
  due.clear();
}
}  // namespace platform
