#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/messages/records/attached_info.h"
#include "support/game_test.h"

namespace test {
// An entity that notes its hooks, "5 OnInit, ", and lets a test act inside them.
class Actor : public Entity {
 public:
  struct Stage {
    std::string notes;
    std::map<std::string, std::function<void(Actor&)>, std::less<>> acts;  // by hook
  };
  static Stage& GetStage();
  static void RegisterType();

  Actor();

  void OnInit() override { Note("OnInit"); }
  void OnEnterWorld() override { Note("OnEnterWorld"); }
  void OnLeaveWorld() override { Note("OnLeaveWorld"); }
  void OnReuse(uint32_t) override { Note("OnReuse"); }
  void OnRelease() override { Note("OnRelease"); }
  void OnEnterSpace() override { Note("OnEnterSpace"); }
  void OnLeaveSpace() override { Note("OnLeaveSpace"); }
  void OnCellAttached() override { Note("OnCellAttached"); }
  void SetAttr(std::string_view name, const platform::Value& value) override;
  void SetAttrsByLuaTable(std::string_view chunk) override { Note("SetAttrs", chunk); }
  void RpcCallResp(std::string_view function, const platform::List&) override { Note(function); }
  void SetPosition(platform::Vector3 place) override;
  void SetRotation(platform::Quaternion turn) override;
  void Teleport(platform::Vector3 place) override;

  void SetLevel(uint16_t level) { Note("level", std::to_string(level)); }
  void OnHit(int32_t damage) { Note("OnHit", std::to_string(damage)); }

 private:
  void Note(std::string_view hook, std::string_view with = {});
};

// A registry with the sample definitions, whose monsters, pets and avatars are `Actor`s, and the servers'
// events for it.
class RegistryTest : public GameTest {
 protected:
  using Attributes = std::initializer_list<std::pair<std::string_view, platform::Value>>;

  RegistryTest();

  static std::string TakeNotes() { return std::exchange(Actor::GetStage().notes, ""); }
  static void On(std::string_view hook, std::function<void(Actor&)> act) {
    Actor::GetStage().acts.insert_or_assign(std::string(hook), std::move(act));
  }

  // A record as the network gives it.
  template <class Record>
  static std::shared_ptr<Record> Tell(uint32_t id, std::string_view type, Attributes attributes = {}) {
    std::shared_ptr<Record> record = PlutoDataObjectPool::Get<Record>();
    record->id = id;
    Fill(*record, type, attributes);
    return record;
  }
  static void Arrive(uint32_t id, std::string_view type, Attributes attributes = {});
  static void Attach(uint32_t id, std::string_view type, Attributes attributes = {});
  static void Leave(uint32_t id) { EventDispatcher::TriggerEvent(RPCEvents::Instance().AOIDelEntity, id); }

  EntityMgr& registry;

 private:
  static void Fill(AttachedInfo& record, std::string_view type, Attributes attributes);
};
}  // namespace test
