#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/data/value.h"
#include "platform/math/matrix.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

struct EntityDef;

namespace platform {
class Overload;
class Property;
class Transform;
struct Shape;
}  // namespace platform

// The client's side of an entity of the servers, and the base of all its classes. The registry of entities
// makes it and calls its hooks: `OnInit`, the first attributes, then `OnEnterWorld`; at the end
// `OnLeaveWorld`. An entity that goes to a pool gets `OnRelease` instead, and `OnReuse` when it comes back
// under another id.
class Entity : public platform::Object {
 public:
  virtual void OnInit() {}
  virtual void OnEnterWorld();
  virtual void OnLeaveWorld();
  virtual void OnReuse(uint32_t newId);
  virtual void OnRelease();
  virtual void OnEnterSpace() {}
  virtual void OnLeaveSpace() {}
  virtual void OnCellAttached() {}

  virtual void SetAttr(std::string_view attrName, const platform::Value& value);
  virtual void SetAttrs() {}
  virtual void SetAttrsByLuaTable(std::string_view luaTableStr);
  // A call of the server for which no handler is registered. If its first argument is the id of an action
  // that waits for its answer, this is the answer.
  virtual void RpcCallResp(std::string_view functionName, const platform::List& args);

  virtual void SetPosition(platform::Vector3 newPosition) { position = newPosition; }
  virtual void SetRotation(platform::Quaternion newRotation) { rotation = newRotation; }
  // In degrees.
  virtual void SetEuler(platform::Vector3 newEuler);
  virtual void Teleport(platform::Vector3 newPosition) { position = newPosition; }
  // Null while it has no object in the scene.
  virtual platform::Transform* GetTransform() const { return nullptr; }
  platform::Matrix localToWorldMatrix();

  // Calls the server, always for the entity that the client is attached to.
  void RpcCall(std::string_view func, const platform::List& args);
  // The server gets the action's id and a table of the arguments. An action that is registered to wait is
  // refused, with an event, until its answer has come or 5 s have passed.
  void ActionRpcCall(std::string_view func, int32_t actionId, const platform::List& args);
  // As `ActionRpcCall`, but never refused.
  void ListRpcCall(std::string_view func, int32_t actionId, const std::vector<int32_t>& args);
  // All entities share these waits.
  void RegisterWait(int32_t actionId);
  void ClearWait(int32_t actionId);

  // The constructor of a class names the attributes that are set through one of its properties, with the type
  // that this must have, and the server's calls that one of its own handlers takes, whatever the case of the
  // letters. Both are rows of the type registry. A class with many of them registers all at once, and only
  // its first object does it:
  //   RegisterForClass([this] { for (const auto& name : names) RegisterMethodDelegate(name); });
  void RegisterForClass(const auto& registerAll) {
    if (TakeDelegatesOfClass()) return;
    registerAll();
    GiveDelegatesToClass();
  }
  void RegisterPropertySetDelegate(const platform::Shape& delegateType, std::string_view attrName);
  void RegisterMethodDelegate(std::string_view methodName);
  // Null for a name that is not registered.
  //   if (const auto* setter = entity.GetPropertySetDelegate(name)) setter->Set(&entity, value);
  const platform::Property* GetPropertySetDelegate(std::string_view attrName) const;
  const platform::Overload* GetMethodDelegate(std::string_view methodName) const;

  uint32_t id = 0;
  uint64_t dbid = 0;
  std::string entityType;
  uint16_t typeId = 0;
  platform::Vector3 position;  // in metres
  platform::Quaternion rotation{0, 0, 0, 0};
  std::shared_ptr<EntityDef> entityDef;
  bool isInWorld = false;
  bool canBeAttached = true;  // takes its attributes anew when the client is attached to it again
  bool isOpenWait = true;     // its actions may be refused
  uint32_t cacheTag = 0;      // of the pool to which it goes; 0 is none
  uint32_t pet_eid = 0;
  uint32_t owner_id = 0;
  platform::Action<> OnEnterWorldCB;
  platform::Action<> OnLeaveWorldCB;
  // The server's clock, in milliseconds. The scripts set it.
  platform::Delegate<uint64_t()> timeStamp;

 private:
  struct Delegates;
  struct DelegatesByClass;

  bool BeginAction(int32_t actionId);
  bool TakeDelegatesOfClass();
  void GiveDelegatesToClass() const;
  Delegates& GetOwnDelegates();

  std::shared_ptr<Delegates> delegates;  // null without any
};
