#include "net/proxy/remote_proxy.h"

#include <algorithm>
#include <array>
#include <utility>

#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/packing.h"
#include "net/definitions/def_parser.h"
#include "net/log/communication_statistics.h"
#include "net/log/rpc_msg_log_manager.h"
#include "net/messages/msgid_type.h"
#include "net/messages/rpc_call_pluto.h"
#include "net/transport/posted_events.h"
#include "platform/core/clock.h"
#include "platform/core/singleton.h"

using foundation::WithoutStack;
using net::MessageType, net::PostedEvents;
using platform::Action, platform::Ref;

namespace {
// The calls that `SomeToLocal` keeps back.
struct LocalCalls : foundation::Names<LocalCalls> {
  const std::string MissionReq = Text(11262);
  const std::string GuideReq = Text(11263);
  const std::string StoryReq = Text(11264);
  const std::string TrainingReq = Text(11265);
  const std::string CutsceneReq = Text(11266);
  const std::array<std::string, 5> All = {MissionReq, GuideReq, StoryReq, TrainingReq, CutsceneReq};
};

bool ToLocal(std::string_view funcName, const platform::List& args) {
  const LocalCalls& calls = LocalCalls::Instance();
  if (funcName != calls.MissionReq) return std::ranges::count(calls.All, funcName) > 0;
  // Mission requests of these kinds go to the servers in any case.
  constexpr uint8_t ServerRequests[] = {2, 20, 71, 222};
  return !std::ranges::count(ServerRequests, args.at(0).As<uint8_t>());
}

void Post(const std::string& event) {
  PostedEvents::Post(Action<>::Unowned([event] { EventDispatcher::TriggerEvent(event); }));
}

std::string DefinitionsDigest() {
  const auto& digest = DefParser::Instance().DefContentMD5();
  return digest ? MD5Utils::FormatMD5(*digest) : "";
}

constexpr std::string_view LoginSent = "send loginPluto end";

// A failure of the network is logged, and never reaches the game.
void RunSafely(const auto& call) {
  try {
    call();
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  }
}

// What a script raises meanwhile must not keep the client from coming back.
void EndOthers() {
  RunSafely([] { RemoteProxy::DestroyAllOtherServerEntities(); });
}
}  // namespace

RemoteProxy& RemoteProxy::Instance() { return platform::Singleton<RemoteProxy>(); }

RemoteProxy::RemoteProxy() {
  using enum MSGIDType;
  worker.OnNetworkDisconnected = Action<>::Of<&RemoteProxy::CloseHandler>(this);
  worker.statusListener(Action<std::string_view>::Of<&RemoteProxy::OnNetStatusListener>(this));
  for (const MSGIDType id : {BASEAPP_CLIENT_RPCALL, BASEAPP_CLIENT_RPC2CELL_VIA_BASE}) {
    worker.AddNeedSeriNumHead(static_cast<uint16_t>(id));
  }
  for (uint16_t id = 1; id < static_cast<uint16_t>(MAX_CLIENT_MSGID); ++id) {
    if (!MessageType::Of(MSGIDType(id)).isCounted) worker.AddNeedIgnoreHead(id);
  }

  const RPCEvents& events = RPCEvents::Instance();
  EventDispatcher::AddEventListener<&RemoteProxy::OnLoginResp>(events.Login, this);
  EventDispatcher::AddEventListener<&RemoteProxy::OnBaseLogin>(events.BaseLogin, this);
  EventDispatcher::AddEventListener<&RemoteProxy::SetReConnectKey>(events.ReConnectKey, this);
  EventDispatcher::AddEventListener<&RemoteProxy::ReConnectResp>(events.ReConnectResp, this);
}

bool RemoteProxy::Connect(std::string_view ip, int32_t port, ConnectedAction connectedCB) {
  LoggerHelper::Info("connect : {0} p: {1}", ip, port);
  // What the last connection brought and nobody has handled isn't counted, so the server sends it again.
  const auto begin = [this, connectedCB = std::move(connectedCB)](bool isConnected) {
    if (isConnected) {
      handleQueue.Clear();
      firstHeldBack.reset();
      isRefused = false;
    }
    connectedCB(isConnected);
  };
  try {
    worker.Connect(ip, port, ConnectedAction::Of(Ref<const Object>(this), begin));
  } catch (const std::exception& error) {
    LoggerHelper::Except(error, "connect error: ");
  }
  return false;
}

void RemoteProxy::Disconnect() {
  if (worker.Connected()) worker.Close();
  LoggerHelper::Debug("connect disconnect");
}

void RemoteProxy::RpcCall(std::string_view funcName, const platform::List& args) try {
  if (SomeToLocal && ToLocal(funcName, args)) return;

  const std::shared_ptr<EntityDef>& entity = Pluto::CurrentEntity();
  if (!entity) return LoggerHelper::Warning("Pluto.CurrentEntity is not set.");
  const EntityDefMethod* baseMethod = entity->TryGetBaseMethod(funcName);
  const EntityDefMethod* method = baseMethod ? baseMethod : entity->TryGetCellMethod(funcName);
  if (!method) return LoggerHelper::Warning("RPCCall: Can not find function: {0}", funcName);

  const std::string body = RpcCallPluto::Encode(*method, !baseMethod, args);
  Send(body);
  CommunicationStatistics::RecordRpcCallStatistics(funcName, body);
} catch (const std::exception& error) {
  LoggerHelper::Error(WithoutStack("Rpc call error: {0} {1}"), funcName, error.what());
}

void RemoteProxy::Login(std::span<const std::string> args) {
  if (SendLogin([&] { return LoginPluto::Encode(args); })) LoggerHelper::Debug(LoginSent);
}

void RemoteProxy::Login(std::string_view passport, std::string_view password, std::string_view loginArgs) {
  if (SendLogin([&] { return LoginPluto::Encode(passport, password, loginArgs); })) {
    LoggerHelper::Debug(LoginSent);
  }
}

void RemoteProxy::BaseLogin(std::string_view token) {
  receiveCount = 0;
  sendCache.ClearAllCache();
  firstHeldBack.reset();
  reConnectKey.clear();
  Pluto::CurrentEntity() = nullptr;  // the next one may be of another type, with other numbers for its calls
  const std::string digest = DefinitionsDigest();
  RunSafely([&] { Send(BaseLoginPluto::Encode(token, digest)); });
  LoggerHelper::Debug("BaseLogin {0}", digest);
}

void RemoteProxy::Move(uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ, int32_t x, int32_t y,
                       int32_t z) {
  RunSafely([&] { Send(movePluto.Encode(eulerAnglesX, eulerAnglesY, eulerAnglesZ, x, y, z)); });
}

void RemoteProxy::OthersMove(uint32_t entityID, uint8_t eulerAnglesX, uint8_t eulerAnglesY,
                             uint8_t eulerAnglesZ, int32_t x, int32_t y, int32_t z) {
  RunSafely(
      [&] { Send(othersMovePluto.Encode(entityID, eulerAnglesX, eulerAnglesY, eulerAnglesZ, x, y, z)); });
}

void RemoteProxy::BossPartMove(uint32_t entityID, uint8_t partID, int32_t x, int32_t y, int32_t z) {
  RunSafely([&] { Send(bossPartMovePluto.Encode(entityID, partID, x, y, z)); });
}

void RemoteProxy::SendReConnectKey(std::string_view key, uint32_t msgCnt) {
  RunSafely([&] {
    Send(ReConnectPluto::Encode(msgCnt, key, DefinitionsDigest()));
    firstHeldBack = sendCache.NewestIndex() + 1;
  });
}

void RemoteProxy::CheckDefMD5(std::span<const std::byte> bytes) {
  reConnectKey.clear();
  RunSafely([&] { Send(CheckDefMD5Pluto::Encode(bytes)); });
}

void RemoteProxy::Send(std::string_view body) {
  ++sentSinceSign;
  try {
    sendCache.CacheSendData(body);
  } catch (const std::exception& error) {
    LoggerHelper::Error(WithoutStack("CacheSendData:ERROR: \n\n {0}"), foundation::Describe(error));
  }
  if (!firstHeldBack || !worker.Connected()) worker.Send(body);
}

bool RemoteProxy::SendLogin(const auto& encode) {
  reConnectKey.clear();
  try {
    if (!worker.Connected()) LoggerHelper::Error(WithoutStack("Not connected!!"));
    Send(encode());
    return true;
  } catch (const std::exception& error) {
    LoggerHelper::Debug("login rst excp: {0}", error.what());
    LoggerHelper::Except(error);
    return false;
  }
}

void RemoteProxy::Update() {
  if (pauseHandleData || !canReceive) return;
  if (!worker.Connected()) {
    handleQueue.Clear();
  } else {
    HandleForAWhile();
  }
  if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::DoRecord();
}

void RemoteProxy::HandleForAWhile() {
  const std::chrono::duration<float> budget(maxHandleDataTimePerFrame);
  const auto time = platform::Stopwatch::StartNew();
  if (handleQueue.Count() == 0) worker.Recv(handleQueue);
  while (handleQueue.Count() > 0) {
    const std::span<char> body = handleQueue.TakeNext();
    if (RPCMsgLogManager::IsRecord()) RPCMsgLogManager::ReceiveByte({body.data(), body.size()});
    Handle(body);
    if (time.Elapsed() > budget || pauseHandleData) return;
  }
}

void RemoteProxy::RevieveOne() {
  if (handleQueue.Count() == 0) worker.Recv(handleQueue);
  if (handleQueue.Count() == 0) return;
  Handle(handleQueue.TakeNext());
  RPCMsgLogManager::DoRecord();
}

// A message counts as received even if it cannot be read: sent again, it would be the same.
void RemoteProxy::Handle(std::span<char> body) {
  const std::string_view bytes(body.data(), body.size());
  if (bytes.size() < sizeof(MSGIDType) || MessageType::Of(bytes).isCounted) ++receiveCount;
  sentSinceSign = 0;
  try {
    Pluto::Decode(body).HandleData();
  } catch (const std::exception& error) {
    LoggerHelper::Error(WithoutStack("DataReceiver:Exception:\n\n{0}"), foundation::Describe(error));
  }
}

// A dead line is noticed late. Until then, places must not push the copies of calls out of the cache.
bool RemoteProxy::SendsAtOnce() const {
  constexpr size_t RoomForCalls = 100;
  const bool seemsDead = sentSinceSign >= SendCache::CACHE_PACKAGE_COUNT_MAX - RoomForCalls;
  return worker.Connected() && !firstHeldBack && !seemsDead;
}

void RemoteProxy::OnLoginResp(LoginResult result) {
  if (result != LoginResult::SUCCESS) LoggerHelper::Error(WithoutStack("result != LoginResult.SUCCESS"));
}

void RemoteProxy::OnBaseLogin(std::string_view ip, int32_t port, std::string_view token) {
  ServerProxy& proxy = ServerProxy::Instance();
  proxy.Disconnect();
  LoggerHelper::Info("OnBaseLogin: {0} port: {1}", ip, port);
  baseIP = ip;
  basePort = port;
  const auto logIn = [token = std::string(token)](bool isConnected) {
    if (isConnected) ServerProxy::Instance().BaseLogin(token);
  };
  proxy.Connect(ip, port, ConnectedAction::Unowned(logIn));
}

void RemoteProxy::ReConnect() {
  // A login is under way on this line. The scripts may have taken its hand-over for a loss.
  if (reConnectKey.empty() && worker.Connected()) return;

  const RPCEvents& events = RPCEvents::Instance();
  Post(events.NetStatusEventBegin);
  const auto relogin = [this, &events](bool isConnected) {
    if (isConnected) {
      LoggerHelper::Info("ReConnect::: in 0 times receiveCount:{0}", receiveCount);
      // Where the line was only replaced, the entities of the last one are still there. The server announces
      // anew who is in view.
      EndOthers();
      SendReConnectKey(reConnectKey, receiveCount);
    } else {
      LoggerHelper::Info("-reconnect() [{0}:{1}] 0times fail", baseIP, basePort);
    }
    if (!worker.Connected()) Post(events.ReConnectFailed);
    Post(events.NetStatusEventEnd);
  };
  ServerProxy::Instance().Connect(baseIP, basePort,
                                  ConnectedAction::Of(Ref<const platform::Object>(this), relogin));
}

void RemoteProxy::ReConnectResp(int32_t errID, uint32_t msgCnt) {
  const std::optional<uint32_t> heldBack = std::exchange(firstHeldBack, std::nullopt);
  // Else a server that reads nothing could have the whole cache sent again and again, until memory is full.
  if (!heldBack) return LoggerHelper::Warning("The server answers a relogin that it was not asked for.");
  isRefused = errID > 0 || !sendCache.HasIndex(msgCnt);
  if (isRefused) {
    LoggerHelper::Error(WithoutStack("ReConnectResp::Error:{0}  msgCnt:{1}"), errID, msgCnt);
    return Post(RPCEvents::Instance().ReConnectRejected);
  }
  LoggerHelper::Info("ReConnectSucceeded:{0}:{1}", errID, msgCnt);
  // The server may count beyond what was held back, but it has never seen that.
  SendWaitPack(std::min(msgCnt, *heldBack));
  Post(RPCEvents::Instance().ReConnectSucceeded);
}

void RemoteProxy::SendWaitPack(uint32_t sendDataIndex) {
  sendCache.ClearBefore(sendDataIndex);
  for (const std::string& body : sendCache.GetSendDataFrom()) worker.Send(body);
}

void RemoteProxy::CloseHandler() {
  LoggerHelper::Info("Server Disconnect:baseIP {0} basePort {1} _enableConnect {2}", baseIP, basePort,
                     enableConnect);
  EndOthers();
  Post(RPCEvents::Instance().NetStatusEventClose);
}

void RemoteProxy::OnNetStatusListener(std::string_view status) {
  LoggerHelper::Info("网络状态:{0}", status);
  PostedEvents::Post(Action<>::Unowned([status = std::string(status)] {
    EventDispatcher::TriggerEvent(RPCEvents::Instance().NetStatus, status);
  }));
}

int32_t RemoteProxy::GetHandleQueueCount() const { return static_cast<int32_t>(handleQueue.Count()); }

int32_t RemoteProxy::GetRecieveQueueCount() const {
  return static_cast<int32_t>(worker.GetRecieveQueueCount());
}

void RemoteProxy::PrintCacheData() {
  sendCache.Print();
  for (const std::string& body : sendCache.GetSendDataFrom()) {
    LoggerHelper::Info("{0},", CommonUtils::PackArray(MessageType::WithoutSecret(body)));
  }
}
