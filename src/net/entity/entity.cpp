/*
 * Gives entities their common behaviour: world state, transform, remote calls, and the lookup of
 * setters and handlers by name. ActionRpcCall sends only when BeginAction allows it, and an answer
 * that reaches RpcCallResp with the action's id ends the wait; all entities share one table of
 * waits. Setters and handlers are shared by class: an object takes the known set, or registers its
 * own and gives it to the class, and copies a shared set before adding to it.
 */
#include "net/entity/entity.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/table_text/script_value.h"
#include "foundation/text/small_utilities.h"
#include "foundation/text/text_utils.h"
#include "net/proxy/server_proxy.h"
#include "platform/core/singleton.h"
#include "platform/data/lua_table.h"
#include "platform/data/ordered_map.h"
#include "platform/types/type_registry.h"

using namespace platform;

namespace {
constexpr uint64_t LongestWaitMs = 5000;
// Must not be 0, which stands for no wait. As it does not change, no time passes without a clock,
// and a wait lasts until ClearWait ends it.
constexpr uint64_t TimeWithoutClock = 100'000;

// When each action was last sent, on the server's clock; 0 while none waits for its answer.
struct WaitDict : std::unordered_map<int32_t, uint64_t> {};

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, {}, foundation::ToLower, foundation::ToLower);
}

const Property& FindSetter(const Type& type, std::string_view name, const Shape& written) {
  const Property* property = type.FindProperty(name);
  if (!property) throw Error("{} has no such property", type.name);
  if (!property->isWritable) throw Error("{} does not let it be written", type.name);
  const std::string given = written.Name(), actual = property->shape->Name();
  if (given != actual) throw Error("{} has it as {}, not {}", type.name, actual, given);
  return *property;
}

// Null if there is none.
const Overload* FindHandler(const Type& type, std::string_view name) {
  const Overload* found = nullptr;
  for (const auto& method : type.methods) {
    if (!method->isHandler || !EqualsIgnoringCase(method->name, name)) continue;
    // Letter case is ignored, so two handlers that differ only in case clash too.
    // RegisterMethodDelegate logs this and registers neither.
    if (found) throw Error("{} has several handlers of {}", type.name, name);
    found = method.get();
  }
  return found;
}

std::shared_ptr<LuaTable> PackArguments(const List& args) {
  auto table = std::make_shared<LuaTable>();
  // Keys start at 1, as Lua counts.
  for (const Value& arg : args) table->Add(table->Count() + 1, foundation::FromScript(arg));
  return table;
}

const auto* FindIn(const auto& dictionary, std::string_view name) {
  const auto* found = dictionary.Find(name);
  return found ? *found : nullptr;
}
}  // namespace

// The objects of a class share them, but for one that adds its own.
struct Entity::Delegates {
  // Bare pointers into the types that TypeRegistry hands out, which must therefore outlast these
  // tables.
  OrderedMap<std::string, const Property*> setters;
  OrderedMap<std::string, const Overload*> handlers;
};

struct Entity::DelegatesByClass : std::unordered_map<std::type_index, std::shared_ptr<Delegates>> {};

void Entity::OnEnterWorld() {
  isInWorld = true;
  CommonUtils::SafeInvoke(OnEnterWorldCB);
}

void Entity::OnLeaveWorld() {
  isInWorld = false;
  CommonUtils::SafeInvoke(OnLeaveWorldCB);
}

void Entity::OnReuse(uint32_t) { isInWorld = true; }
void Entity::OnRelease() { isInWorld = false; }

void Entity::SetAttr(std::string_view, const Value&) {}
void Entity::SetAttrsByLuaTable(std::string_view) {}

void Entity::RpcCallResp(std::string_view, const List& args) {
  if (args.empty()) return;
  const Value& first = args.front();
  // An answer that starts with anything else names no action and ends no wait.
  if (!first.GetIf<int32_t>() && !first.GetIf<uint32_t>() && !first.GetIf<uint16_t>()) return;
  if (const auto actionId = first.To<int32_t>()) ClearWait(*actionId);
}

void Entity::SetEuler(Vector3 newEuler) { rotation = Quaternion::FromEuler(newEuler); }

Matrix Entity::localToWorldMatrix() {
  const auto& [x, y, z, w] = rotation;
  // Four zeros describe no rotation, so the default one takes their place. It is stored in the
  // entity, not just used for this matrix.
  if (x == 0 && y == 0 && z == 0 && w == 0) rotation = Quaternion();
  return Matrix::Compose(position, rotation, {1, 1, 1});
}

void Entity::RpcCall(std::string_view func, const List& args) { ServerProxy::Instance().RpcCall(func, args); }

void Entity::ActionRpcCall(std::string_view func, int32_t actionId, const List& args) {
  // Packed before BeginAction, so that an argument that raises does not start a wait for a call
  // that was never sent.
  const auto table = PackArguments(args);
  if (BeginAction(actionId)) RpcCall(func, {actionId, table});
}

void Entity::ListRpcCall(std::string_view func, int32_t actionId, const std::vector<int32_t>& args) {
  // Sent without asking BeginAction, so this call neither waits nor starts a wait.
  RpcCall(func, {actionId, PackArguments(List(args.begin(), args.end()))});
}

// Only registered actions wait at all. Registering one again leaves a running wait as it is.
void Entity::RegisterWait(int32_t actionId) { Singleton<WaitDict>().try_emplace(actionId, 0); }

void Entity::ClearWait(int32_t actionId) {
  auto& waitDict = Singleton<WaitDict>();
  // Set to 0 and not erased, since erasing would end the registration and the action would never
  // wait again.
  if (const auto wait = waitDict.find(actionId); wait != waitDict.end()) wait->second = 0;
}

// False if it must still wait. A clock that was set back makes the difference huge, which ends the wait.
bool Entity::BeginAction(int32_t actionId) {
  auto& waitDict = Singleton<WaitDict>();
  const auto wait = waitDict.find(actionId);
  if (!isOpenWait || wait == waitDict.end()) return true;

  uint64_t& last = wait->second;
  const uint64_t now = timeStamp ? timeStamp() : TimeWithoutClock;
  // With a last call at 10000, one at 12000 is refused and one at 15000 goes out, as 5000 is no
  // longer below the limit. A refused call leaves `last` alone, so repeated tries do not prolong
  // the wait.
  if (last != 0 && now - last < LongestWaitMs) {
    EventDispatcher::TriggerEvent(RPCEvents::Instance().RPCWait);
    return false;
  }
  last = now;
  return true;
}

// In each constructor the object is of that constructor's class.
bool Entity::TakeDelegatesOfClass() {
  const auto& all = Singleton<DelegatesByClass>();
  const auto known = all.find(typeid(*this));
  if (known == all.end()) return false;
  delegates = known->second;
  return true;
}

// The first set given for a class stays; emplace ignores later ones. From here on the set has two
// owners, so a further registration works on a copy.
void Entity::GiveDelegatesToClass() const { Singleton<DelegatesByClass>().emplace(typeid(*this), delegates); }

Entity::Delegates& Entity::GetOwnDelegates() {
  if (!delegates) {
    delegates = std::make_shared<Delegates>();
  } else if (delegates.use_count() > 1) {
    delegates = std::make_shared<Delegates>(*delegates);
  }
  return *delegates;
}

void Entity::RegisterPropertySetDelegate(const Shape& delegateType, std::string_view attrName) try {
  // A name that is already known, often from the class's set, skips the search and the copy.
  if (GetPropertySetDelegate(attrName)) return;
  const Type& type = TypeRegistry::Instance().Of(*this);
  const Property& setter = FindSetter(type, attrName, delegateType);
  GetOwnDelegates().setters.Add(attrName, &setter);
} catch (const std::exception& error) {
  LoggerHelper::Error("Entity属性Set函数委托设置失败 {0}\n{1}", attrName, error.what());
}

void Entity::RegisterMethodDelegate(std::string_view methodName) try {
  if (GetMethodDelegate(methodName)) return;
  const Type& type = TypeRegistry::Instance().Of(*this);
  // Having no handler is no error: nothing is registered or logged, and GetMethodDelegate gives
  // null for the name.
  if (const Overload* handler = FindHandler(type, methodName))
    GetOwnDelegates().handlers.Add(methodName, handler);
} catch (const std::exception& error) {
  LoggerHelper::Error("Entity方法委托设置失败 {0}", error.what());
}

const Property* Entity::GetPropertySetDelegate(std::string_view attrName) const {
  return delegates ? FindIn(delegates->setters, attrName) : nullptr;
}

const Overload* Entity::GetMethodDelegate(std::string_view methodName) const {
  return delegates ? FindIn(delegates->handlers, methodName) : nullptr;
}
