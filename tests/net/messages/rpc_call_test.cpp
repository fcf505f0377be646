/*
 * Sends and receives remote calls whose arguments are read and written by the types that the
 * method declares. Both directions need a current entity, which Attach sets; incoming method ids
 * are looked up among its client methods. A received call reaches listeners through RPCResp, and
 * OnCall notes it in heard.
 */
#include "foundation/events/event_names.h"
#include "net/codec/value_codecs.h"
#include "net/messages/message_test.h"
#include "net/messages/rpc_call_pluto.h"

namespace {
using platform::List, platform::Value;
using test::Raises, test::ToHex;
using testing::ElementsAre;

using CallAction = platform::Action<std::string_view, const List&>;

const EntityDefMethod Walk{7, "walk", {&VInt32::Instance(), &VBLOB::Instance()}};
const platform::Bytes Blob = platform::ToBytes("\x01\xFF");

class RpcCallTest : public test::MessageTest {
 protected:
  static void Attach(std::string_view typeName) {
    const auto type = std::make_shared<EntityDef>();
    type->Name = typeName;
    type->Client.Add({3, "stop", {}});
    type->Client.Add({4, "tell", {&VString::Instance(), &VBLOB::Instance(), &VInt8::Instance()}});
    Pluto::CurrentEntity() = type;
  }

  // The action runs before the call is noted, so calls that it receives itself come first in
  // heard.
  void OnCall(std::function<void()> action = [] {}) {
    EventDispatcher::AddEventListener(
        RPCEvents::Instance().RPCResp,
        CallAction::Unowned([this, action](std::string_view method, const List& arguments) {
          action();
          heard.push_back(foundation::Format("{0}({1})", method, Value(arguments)));
        }));
  }
};

TEST_F(RpcCallTest, GoesOutAsTheMethodDeclaresIt) {
  EXPECT_THAT([] { RpcCallPluto::Encode(Walk, false, {5, Blob}); }, Raises("No current entity"));
  Attach("Hero");
  EXPECT_EQ(ToHex(RpcCallPluto::Encode(Walk, false, {5, Blob})), "00 21 00 07 00 00 00 05 00 02 01 FF");
  EXPECT_THAT([] { RpcCallPluto::Encode(Walk, false, {5}); },
              Raises("Function 7 takes 2 arguments, 1 given"));
  EXPECT_THAT([] { RpcCallPluto::Encode(Walk, false, {5, 6}); }, Raises("int32 6 is no byte array"));
  // The flag picks message 00 23 instead of 00 21. The text "-2" is converted to the int32 that
  // the method declares.
  EXPECT_EQ(ToHex(RpcCallPluto::Encode(Walk, true, {"-2", Blob})), "00 23 00 07 FF FF FF FE 00 02 01 FF");

  // The calls that threw have left no lines.
  EXPECT_EQ(Recorded(),
            "SEND BASEAPP_CLIENT_RPCALL 7|walk|5|1,255\n"
            "SEND BASEAPP_CLIENT_RPC2CELL_VIA_BASE 7|walk|-2|1,255\n");
}

TEST_F(RpcCallTest, ComesInAsTheMethodDeclaresIt) {
  OnCall();
  EXPECT_THAT([] { Receive("00 05 00 03"); }, Raises("No current entity"));
  Attach("Hero");
  // Method 4 gets the text "hi", the two bytes 01 FF and the int8 FE, which is -2.
  Receive("00 05 00 04 00 02 68 69 00 02 01 FF FE");
  // Bytes behind the last declared argument are ignored.
  Receive("00 05 00 03 09 09");
  EXPECT_THAT([] { Receive("00 05 00 05"); }, Raises("Function 5 is not a client method of Hero"));
  // The int8 is missing, and the bytes that Receive puts behind the message must not be taken for
  // it.
  EXPECT_THAT([] { Receive("00 05 00 04 00 02 68 69 00 02 01 FF"); }, Raises("startIndex"));
  Receive("00 05 00 03");

  EXPECT_THAT(heard, ElementsAre("tell(hi,1,255,-2)", "stop()", "stop()"));
  EXPECT_THAT(Recorded(), testing::HasSubstr("RECV MSGID_CLIENT_RPC_RESP 4|tell|hi|1,255|-2\n"));
}

TEST_F(RpcCallTest, ReachesAllListenersWhateverTheFirstDoes) {
  Attach("Hero");
  OnCall([isFirst = true]() mutable {
    // The flag is cleared before the nested Receive, which comes back to this listener and would
    // otherwise go on without end.
    if (!std::exchange(isFirst, false)) return;
    Attach("Pet");
    Receive("00 05 00 03");
  });
  OnCall();
  Receive("00 05 00 04 00 02 68 69 00 02 01 FF FE");
  // Both listeners hear the nested stop first. Then both get tell with its arguments unchanged,
  // although the entity was replaced and another call was decoded in between.
  EXPECT_THAT(heard, ElementsAre("stop()", "stop()", "tell(hi,1,255,-2)", "tell(hi,1,255,-2)"));
}
}  // namespace
