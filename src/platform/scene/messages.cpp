#include "platform/scene/messages.h"

#include <algorithm>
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

void CallHandler(Component& component, std::span<const Overload* const> handlers, const List& arguments) {
  List all{Value(component)};
  all.insert(all.end(), arguments.begin(), arguments.end());
  for (const Overload* handler : handlers) {
    if (handler->Takes(all.size()) && handler->CallByMessage(all)) return;
  }
  for (const Overload* handler : handlers) {
    if (handler->parameters.size() == 1 && handler->CallByMessage(std::span(all).first(1))) return;
  }

  std::vector<std::string> given;
  for (const Value& argument : all) given.push_back(argument.Describe());
  throw Error(Overload::DescribeMisfit(handlers, given));
}
}  // namespace

void SceneObject::Call(std::string_view method, const List& arguments) {
  if (isTemplate) throw Error("\"{}\" is a template and takes no message", name);
  ComponentSnapshot receivers;
  for (const auto& component : components) receivers.Add(*component);

  bool isHandled = false;
  receivers.ForEach([&](Component& component) {
    std::vector<const Overload*> handlers = TypeRegistry::Instance().Of(component).FindOverloads(method);
    std::erase_if(handlers, [](const Overload* overload) { return !overload->isHandler; });
    if (handlers.empty()) return;
    isHandled = true;
    if (!component.IsAlive()) return;
    RunLogged([&] { return component.Describe(); }, [&] { CallHandler(component, handlers, arguments); });
  });
  if (!isHandled) EngineLog::Error(fmt::format("\"{}\" has no handler of the message \"{}\"", name, method));
}

void SceneObject::CallLater(std::string_view method, float seconds) {
  if (isTemplate) throw Error("\"{}\" is a template and takes no message", name);
  DelayedCall call{Seconds(seconds), Moment::Now(), this, std::string(method)};
  auto& waiting = Singleton<DelayedCalls>().waiting;
  const auto place = std::ranges::upper_bound(waiting, call.End(), {}, &DelayedCall::End);
  waiting.insert(place, std::move(call));
}

void RunDelayedCalls() {
  auto& [waiting, due] = Singleton<DelayedCalls>();
  std::ranges::copy_if(waiting, std::back_inserter(due), &DelayedCall::IsDue);
  std::erase_if(waiting, std::mem_fn(&DelayedCall::IsDue));
  for (const DelayedCall& call : due) {
    if (call.object) call.object->Call(call.method);
  }
  due.clear();
}
}  // namespace platform
