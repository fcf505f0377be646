/*
 * Times how one server call gets from its bytes to a listener through Pluto, against reading the
 * same arguments by hand into a list. Both sides use the bytes of MakeCall. HandleCall first
 * registers the method's argument types and the listener, so the timed part is only Decode and
 * HandleData. The order of the arguments stands in three places, in MakeCall, in the type list and
 * in ReadByHand, and these must change together.
 */
#include "foundation/crypto/secrets.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/a10001.h"
#include "net/codec/type_mapping.h"
#include "net/messages/pluto.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
// A call of 60 bytes.
std::string MakeCall() {
  // The 60 bytes are 2 for the id, 2 for the method, 4 for the first number, 2 + 26 for the
  // counted text, 12 for three numbers, 4 for the float and 8 for the last one.
  net::MessageWriter call;
  call.Push(MSGIDType::MSGID_CLIENT_RPC_RESP);
  call.Push(uint16_t{0});
  call.Push(uint32_t{70'100});
  call.PushCounted("it jumps over the lazy dog");
  for (const int32_t number : {18'450, 320, -7'600}) call.Push(number);
  call.Push(1.5f);
  call.Push(int64_t{1'700'000'000});
  return std::string(call.Bytes());
}

// Keeps the compiler from treating the arguments as unused; it does no other work that would count
// for the measured side.
void Hear(std::string_view, const platform::List& arguments) { benchmark::DoNotOptimize(arguments.data()); }

void HandleCall(benchmark::State& state) {
  const bench::World world;
  a10001::LoadLocal();
  foundation::Secrets::Use("wireKey = 0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0");
  // FuncID must equal the 16-bit 0 that MakeCall writes behind the message id.
  EntityDefMethod method{.FuncID = 0, .FuncName = "jump_resp", .ArgsType = {}};
  for (const std::string_view type : {"UINT32", "STRING", "INT32", "INT32", "INT32", "FLOAT", "INT64"}) {
    method.ArgsType.push_back(&TypeMapping::GetVObject(type));
  }
  Pluto::CurrentEntity() = std::make_shared<EntityDef>();
  Pluto::CurrentEntity()->Client.Add(method);
  EventDispatcher::AddEventListener<&Hear>(RPCEvents::Instance().RPCResp);

  std::string call = MakeCall();
  for (auto _ : state) Pluto::Decode(call).HandleData();
}

void ReadByHand(benchmark::State& state) {
  const std::string call = MakeCall();
  for (auto _ : state) {
    // Reading starts at byte 4, behind the message id and the method number, which the baseline
    // does not look at.
    net::MessageReader reader(call, 4);
    platform::List arguments;
    // Room for all seven arguments, 1 + 1 + 3 + 1 + 1, is taken at once, so the list does not grow
    // while it is filled.
    arguments.reserve(7);
    arguments.push_back(reader.Read<uint32_t>());
    arguments.push_back(reader.ReadCounted());
    for (int i = 0; i < 3; ++i) arguments.push_back(reader.Read<int32_t>());
    arguments.push_back(reader.Read<float>());
    arguments.push_back(reader.Read<int64_t>());
    benchmark::DoNotOptimize(arguments.data());
  }
}

const bench::Row ServerCall({.name = "server_call",
                             .measured = HandleCall,
                             .atMost = 1.5,
                             .baseline = ReadByHand,
                             .baselineText = "its arguments read in place, by hand"});
}  // namespace
