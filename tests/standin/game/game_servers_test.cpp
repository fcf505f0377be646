#include "standin/game/game_servers.h"

#include <mutex>
#include <thread>

#include "foundation/crypto/md5_utils.h"
#include "foundation/crypto/secrets.h"
#include "platform/core/mailbox.h"
#include "platform/files/files.h"
#include "platform/net/socket.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace standin {
namespace {
using platform::Files, platform::Socket;
using test::DataPath, test::FromHex, test::Raises, test::ToHex;
using testing::ElementsAre;

// Sixteen types, used for both echo_req and echo_resp so that the two have the same arguments in
// the same order. It is a macro because it is joined with the literals of `Definitions`.
#define EVERY_TYPE                                                                                           \
  "<A>STRING</A><A>INT8</A><A>UINT8</A><A>INT16</A><A>UINT16</A><A>INT32</A><A>UINT32</A><A>INT64</A>"       \
  "<A>INT64_UD</A><A>UINT64</A><A>FLOAT</A><A>FLOAT64</A><A>BOOL</A><A>BLOB</A><A>PB_BLOB</A><A>LUA_TABLE</" \
  "A>"

// A client that writes its bytes itself, and whose reader lies in wait for the server's.
class RawClient {
 public:
  // The thread starts in the body, when the socket, the mutex and the buffer that it uses have
  // been constructed.
  explicit RawClient(uint16_t port) : socket({{"127.0.0.1", port, false}}) {
    platform::Mailbox::Instance().Settle();
    reader = std::jthread([this] { Read(); });
  }
  // Closing the socket ends the wait in `Receive`. Without it the thread's own destructor, which
  // joins, could wait forever.
  ~RawClient() { socket.Close(); }

  bool IsConnected() const { return socket.IsConnected(); }
  void Send(std::string_view hex) { socket.Send(FromHex(hex)); }
  // Empties the buffer too, so a test sees only what has arrived since it last looked.
  std::string Take() {
    const std::lock_guard lock(mutex);
    return ToHex(std::exchange(received, {}));
  }

 private:
  // Runs on the reader's thread until `Receive` gives 0. The lock is held only while appending;
  // held during the wait, it would block `Take`.
  void Read() {
    std::array<char, 1000> piece;
    while (const size_t count = socket.Receive(piece)) {
      const std::lock_guard lock(mutex);
      received.append(piece.data(), count);
    }
  }

  Socket socket;
  std::mutex mutex;
  std::string received;
  // Declared last so that it is destroyed, and thereby joined, before the buffer and the mutex it
  // still may use.
  std::jthread reader;
};

class GameServersTest : public test::GameTest {
 protected:
  GameServersTest() {
    // A key that scrambles nothing, so that the bytes of these tests can be read.
    foundation::Secrets::Use("wireKey = 0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0");
    Files::MakeFolders(DataPath("content/files/data/entity_defs"));
    // The digest covers the texts of Avatar and Wolf in that order, the one in which the entities
    // file marks them with md5. The entities file itself doesn't count.
    std::string digested;
    for (const auto& [name, text] : Definitions) {
      Files::Write(DataPath(fmt::format("content/files/data/entity_defs/{}.xml", name)), text);
      if (name != "entities") digested += text;
    }
    digest = Counted(MD5Utils::CreateMD5(digested));
    // Created last, when the definitions are on disk.
    servers.emplace(DataPath("content"));
  }

  // A text on the wire: its length in two bytes, high byte first, then its characters. "Ann"
  // becomes 00 03 41 6E 6E.
  static std::string Counted(std::string_view text) {
    return fmt::format("{:02X} {:02X} {}", text.size() / 256, text.size() % 256, ToHex(text));
  }

  // Puts the header before a body: four bytes of length, which count the six of the header too,
  // and a serial number of 0. In hex a byte takes three characters but the last only two, so "00
  // 04" has (5 + 1) / 3 = 2 bytes and the length 8. A second message on the same connection may
  // need another serial number and is then written out by hand.
  static std::string Framed(const std::string& hex) {
    return ToHex(FromHex(fmt::format("{:08X}0000", 6 + (hex.size() + 1) / 3))) + " " + hex;
  }

  std::string Exchange(RawClient& client, std::string_view hex) {
    client.Send(hex);
    servers->Exchange();
    return client.Take();
  }

  // The messages that were heard, each with its connection and its number.
  std::vector<std::string> Heard() {
    std::vector<std::string> heard;
    for (const ClientMessage& message : servers->TakeReceived())
      heard.push_back(fmt::format("{} {} {}", message.connection, message.number, message.name));
    return heard;
  }

  // Logs in, connects to the game server and enters. What that answers waits to be taken.
  std::unique_ptr<RawClient> Enter() {
    // The login server's answer is a result of 9 bytes, followed by the hand-over: 8 bytes of
    // header and message number, then the address with 2 + 9. So the port lies at 9 + 8 + 11 = 28,
    // and the token fills the rest after its two bytes.
    RawClient visitor(servers->LoginPort());
    const std::string handOver = FromHex(Exchange(visitor, "00 00 00 0E 00 00 00 1F 00 04 41 6E 6E 61"));
    constexpr size_t PortPlace = 28;
    // The two bytes are converted singly because `ToHex` would put a space between them, at which
    // the number would end: "1F" and "90" must become "1F90", which is 8080.
    gamePort = std::stoi(ToHex(handOver.substr(PortPlace, 1)) + ToHex(handOver.substr(PortPlace + 1, 1)),
                         nullptr, 16);
    auto player = std::make_unique<RawClient>(gamePort);
    // The length 4C is 76: 8 bytes of header and message number, then token and digest with 34
    // each, two of them for the count.
    player->Send("00 00 00 4C 00 00 00 20 " + ToHex(handOver.substr(PortPlace + 2)) + " " + digest);
    servers->Exchange();
    return player;
  }

  // The tests rely on positions here. Types count from 1, so Avatar is 2 and Wolf 3. Properties
  // and methods count from 0 and include those that clients don't get: hp is 2 because of the note
  // before it, and count_req is 1 because of save.
  static constexpr std::pair<std::string_view, std::string_view> Definitions[] = {
      {"entities", "<Types><Hidden/><Avatar><md5/></Avatar><Wolf><md5/></Wolf></Types>"},
      {"Avatar",
       "<Avatar><Parent>Wolf</Parent>"
       "<Properties><name><Type>STRING</Type></name><note><Type>STRING</Type><Flags>BASE</Flags></note>"
       "<hp><Type>INT16</Type><Flags>CELL CLIENT</Flags></hp></Properties>"
       "<ClientMethods><count_resp><A>UINT32</A></count_resp><echo_resp>" EVERY_TYPE
       "</echo_resp></ClientMethods>"
       "<BaseMethods><save/><count_req><Exposed/><A>UINT32</A></count_req>"
       "<echo_req><Exposed/>" EVERY_TYPE "</echo_req><table_req><Exposed/><A>LUA_TABLE</A></table_req>"
       "</BaseMethods></Avatar>"},
      {"Wolf",
       "<Wolf><Properties><hp><Type>INT16</Type></hp></Properties>"
       "<CellMethods><howl_req><Exposed/><A>STRING</A></howl_req></CellMethods></Wolf>"},
  };

  std::string digest;
  // Set by `Enter`; tests that open further connections to the game server need one entry before.
  uint16_t gamePort = 0;
  std::optional<GameServers> servers;
};

// The whole way of a client: digest check, login, hand-over to the game server, attached avatar,
// and one call each way. The script waits for 5 and answers with 6.
TEST_F(GameServersTest, AClientLogsInIsHandedOverCallsAndIsCalled) {
  servers->Run(R"(
    wait_for("entry")
    local me = attach("Avatar", {hp = 7, name = "Ann"})
    me:call("count_resp", wait_for("count_req") + 1)
  )");

  RawClient visitor(servers->LoginPort());
  EXPECT_EQ(Exchange(visitor, "00 00 00 2A 00 00 00 1E " + digest), "00 00 00 09 00 00 00 14 00");
  EXPECT_THAT(
      Exchange(visitor, "00 00 00 12 00 00 00 1F 00 03 41 6E 6E 00 01 78 00 00"),
      testing::StartsWith("00 00 00 09 00 00 00 01 00 00 00 00 37 00 00 00 02 " + Counted("127.0.0.1")));

  const auto player = Enter();
  const std::string attach = player->Take();
  EXPECT_THAT(attach, testing::StartsWith("00 00 00 3F 00 00 00 03 00 20 "));
  // The end holds the type 2, the entity's id and the two attributes that were set: 0 is the name
  // with the text "Ann", 2 is hp with 7.
  EXPECT_THAT(attach, testing::EndsWith(" 00 02 00 08 00 00 00 00 00 01 00 00 00 03 41 6E 6E 00 02 00 07"));
  EXPECT_EQ(Exchange(*player, "00 00 00 0E 00 00 00 21 00 01 00 00 00 05"),
            "00 00 00 0E 00 00 00 05 00 00 00 00 00 06");

  EXPECT_THAT(Heard(), ElementsAre("1 0 check", "1 0 login", "2 0 login", "3 1 entry", "3 2 count_req"));
}

TEST_F(GameServersTest, AReloginHearsHowThingsAreAndWhatItMissed) {
  servers->Run(R"(
    wait_for("entry")
    me = attach("Avatar", {hp = 7})
    wolf = spawn("Wolf", {hp = 1}, {x = -0.01, ry = 90})
    bear = spawn("Wolf")
    me:call("count_resp", 1)
    me:call("count_resp", 2)
  )");
  const auto first = Enter();
  // Cuts the key out of the attach message, at three characters per byte: it skips 8 bytes and
  // takes 34, the count and 32 characters, less the last space.
  const std::string key = first->Take().substr(3 * 8, 3 * 34 - 1);
  first->Send("00 00 00 0E 00 00 00 21 00 01 00 00 00 05");
  // 14 bytes are just the count_req sent before. The server stops after it, so the next one stays
  // unread while the new hp still goes out.
  servers->Run("line.stop_reading(14) me:set{hp = 8}");
  EXPECT_EQ(Exchange(*first, "00 00 00 0E 00 01 00 21 00 01 00 00 00 06"),
            "00 00 00 0C 00 00 00 04 00 02 00 08");
  servers->Run("line.cut() me:set{hp = 9} bear:despawn() wolf:set{hp = 2} me:call('count_resp', 3)");
  servers->Exchange();
  EXPECT_EQ(first->Take(), "");

  // The client has counted one call of three, and the server lacks its third message. Of the entities only
  // the wolf is left.
  RawClient second(gamePort);
  const std::string relogin = "00 00 00 50 00 00 00 25 00 00 00 01 " + key + " " + digest;
  // The answer tells the number 3 of the message the server waits for, then the state as it is
  // now: hp 9 and the wolf with hp 2, not the steps between. Calls are repeated one by one, so 2
  // and 3 follow. In the wolf's pose an angle is halved, 90 giving 2D, and x counts hundredths,
  // -0.01 giving FF FF FF FF.
  EXPECT_EQ(Exchange(second, relogin),
            "00 00 00 0D 00 00 00 15 00 00 00 00 03 "
            "00 00 00 0C 00 00 00 04 00 02 00 09 "
            "00 00 00 38 00 00 00 08 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
            "00 19 00 03 00 08 00 01 00 2D 00 FF FF FF FF 00 00 00 00 00 00 00 00 00 00 00 02 "
            "00 00 00 0E 00 00 00 05 00 00 00 00 00 02 "
            "00 00 00 0E 00 00 00 05 00 00 00 00 00 03");
  // The lost message is sent again and keeps the number 3, although its serial number starts from
  // 0 on the new connection. A relogin on a connection that is already in gets no answer.
  EXPECT_EQ(Exchange(second, "00 00 00 0E 00 00 00 21 00 01 00 00 00 06 " + relogin), "");
  EXPECT_THAT(Heard(), ElementsAre("1 0 login", "2 1 entry", "2 2 count_req", "3 0 relogin", "3 3 count_req",
                                   "3 4 relogin"));

  // Whoever doesn't know the key stays outside, and so does the player if the script says so.
  RawClient stranger(gamePort);
  // The key is empty here. The refusal carries 1 and the number 5, as messages 3 and 4 have been
  // heard since.
  EXPECT_EQ(Exchange(stranger, Framed("00 25 00 00 00 00 00 00 " + digest)), Framed("00 15 01 00 00 00 05"));
  // The script sets both the result and the number, which come back as 03 and 0C.
  servers->Run("server.answer('relogin', 3, 12)");
  EXPECT_EQ(Exchange(stranger, relogin), Framed("00 15 03 00 00 00 0C"));
  EXPECT_EQ(Exchange(stranger, Framed("00 21 00 01 00 00 00 07")), "");
  EXPECT_EQ(Exchange(second, "00 00 00 0E 00 01 00 21 00 01 00 00 00 07"), "");
}

// Client and server differ in places: INT64 and INT64_UD come with the high byte first and go back
// with the low byte first, while UINT64 and the floats have the low byte first both ways.
TEST_F(GameServersTest, ValuesOfEveryTypeTravelInBothDirections) {
  servers->Run("wait_for('entry') me = attach('Avatar') me:call('echo_resp', wait_for('echo_req'))");
  const auto player = Enter();
  player->Take();

  const std::string narrow = "00 02 C3 A9 FE C8 FF FE FD E8 FF FF FF FE EE 6B 28 00 ";
  const std::string rest =
      "FE FF FF FF FF FF FF FF 00 00 C0 3F 00 00 00 00 00 00 F0 3F 01 00 02 08 00 00 00 ";
  // A table travels as text in which a string is marked by s and its length, s001x being "x". The
  // client's spelling True and 1.5E+20 comes back as true and 1.5e+20, with the numbered keys in
  // order.
  EXPECT_EQ(
      Exchange(*player, Framed("00 21 00 02 " + narrow + "FF FF FF FF FF FF FF FE 00 00 00 00 00 00 01 02 " +
                               rest + Counted("{2=s001x,s001a={1=True,2=1.5E+20},1=-7}"))),
      Framed("00 05 00 01 " + narrow + "FE FF FF FF FF FF FF FF 02 01 00 00 00 00 00 00 " + rest +
             Counted("{1=-7,2=s001x,s001a={1=true,2=1.5e+20}}")));
  // The call isn't among the definitions above and goes out as EA 61, with its one field in
  // protobuf form: 08 for field 1 as a varint, then 05.
  servers->Run("me:call('SelfCastSpellResp', pb.write{{1, 'int', 5}})");
  servers->Exchange();
  EXPECT_EQ(player->Take(), Framed("00 05 EA 61 00 02 08 05"));
  EXPECT_EQ(servers->TakeReceived().back().ToString(),
            "echo_req(\"\u00e9\", -2, 200, -2, 65000, -2, 4000000000, -2, 258, 18446744073709551614, 1.5, 1, "
            "True, [08 00], [], {2=\"x\", a={1=True, 2=1.5E+20}, 1=-7})");
}

// The handler writes the pose into hp, so the reply shows what the script heard: x 2 and ry 90
// give 92, or 5C.
TEST_F(GameServersTest, AMoveIsHeardAndKept) {
  servers->Run(R"(
    wait_for("entry")
    me = attach("Avatar")
    spawn("Wolf")
    on("move", function(who, pose, part) who:set{hp = pose.x + pose.ry + (part or 0)} end)
  )");
  const auto player = Enter();
  player->Take();
  const std::string pose = "00 2D 00 00 00 00 C8 00 00 00 00 00 00 00 00";  // x = 2, ry = 90
  EXPECT_EQ(Exchange(*player, Framed("00 22 " + pose)), Framed("00 04 00 02 00 5C"));
  EXPECT_EQ(Exchange(*player, Framed("00 24 00 08 00 01 " + pose)), Framed("00 0B 00 08 00 01 00 00 00 5C"));
  // This message has a part, 5, in place of angles. The handler gets ry as 0 and not the 90 from
  // before, so hp is 2 + 0 + 5 = 7.
  EXPECT_EQ(Exchange(*player, Framed("00 26 00 08 00 01 05 00 00 00 C8 00 00 00 00 00 00 00 00")),
            Framed("00 0B 00 08 00 01 00 00 00 07"));
  servers->Run("me:teleport{y = 1}");
  servers->Exchange();
  // Only y was given; x and ry keep what the client last sent.
  EXPECT_EQ(player->Take(), Framed("00 12 00 2D 00 00 00 00 C8 00 00 00 64 00 00 00 00"));
}

TEST_F(GameServersTest, WhatNoClientSendsFailsTheRun) {
  // A handler rather than `wait_for`, since a new client enters for each case below.
  servers->Run("on('entry', function() attach('Avatar') end)");
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"00 00 00 07 00 00 21", "connection 2, after 1 messages: a frame cannot have the length 7"},
      {"FF FF FF FF 00 00", "the length 4294967295"},
      {"00 00 00 0E 00 01 00 21 00 01 00 00 00 05", "message 33 has the serial number 1 in place of 0"},
      {"00 00 00 0D 00 00 00 21 00 01 00 00 00", "4 bytes are needed, 3 are left"},
      {"00 00 00 0F 00 00 00 21 00 01 00 00 00 05 00", "1 bytes stand behind count_req"},
      {"00 00 00 0A 00 00 00 21 00 00", "clients cannot call method 0 of Avatar"},
      {"00 00 00 08 00 00 00 28", "message 40 is none of a client's"},
      {"00 00 00 19 00 00 00 26 00 00 00 01 00 00 00 00 00 00 00 00 00 00 00 00 00", "moves entity 1,"},
      {"00 00 00 11 00 00 00 21 00 03 00 05 7B 31 3D 7D 7D", "the text of a table"},
  };
  for (const auto& [hex, fault] : cases) {
    // A new player per case, so that one case's broken input or serial number can't affect the
    // next.
    const auto player = Enter();
    EXPECT_THAT([&] { Exchange(*player, hex); }, Raises(std::string(fault))) << hex;
  }
  RawClient visitor(servers->LoginPort());
  EXPECT_THAT([&] { Exchange(visitor, Framed("00 21 00 01 00 00 00 05")); },
              Raises("count_req went to the wrong server"));
  RawClient early(gamePort);
  EXPECT_THAT([&] { Exchange(early, Framed("00 21 00 01 00 00 00 05")); },
              Raises("count_req came before an entry"));
  // A wrong token, unlike the faults above, doesn't fail the run: the client gets nothing and the
  // log says why.
  RawClient forger(gamePort);
  EXPECT_EQ(Exchange(forger, Framed("00 20 00 01 41 " + digest)), "");
  EXPECT_THAT(TakeLog(), test::Lines("refuses a client: it has no valid token"));
}

TEST_F(GameServersTest, AScriptsErrorFailsTheRunWithFileAndLine) {
  servers->Run("wait_for('entry') me = attach('Avatar') wolf = spawn('Wolf')");
  const auto player = Enter();
  // The scripts share the globals `me` and `wolf`. The row that removes the wolf therefore comes
  // after those that need it alive.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"spawn('Hidden')", "clients know no type Hidden"},
      {"wolf:set{name = 'Ann'}", "clients know no attribute name of Wolf"},
      {"wolf:set{hp = 40000}", "double 40000 is no INT16"},
      {"wolf:set{hp = 1.5}", "double 1.5 is no INT16"},
      {"wolf:move{w = 1}", "a pose has x, y, z, rx, ry and rz, but no w"},
      {"wolf:call('count_resp', 1)", "isn't the player's"},
      {"me:call('count_req', 1)", "clients know no call count_req of Avatar"},
      {"me:call('count_resp')", "count_resp takes 1 arguments, not 0"},
      {"wait_for('count_resp')", "no client makes a call count_resp"},
      {"wolf:despawn() wolf:set{hp = 1}", "isn't there"},
      {"wait('long')", "number expected, got string"},
      {"wait(", "unexpected symbol"},
  };
  for (const auto& [script, fault] : cases) {
    // An error names the C++ line from which the script was run. That has to be the very next one,
    // so nothing may be put between these two.
    const std::string place = fmt::format("game_servers_test.cpp:{}: ", __LINE__ + 1);
    EXPECT_THAT([&] { servers->Run(script); }, Raises(place)) << script;
    // Runs the script again to look at the message itself, so a row must fail in the same way
    // twice.
    EXPECT_THAT([&] { servers->Run(script); }, Raises(std::string(fault)));
  }

  // Lines within a script are counted on from the C++ line of `Run`, so an error in the third
  // script line is placed two lines further down. The expected place is computed from its own
  // position and must directly follow this statement.
  servers->Run("on('count_req', function()\nwait(1)\nerror('late') end)");
  const std::string place = fmt::format("game_servers_test.cpp:{}: late", __LINE__ + 1);
  Exchange(*player, "00 00 00 0E 00 00 00 21 00 01 00 00 00 05");
  // The handler sleeps for a second, so its error comes up only in the exchange after the time has
  // passed.
  Step(1);
  EXPECT_THAT([&] { servers->Exchange(); }, Raises(place));
}

// The function given to `start` waits beside the script: its call comes 0.25 seconds after the
// entry, while the script goes on after 0.1.
TEST_F(GameServersTest, TimePassesWithTheClients) {
  servers->Run(R"(
    wait_for('entry')
    me = attach('Avatar')
    start(function() wait(0.25) me:call('count_resp', 2) end)
    wait(0.1)
    me:call('count_resp', 1)
    server.set_time(5000)
    wait(1)
    me:call('count_resp', server.time())
  )");
  const auto player = Enter();
  player->Take();
  const auto after = [&](double seconds) {
    Step(seconds);
    servers->Exchange();
    return player->Take();
  };
  EXPECT_EQ(after(0.05), "");
  EXPECT_EQ(after(0.05), Framed("00 05 00 00 00 00 00 01"));
  // By now 1.1 seconds have passed. The server's clock was set to 5000 at 0.1 and counts
  // milliseconds, so a second later it shows 6000, or 17 70.
  EXPECT_EQ(after(1), Framed("00 05 00 00 00 00 00 02") + " " + Framed("00 05 00 00 00 00 17 70"));
  EXPECT_EQ(after(9.9), "");
  EXPECT_EQ(after(0.1), Framed("00 04"));  // so that the client knows that the server is there
  EXPECT_EQ(after(10), Framed("00 04"));
  servers->Run("line.fall_silent()");
  EXPECT_EQ(after(10), "");
}

TEST_F(GameServersTest, AScriptSpoilsTheLine) {
  servers->Run("wait_for('entry') me = attach('Avatar')");
  const auto player = Enter();
  player->Take();
  servers->Run(
      "line.deliver_byte_by_byte() line.send_body('\\0\\7') line.send('\\1\\2') server.second_login()");
  servers->Exchange();
  // `send_body` adds a header and `send` doesn't, so 01 02 stand bare between two frames. Delivery
  // byte by byte changes neither content nor order.
  EXPECT_EQ(player->Take(), Framed("00 07") + " 01 02 " + Framed("00 16"));
  servers->Run("me:call('count_resp', 1) line.cut(5)");
  servers->Exchange();
  // The cut lets the first 5 of the 14 bytes through, which ends within the header.
  EXPECT_EQ(player->Take(), "00 00 00 0E 00");

  servers->Run("server.listen(false)");
  EXPECT_FALSE(RawClient(gamePort).IsConnected());
  servers->Run("server.listen(true) server.answer('login', 7)");
  EXPECT_TRUE(RawClient(gamePort).IsConnected());
  RawClient visitor(servers->LoginPort());
  // The chosen result comes alone; no hand-over follows it.
  EXPECT_EQ(Exchange(visitor, Framed("00 1F 00 03 41 6E 6E")), Framed("00 01 07"));
  servers->Run("server.accounts{Bob = 'x'}");
  // Once accounts are listed, a name that isn't among them is turned away with 1. Until then the
  // tests could log in under whatever name they liked.
  EXPECT_EQ(Exchange(visitor, Framed("00 1F 00 03 41 6E 6E")), Framed("00 01 01"));
}
}  // namespace
}  // namespace standin
