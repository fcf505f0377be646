/*
 * Drives the connection frame by frame and keeps a record of what comes in through it. The
 * listener's constructor sets the hooks and event handlers; from then on the handlers turn events
 * into lines of text, and arrivals and departures keep the map of others up to date, from which
 * TypeOf() answers. TakeNotes() hands the lines out and empties the list, so a note is seen once.
 */
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/system/system_config.h"
#include "foundation/text/packing.h"
#include "net/definitions/def_parser.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/records/attached_info.h"
#include "net/proxy/remote_proxy.h"
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

// Where the network plays alone, in the tour and in tests, these two take the places of the engine driver and
// the registry of entities.
namespace demo {
// Gives the connection its part of each frame.
struct ConnectionPump final : platform::Component {
  static constexpr int kFrameOrder = -80;

  void OnCreated() override { RPCMsgLogManager::SetRecord(SystemConfig::Instance().IsRecordRPCMsg); }
  void OnFrame() override {
    ServerProxy::Instance().Process();
    ServerProxy::Instance().Update();
  }
};

// Knows which entities are there, and notes what the network tells.
class EntityListener final : public platform::Object {
 public:
  EntityListener() {
    const RPCEvents& events = RPCEvents::Instance();
    // Both hooks work on others: an id is known from OnNew() until OnGone() or ForgetOthers().
    Pluto::GetEntity.Set(platform::Delegate<EntityType(uint32_t)>::Of<&EntityListener::TypeOf>(this));
    RemoteProxy::DestroyAllOtherServerEntities.Set(
        platform::Action<>::Of<&EntityListener::ForgetOthers>(this));

    EventDispatcher::AddEventListener<&EntityListener::OnAttached>(events.EntityAttached, this);
    EventDispatcher::AddEventListener<&EntityListener::OnNew>(events.AOINewEntity, this);
    EventDispatcher::AddEventListener<&EntityListener::OnGone>(events.AOIDelEntity, this);
    EventDispatcher::AddEventListener<&EntityListener::OnCall>(events.RPCResp, this);
    Hear<CellAttachedInfo>(events.EntityCellAttached, WithPlace);
    Hear<AttachedInfo>(events.AvatarAttriSync, Attributes);
    Hear<AttachedInfo>(events.OtherAttriSync, Attributes);
    // The loop goes over pointers because Hear() captures the name by reference. It must be the
    // string inside RPCEvents, as a copy in the loop would be gone when the event comes.
    for (const std::string* event : {&events.EntityPosSync, &events.EntityPosTeleport,
                                     &events.OtherEntityPosSync, &events.OtherEntityPosTeleport}) {
      Hear<CellAttachedInfo>(*event, Place);
    }
    for (const std::string* event :
         {&events.NetStatusEventBegin, &events.NetStatusEventEnd, &events.NetStatusEventClose,
          &events.ReConnectFailed, &events.ReConnectSucceeded, &events.ReConnectRejected,
          &events.DefuseLogin}) {
      // The lambda copies the pointer, not the loop variable, and the string it points to belongs
      // to RPCEvents.
      EventDispatcher::AddEventListener(*event,
                                        platform::Action<>::Of(Self(), [this, event] { Note(*event); }));
    }
  }

  // What it has heard since the last call, each with its event's name.
  std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }

  std::string playerType;                                 // empty until the client is attached
  std::map<uint32_t, std::shared_ptr<EntityDef>> others;  // in view

 private:
  using EntityType = std::shared_ptr<EntityDef>;

  platform::Ref<const Object> Self() const { return this; }

  // Without content the note is the bare name, with no space behind it.
  void Note(std::string_view event, std::string_view content = {}) {
    notes.push_back(content.empty() ? std::string(event) : fmt::format("{} {}", event, content));
  }
  // The record becomes text at once, so a note holds on to nothing of it. The event's name is
  // captured by reference and must live as long as the handler.
  template <class Record> void Hear(const std::string& event, std::string (*describe)(const Record&)) {
    EventDispatcher::AddEventListener(
        event, platform::Action<Record*>::Of(
                   Self(), [this, &event, describe](Record* info) { Note(event, describe(*info)); }));
  }

  // Joins the id and the properties with spaces, as "5 a b" for id 5 and properties that read "a"
  // and "b". An id of 0 is left out. Without id and properties the text stays empty, and
  // pop_back() must not be called on an empty string.
  static std::string Attributes(const AttachedInfo& info) {
    std::string text = info.id ? fmt::format("{} ", info.id) : "";
    for (const auto& property : info.props) text += property->ToString() + " ";
    if (!text.empty()) text.pop_back();
    return text;
  }
  static std::string Place(const CellAttachedInfo& info) {
    const std::string place = foundation::Format("{0}", info.Position());
    return info.id ? fmt::format("{} {}", info.id, place) : place;
  }
  static std::string WithPlace(const CellAttachedInfo& info) {
    return fmt::format("{} at {}", Attributes(info), foundation::Format("{0}", info.Position()));
  }

  // An unknown id gives null.
  EntityType TypeOf(uint32_t id) {
    const auto known = others.find(id);
    return known == others.end() ? nullptr : known->second;
  }
  void ForgetOthers() { others.clear(); }

  void OnAttached(BaseAttachedInfo* info) {
    // An attachment without an entity makes playerType empty again.
    playerType = info->entity ? info->entity->Name : "";
    Note(RPCEvents::Instance().EntityAttached, fmt::format("{} {}", playerType, Attributes(*info)));
  }
  void OnNew(const std::shared_ptr<CellAttachedInfo>& info) {
    // A record without an entity leaves no trace in others or in the notes, so TypeOf() finds no
    // null stored by this handler.
    if (!info->entity) return;
    // A second arrival with the same id replaces the first.
    others[info->id] = info->entity;
    Note(RPCEvents::Instance().AOINewEntity, fmt::format("{} {}", info->entity->Name, WithPlace(*info)));
  }
  void OnGone(uint32_t id) {
    // Erasing an unknown id changes nothing, but the departure is noted all the same.
    others.erase(id);
    Note(RPCEvents::Instance().AOIDelEntity, std::to_string(id));
  }
  void OnCall(std::string_view method, const platform::List& arguments) {
    // Note() puts a space before the content, so a call reads "count_resp (7)". A call without
    // arguments still shows its empty brackets.
    Note(method, fmt::format("({})", CommonUtils::PackList(arguments)));
  }

  std::vector<std::string> notes;
};
}  // namespace demo
