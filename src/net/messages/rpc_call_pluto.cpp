#include "net/messages/rpc_call_pluto.h"

#include <utility>
#include <vector>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "net/definitions/define_parse_exception.h"
#include "net/log/communication_statistics.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/msgid_type.h"

using foundation::Format, foundation::FormatArgument;
using platform::List, platform::Value;

namespace {
struct CallFaults : foundation::Names<CallFaults> {
  const std::string NoEntityToCall = Text(211);
  const std::string WrongArgumentCount = Text(212);
  const std::string NoEntityThatIsCalled = Text(213);
  const std::string UnknownFunction = Text(214);
};

// Reads an argument where it stays. To move a `Value` takes as long as to read it.
struct ArgumentInPlace {
  operator Value() const { return type.Decode(reader); }

  const VObject& type;
  net::MessageReader& reader;
};

// The values of a call, as the message log shows them.
std::vector<FormatArgument> ValuesOf(const EntityDefMethod& method, const List& arguments) {
  std::vector<FormatArgument> values = {method.FuncID, method.FuncName};
  values.insert(values.end(), arguments.begin(), arguments.end());
  return values;
}
}  // namespace

std::string RpcCallPluto::Encode(const EntityDefMethod& svrMethod, bool toCell, const List& args) {
  const CallFaults& faults = CallFaults::Instance();
  const auto& types = svrMethod.ArgsType;
  if (!CurrentEntity()) throw DefineParseException(Format(faults.NoEntityToCall));
  if (args.size() != types.size()) {
    throw DefineParseException(
        Format(faults.WrongArgumentCount, svrMethod.FuncID, types.size(), args.size()));
  }

  const MSGIDType id =
      toCell ? MSGIDType::BASEAPP_CLIENT_RPC2CELL_VIA_BASE : MSGIDType::BASEAPP_CLIENT_RPCALL;
  net::MessageWriter message;
  message.Push(id);
  message.Push(svrMethod.FuncID);
  for (size_t i = 0; i < args.size(); ++i) types[i]->Encode(args[i], message);
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::Send(id, ValuesOf(svrMethod, args));
  return EndPluto(message);
}

void RpcCallPluto::DoDecode(net::MessageReader& reader) {
  const auto funcID = reader.Read<uint16_t>();
  const std::shared_ptr<EntityDef>& entity = CurrentEntity();
  if (!entity) throw DefineParseException(Format(CallFaults::Instance().NoEntityThatIsCalled));
  method = entity->TryGetClientMethod(funcID);
  if (!method) {
    throw DefineParseException(Format(CallFaults::Instance().UnknownFunction, funcID, entity->Name));
  }

  arguments.clear();
  arguments.reserve(method->ArgsType.size());
  for (const VObject* type : method->ArgsType) arguments.emplace_back(ArgumentInPlace{*type, reader});
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Receive(MSGIDType::MSGID_CLIENT_RPC_RESP, ValuesOf(*method, arguments));
  }
  CommunicationStatistics::RecordRpcRespStatistics(method->FuncName, reader.Body());
}

// A listener may attach the client to another entity, or have the next call decoded.
void RpcCallPluto::HandleData() {
  const std::shared_ptr<EntityDef> entity = CurrentEntity();
  const List taken = std::move(arguments);
  EventDispatcher::TriggerEvent(RPCEvents::Instance().RPCResp, method->FuncName, taken);
}
