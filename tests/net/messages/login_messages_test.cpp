/*
 * Encodes the login and reconnect requests and decodes their answers, comparing bytes, events and
 * the message log. The log has fewer fields than the messages: the word, the token and the key are
 * sent or told to listeners but do not appear in it.
 */
#include "net/messages/login_messages.h"

#include "foundation/events/event_names.h"
#include "net/messages/message_test.h"

namespace {
using test::Raises, test::ToHex;

using LoginMessagesTest = test::MessageTest;

// The texts are single letters: passport, word, token, key, digest.
TEST_F(LoginMessagesTest, AskTheServers) {
  const std::byte digest[] = {std::byte{0xAB}, std::byte{1}};
  const std::string texts[] = {"p", "w", ""};
  // The digest goes out as lower-case hex text, so the two bytes AB 01 become the four letters
  // "ab01", while the log shows them as 171,1.
  EXPECT_EQ(ToHex(CheckDefMD5Pluto::Encode(digest)), "00 1E 00 04 61 62 30 31");
  EXPECT_EQ(ToHex(LoginPluto::Encode("p", "w", "")), "00 1F 00 01 70 00 01 77 00 00");
  // Both forms send the same bytes, but this one logs none of the texts.
  EXPECT_EQ(ToHex(LoginPluto::Encode(texts)), "00 1F 00 01 70 00 01 77 00 00");
  // The byte FF is sent as it is, since these texts are not converted to UTF-8.
  EXPECT_EQ(ToHex(BaseLoginPluto::Encode("t\xFF", "d")), "00 20 00 02 74 FF 00 01 64");
  EXPECT_EQ(ToHex(ReConnectPluto::Encode(258, "k\xFF", "d")), "00 25 00 00 01 02 00 02 6B FF 00 01 64");

  EXPECT_EQ(Recorded(),
            "SEND CLIENT_CHECK_RESP 171,1\n"
            "SEND MSGID_LOGINAPP_LOGIN p|\n"
            "SEND MSGID_LOGINAPP_LOGIN \n"
            "SEND BASEAPP_CLIENT_LOGIN \n"
            "SEND MSGID_BASEAPP_CLIENT_RELOGIN \n");
}

TEST_F(LoginMessagesTest, TellWhatTheServersAnswer) {
  const RPCEvents& events = RPCEvents::Instance();
  Listen<DefCheckResult>(events.CheckDef);
  Listen<LoginResult>(events.Login);
  Listen<std::string_view, int32_t, std::string_view>(events.BaseLogin);
  Listen<int32_t, uint32_t>(events.ReConnectResp);
  Listen<>(events.DefuseLogin);

  Receive("00 14 01");
  Receive("00 01 0A");
  Receive("00 02 00 01 68 FF FE 00 02 74 FF");
  // The text announces 3 bytes and has 2, so no listener hears of it. Its RECV BYTE line is still
  // in the log, because Receive logs the bytes before decoding them.
  EXPECT_THAT([] { Receive("00 02 00 01 68 FF FE 00 03 74 FF"); }, Raises("3 bytes are announced"));
  Receive("00 15 03 00 00 01 02");
  // The event has no values and is noted as an empty text; the message also has no log line of its
  // own beyond its bytes.
  Receive("00 16 01");
  EXPECT_THAT(heard, testing::ElementsAre("1", "10", "h|65534|t\xFF", "3|258", ""));

  EXPECT_EQ(Recorded(),
            "RECV BYTE 00 14 01 \n"
            "RECV CLIENT_CHECK_RESP 1\n"
            "RECV BYTE 00 01 0a \n"
            "RECV MSGID_LOGINAPP_LOGIN 10\n"
            "RECV BYTE 00 02 \n"
            "RECV MSGID_CLIENT_NOTIFY_ATTACH_BASEAPP h|65534\n"
            "RECV BYTE 00 02 \n"
            "RECV BYTE 00 15 03 00 00 01 02 \n"
            "RECV MSGID_BASEAPP_CLIENT_RELOGIN 3|258\n"
            "RECV BYTE 00 16 01 \n");
}
}  // namespace
