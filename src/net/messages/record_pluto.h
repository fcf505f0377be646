#pragma once

#include <string>
#include <utility>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/msgid_type.h"
#include "net/messages/pluto.h"
#include "net/messages/records/attached_info.h"

namespace net {
// A message that is read into one record and lent to the listeners of one event. Without an event it is only
// read and logged.
template <MSGIDType Id, class Record, void (*Read)(MessageReader&, Record&),
          const std::string RPCEvents::*Event>
class RecordPluto : public Pluto {
 public:
  void DoDecode(MessageReader& reader) override {
    info = PlutoDataObjectPool::Get<Record>();
    Read(reader, *info);
    if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Receive(Id, {info->ToString()});
  }

  void HandleData() override {
    const Pooled<Record> lent = std::move(info);
    if constexpr (Event != nullptr) EventDispatcher::TriggerEvent(RPCEvents::Instance().*Event, lent.get());
  }

 protected:
  Pooled<Record> info;
};
}  // namespace net
