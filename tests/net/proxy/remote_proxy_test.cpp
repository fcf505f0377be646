#include "net/proxy/remote_proxy.h"

#include "engine/core/entity/entity_mgr.h"
#include "foundation/text/text_utils.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/proxy/connection_test.h"
#include "net/proxy/net_socket_manager.h"
#include "platform/core/clock.h"
#include "platform/files/files.h"
#include "platform/types/type_registry.h"
#include "support/hex.h"

namespace {
using namespace test;
using platform::List;
using testing::_, testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr,
    testing::IsEmpty, testing::Not, testing::StartsWith;

constexpr std::string_view Counting = R"(
  wait_for("entry")
  player = attach("Avatar", {name = "Ann"})
  on("count_req", function(number) player:call("count_resp", number) end)
)";

class ServerConnection : public ConnectionTest {
 protected:
  // The server ends the line, and the client finds out and comes back.
  void ComeBack() {
    ServerProxy::Instance().Disconnect();
    ServerProxy::Instance().ReConnect();
    Play(FrameSeconds, 5);
  }
};

TEST_F(ServerConnection, LogsInAndIsHandedOver) {
  servers.Run(R"(
    wait_for("entry")
    player = attach("PlayerAccount", {name = "ann"})
    player:call("choose_avatar_resp", 3)
  )");
  Enter();
  EXPECT_THAT(Received(), ElementsAre(R"(login("ann", "swordfish", ""))", StartsWith("entry(")));
  EXPECT_THAT(notes.Take(), ElementsAre("NetStatusEventClose", "EntityAttached PlayerAccount 524288 name:ann",
                                        "choose_avatar_resp (3)"));
}

// docs/servers.md shows these frames to whoever writes a server.
TEST_F(ServerConnection, SpeaksInTheBytesOfTheGuide) {
  servers.Run(Counting);
  Enter();
  Call("count_req", {7});
  Play(FrameSeconds, 2);
  std::vector<std::string> frames;
  for (const standin::ClientMessage& message : servers.TakeReceived()) frames.push_back(ToHex(message.bytes));
  EXPECT_THAT(frames,
              ElementsAre("00 00 00 1A 00 00 00 1F 53 F2 83 97 EE 07 D0 33 74 7B 6D 02 B3 82 97 DB A6 3E", _,
                          "00 00 00 0E 00 00 00 21 53 F2 22 29 80 0E"));
  notes.Take();
  servers.Run(R"(
    local frame = "00 00 00 12 00 00 00 04 53 F2 4E 2A 80 07 C7 C0 FD 0C"
    line.send((frame:gsub("(%x%x) ?", function(byte) return string.char(tonumber(byte, 16)) end)))
  )");
  Play(FrameSeconds, 2);
  EXPECT_THAT(notes.Take(), ElementsAre("AvatarAttriSync cur_hp:300"));
}

TEST_F(ServerConnection, IsRefused) {
  servers.Run("server.accounts{ann = 'tunafish'}");
  Enter();
  EXPECT_THAT(TakeLog(), Lines("result != LoginResult.SUCCESS"));
  EXPECT_THAT(notes.Take(), IsEmpty());
}

TEST_F(ServerConnection, CallsByNameAndDeclaredTypes) {
  Call("count_req", {1});
  EXPECT_THAT(TakeLog(), Lines("Pluto.CurrentEntity is not set."));

  servers.Run(Counting);
  Enter();
  servers.TakeReceived();
  Call("count_req", {2.5});
  Call("place_req", {1, "2.5", true});
  EXPECT_THAT(TakeLog(), IsEmpty());
  Call("count_req");
  Call("count_req", {-1});
  Call("save_to_database");
  EXPECT_THAT(TakeLog(), Lines("Rpc call error: count_req Function 3 takes 1 arguments, 0 given",
                               "Rpc call error: count_req", "Can not find function: save_to_database"));
  Play();
  EXPECT_THAT(Received(), ElementsAre("count_req(2)", "place_req(1, 2.5, 1)"));
}

TEST_F(ServerConnection, KeepsSomeCallsBackIfAsked) {
  RemoteProxy::Instance().SomeToLocal = true;
  Call("GuideReq");
  Call("MissionReq", {5});
  EXPECT_THAT(TakeLog(), IsEmpty());
  const std::string isSent = "Pluto.CurrentEntity is not set.";
  Call("MissionReq", {20});
  Call("count_req", {1});
  EXPECT_THAT(TakeLog(), Lines(isSent, isSent));
}

TEST_F(ServerConnection, PassesOverWhatItCannotRead) {
  servers.Run(Counting);
  Enter();
  notes.Take();
  servers.Run(R"(
    line.send_body("\0\5\255\0")   -- no such call
    line.send_body("\0\5\0\2\0")   -- its argument is cut short
    line.send_body("\0")
    player:call("count_resp", 7)
  )");
  Play(FrameSeconds, 2);
  EXPECT_THAT(notes.Take(), ElementsAre("count_resp (7)"));
  EXPECT_THAT(TakeLog(), Lines("Function 65280 is not a client method of Avatar", "DataReceiver:Exception",
                               "DataReceiver:Exception"));
}

TEST_F(ServerConnection, HandlesAFewMessagesAFrame) {
  servers.Run(Counting);
  Enter();
  notes.Take();
  // Each message takes 4 ms, so the third ends beyond the budget.
  int count = 0;
  EventDispatcher::AddEventListener(
      RPCEvents::Instance().RPCResp,
      platform::Action<std::string_view, const List&>::Unowned([&](std::string_view, const List&) {
        platform::RunningClock::Spend(0.004);
        if (++count == 5) ServerProxy::Instance().pauseHandleData = true;
      }));
  servers.Run("for number = 1, 8 do player:call('count_resp', number) end");
  Play();
  Step();
  EXPECT_EQ(notes.Take().size(), 3u);
  EXPECT_EQ(ServerProxy::Instance().GetHandleQueueCount(), 5);
  Step(FrameSeconds, 3);
  EXPECT_EQ(notes.Take().size(), 2u) << "then a listener has paused it";
  RemoteProxy::Instance().RevieveOne();
  EXPECT_EQ(notes.Take().size(), 1u);
  ServerProxy::Instance().pauseHandleData = false;
  RemoteProxy::Instance().SetRecieveState(false);
  Step();
  EXPECT_THAT(notes.Take(), IsEmpty());
  RemoteProxy::Instance().SetRecieveState(true);
  Step();
  EXPECT_EQ(notes.Take().size(), 2u);
}

TEST_F(ServerConnection, ComesBackAndCatchesUp) {
  servers.Run(Counting);
  Enter();
  Call("count_req", {1});
  Play();
  EXPECT_THAT(Received(), ElementsAre(_, _, "count_req(1)"));
  notes.Take();

  // The answer to the first call is lost with the line.
  ServerProxy::Instance().Disconnect();
  Call("count_req", {2});
  ServerProxy::Instance().ReConnect();
  Play(FrameSeconds, 2);
  EXPECT_THAT(Received(), ElementsAre(StartsWith("relogin(0")));
  Call("count_req", {3});
  Play(FrameSeconds, 3);
  EXPECT_THAT(Received(), ElementsAre("count_req(2)", StartsWith("relogin(0"), "count_req(3)"));
  EXPECT_THAT(notes.Take(), ElementsAre("NetStatusEventBegin", "NetStatusEventClose", "NetStatusEventEnd",
                                        "AvatarAttriSync name:Ann", "count_resp (1)", "ReConnectSucceeded",
                                        "count_resp (2)", "count_resp (3)"));
}

TEST_F(ServerConnection, KeepsNobodyWhoLeftWhileTheLineWasReplaced) {
  servers.Run(Counting);
  Enter();
  EntityMgr& registry = EntityMgr::Instance();
  registry.RegisterDefaultEntityType(platform::TypeRegistry::Instance().Get(typeid(Entity)));
  const std::vector<uint32_t>& present = registry.GetEntityIDs().items;
  servers.Run("wolf = spawn('Monster', {name = 'Wolf'})  spawn('NPC', {name = 'Guard'})");
  Play(FrameSeconds, 3);
  ASSERT_EQ(present.size(), 2u);
  const uint32_t guard = present.back();

  ServerProxy::Instance().pauseHandleData = true;
  servers.Run("wolf:despawn()");
  Play();
  ServerProxy::Instance().ReConnect();
  Play(FrameSeconds, 4);
  ServerProxy::Instance().pauseHandleData = false;
  Play(FrameSeconds, 2);
  EXPECT_THAT(present, ElementsAre(guard));
}

TEST_F(ServerConnection, ComesBackAlsoIfAnEntityFailsToGo) {
  servers.Run(Counting);
  Enter();
  notes.Take();
  RemoteProxy::DestroyAllOtherServerEntities.Set(
      platform::Action<>::Unowned([] { throw platform::Error("it stays"); }));
  ComeBack();
  EXPECT_THAT(notes.Take(), testing::IsSupersetOf({"NetStatusEventClose", "ReConnectSucceeded"}));
  EXPECT_THAT(TakeLog(), Lines("it stays", "it stays"));
}

TEST_F(ServerConnection, DeliversWhatItHasHeldBackWhateverTheServerCounts) {
  servers.Run(Counting);
  Enter();
  servers.TakeReceived();
  servers.Run("server.answer('relogin', 0, 100)");
  ServerProxy::Instance().ReConnect();
  Play(FrameSeconds, 2);
  Call("count_req", {1});
  Play(FrameSeconds, 2);
  EXPECT_THAT(Received(), ElementsAre(StartsWith("relogin("), "count_req(1)"));
}

TEST_F(ServerConnection, IsRejectedWhereTheCacheNoLongerReaches) {
  servers.Run(Counting);
  Enter();
  servers.Run("line.stop_reading()");
  Play();
  platform::Bytes large(40'000);
  for (int i = 0; i < 2; ++i)
    Call("every_type_req", {"", 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, large, platform::Bytes(), List()});
  notes.Take();
  ComeBack();
  EXPECT_THAT(notes.Take(), Contains("ReConnectRejected"));
  EXPECT_THAT(TakeLog(), Lines("ReConnectResp::Error:0"));
}

TEST_F(ServerConnection, IsLeftAloneAfterARefusalUntilAnotherLineStands) {
  std::vector<std::string> functions;
  const auto note = [&](std::string_view function) { functions.emplace_back(function); };
  NetSocketManager::CallFunction.Set(platform::Action<std::string_view>::Unowned(note));
  NetSocketManager::GetInstance().IsEnableReconnect(true);
  for (const bool isSilent : {false, true}) {
    NetSocketManager::GetInstance().silentReConnect = isSilent;
    const auto lose = [&] {
      functions.clear();
      notes.Take();
      ServerProxy::Instance().Disconnect();
      Play(FrameSeconds, 20);
      return functions.size() + std::ranges::count(notes.Take(), "NetStatusEventBegin");
    };
    servers.Run(Counting);
    Enter();
    servers.Run("server.answer('relogin', 1)");
    ServerProxy::Instance().ReConnect();
    Play(FrameSeconds, 4);
    EXPECT_THAT(functions, Contains("CSCALL_ON_CONNECTION_LOST"));
    EXPECT_THAT(TakeLog(), Lines("ReConnectResp::Error:1"));
    EXPECT_EQ(lose(), 0) << isSilent;

    ConnectToLogin();
    EXPECT_GT(lose(), 0) << "of another line";
    servers.Run(Counting);
    Enter();
    EXPECT_GT(lose(), 0) << isSilent;
  }
}

TEST_F(ServerConnection, DoesNotComeBackToAnEarlierLogin) {
  servers.Run(Counting);
  Enter();
  Call("count_req", {1});
  Play(FrameSeconds, 2);

  for (const bool isRefused : {true, false}) {
    servers.Run(fmt::format("server.answer('login', {:d})", isRefused));
    ConnectToLogin();
    ServerProxy::Instance().Login("bob", "swordfish", "");
    Play(FrameSeconds, 3);
    if (!isRefused) servers.Run("line.stop_reading()");  // the entry gets lost
    Play();
    TakeLog();
    notes.Take();
    ComeBack();
    EXPECT_THAT(notes.Take(), AllOf(Contains("ReConnectRejected"), Not(Contains("count_resp (1)"))));
    EXPECT_THAT(TakeLog(), Lines("ReConnectResp::Error:1"));
  }
}

TEST_F(ServerConnection, CallsNobodyBetweenALoginAndItsAttach) {
  servers.Run(Counting);
  Enter();
  servers.Run("wait_for('entry')");
  Enter();
  servers.TakeReceived();
  Call("count_req", {1});
  EXPECT_THAT(TakeLog(), Lines("Pluto.CurrentEntity is not set."));
  Play();
  EXPECT_THAT(Received(), IsEmpty());
}

// Whoever hears of the hand-over's close may take it for a loss, and reconnect a second later.
TEST_F(ServerConnection, DoesNotLeaveALoginThatIsUnderWay) {
  servers.Run("wait_for('entry') wait(2) attach('Avatar', {name = 'Ann'})");
  Enter();
  NetSocketManager::GetInstance().OnTryLink();
  Play(0.1, 30);
  EXPECT_THAT(notes.Take(), ElementsAre("NetStatusEventClose", "EntityAttached Avatar 524288 name:Ann"));
}

TEST_F(ServerConnection, KeepsTheLineOfASecondLoginInSilence) {
  servers.Run(Counting);
  Enter();
  NetSocketManager::GetInstance().IsEnableReconnect(true);
  NetSocketManager::GetInstance().silentReConnect = true;
  notes.Take();
  servers.Run(Counting);
  Enter();
  Play(0.1, 30);
  EXPECT_THAT(notes.Take(), ElementsAre("NetStatusEventClose", "EntityAttached Avatar 524289 name:Ann"));

  EventDispatcher::TriggerEvent(RPCEvents::Instance().ReConnectFailed);  // of an attempt before the login
  Play(0.1, 120);
  EXPECT_THAT(notes.Take(), Not(Contains("NetStatusEventBegin")));
}

TEST_F(ServerConnection, SendsNothingAgainUnasked) {
  servers.Run(Counting);
  Enter();
  servers.TakeReceived();
  servers.Run("line.send_body('\\0\\21\\0\\0\\0\\0\\1')");
  Play(FrameSeconds, 2);
  EXPECT_THAT(Received(), IsEmpty());
  EXPECT_THAT(TakeLog(), Lines("not asked for"));
}

// A text as it is, and as the logs write bytes.
std::vector<std::string> FormsOf(std::string_view bytes) {
  std::string hexadecimal, decimal;
  for (const uint8_t byte : std::string(bytes)) {
    hexadecimal += fmt::format("{:02x} ", byte);
    decimal += fmt::format("{},", byte);
  }
  return {std::string(bytes), hexadecimal, decimal};
}

TEST_F(ServerConnection, ShowsNoSecret) {
  RPCMsgLogManager::SetRecord(true);
  ConnectToLogin();
  const std::string texts[] = {"ann:cuttlefish"};
  ServerProxy::Instance().Login(texts);
  Play(FrameSeconds, 6);
  servers.Run(Counting);
  Enter();
  ComeBack();
  ServerProxy::Instance().PrintCacheData();

  std::string logs;
  for (const std::string& line : TakeLog()) logs += line;
  for (const std::string& line : TakeInfo()) logs += line;
  for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder())) {
    if (file.is_regular_file()) logs += platform::Files::Read(file.path().string()).value();
  }
  EXPECT_THAT(logs, AllOf(HasSubstr("SEND MSGID_LOGINAPP_LOGIN"), HasSubstr("BYTE 00 02 \n"),
                          HasSubstr("BYTE 00 03 \n"), HasSubstr("_cacheSendDataIndex")));

  std::vector<std::string> secrets = {"swordfish", "cuttlefish"};
  for (const standin::ClientMessage& message : servers.TakeReceived()) {
    if (message.name != "login" && message.name != "entry" && message.name != "relogin") continue;
    constexpr size_t HeadLength = 8, PieceLength = 8;
    secrets.push_back(message.bytes.substr(HeadLength, PieceLength));  // scrambled
    const size_t place = message.name == "relogin";
    if (message.name != "login") secrets.push_back(message.arguments.at(place).As<std::string>());
  }
  EXPECT_EQ(secrets.size(), 12u) << "of two logins, two entries and a relogin, which was replayed";
  for (const std::string& secret : secrets) {
    for (const std::string& form : FormsOf(secret)) EXPECT_THAT(logs, Not(HasSubstr(form)));
  }
}
}  // namespace
