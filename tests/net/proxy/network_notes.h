#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/packing.h"
#include "net/definitions/def_parser.h"
#include "net/messages/records/attached_info.h"
#include "platform/core/object.h"

namespace test {
// Notes what the network tells of the player and of the line.
class NetworkNotes final : public platform::Object {
 public:
  NetworkNotes() {
    const RPCEvents& events = RPCEvents::Instance();
    EventDispatcher::AddEventListener<&NetworkNotes::OnAttached>(events.EntityAttached, this);
    EventDispatcher::AddEventListener<&NetworkNotes::OnAttributes>(events.AvatarAttriSync, this);
    EventDispatcher::AddEventListener<&NetworkNotes::OnCall>(events.RPCResp, this);
    for (const std::string* event :
         {&events.NetStatusEventBegin, &events.NetStatusEventEnd, &events.NetStatusEventClose,
          &events.ReConnectFailed, &events.ReConnectSucceeded, &events.ReConnectRejected,
          &events.DefuseLogin}) {
      const auto note = [this, event] { notes.push_back(*event); };
      EventDispatcher::AddEventListener(*event, platform::Action<>::Of(*this, note));
    }
  }

  // The notes since the last call: an event's name, or that of the server's call, and what came with it.
  std::vector<std::string> Take() { return std::exchange(notes, {}); }

 private:
  void OnAttached(BaseAttachedInfo* info) {
    Note("EntityAttached {} {}", info->entity->Name, info->id);
    AddAttributes(*info);
  }
  void OnAttributes(AttachedInfo* info) {
    Note("AvatarAttriSync");
    AddAttributes(*info);
  }
  void OnCall(std::string_view method, const platform::List& arguments) {
    Note("{} ({})", method, CommonUtils::PackList(arguments));
  }

  template <class... Args> void Note(fmt::format_string<Args...> format, Args&&... arguments) {
    notes.push_back(fmt::format(format, std::forward<Args>(arguments)...));
  }
  void AddAttributes(const AttachedInfo& info) {
    for (const auto& attribute : info.props) notes.back() += " " + attribute->ToString();
  }

  std::vector<std::string> notes;
};
}  // namespace test
