#include "net/transport/tcp_client_worker.h"

#include <algorithm>
#include <exception>
#include <limits>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "net/codec/bit_converter_extend.h"
#include "net/transport/frame_cutter.h"
#include "net/transport/frame_receiver.h"
#include "net/transport/posted_events.h"
#include "platform/core/clock.h"
#include "platform/core/pool_job.h"
#include "platform/core/waits.h"
#include "platform/net/socket.h"

using namespace platform;
using foundation::DriverHost;
using net::FrameCutter;
using net::FrameReceiver;
using net::PostedEvents;

namespace {
constexpr int32_t Never = std::numeric_limits<int32_t>::max();
constexpr uint32_t FirstLookMs = 1000;
constexpr int32_t LookAgainMs = 3000;

struct Texts : foundation::Names<Texts> {
  const std::string LINK_OK = Text(310);
};

struct Settings {
  int32_t closeTimeout = 30'000;
};

bool BeginsWithAny(const std::vector<uint16_t>& heads, std::string_view data) {
  if (data.size() < sizeof(uint16_t)) return false;
  return std::ranges::find(heads, BitConverterExtend::To<uint16_t>(data, 0)) != heads.end();
}

std::vector<Socket::Endpoint> Resolve(const std::string& host, int32_t port) {
  if (!std::in_range<uint16_t>(port)) throw Error("{} is no port", port);
  return Socket::Resolve(host, static_cast<uint16_t>(port));
}
}  // namespace

int32_t& TCPClientWorker::CLOSE_TIMEOUT() { return Singleton<Settings>().closeTimeout; }

TCPClientWorker::TCPClientWorker() : mostSilence(Never) {}

TCPClientWorker::~TCPClientWorker() {
  connecting.Stop();
  EndSession();
}

void TCPClientWorker::Connect(std::string_view ip, int32_t port, ConnectedAction connectedCB) {
  if (isConnecting) {
    LoggerHelper::Error("服务器已正在连接中，重复调入！ ip {0}，port {1}", ip, port);
    return connectedCB(false);
  }
  host = ip;
  hostPort = port;
  connecting = DriverHost::Start(WaittingConnectCompleted());
  whenConnected = std::move(connectedCB);
  isConnecting = true;
}

Routine<> TCPClientWorker::WaittingConnectCompleted() {
  PoolJob resolving([host = host, port = hostPort] { return Resolve(host, port); });
  try {
    const std::vector<Socket::Endpoint> endpoints = co_await resolving;
    OpenClient(endpoints);
  } catch (const std::exception& error) {
    LoggerHelper::Error("-connect() 连接服务器3[{0}:{1}]失败,reason:{2}", host, hostPort, error.what());
    TakeCallback()(false);
    co_return;
  }
  co_await NextFrame();  // a fast connect takes as many frames as a slow one, or no run could be repeated
  co_await Until([&] { return !client->IsConnecting(); });
  const ConnectedAction connectedCB = TakeCallback();
  connectedCB(client->IsConnected() && BeginSession());
}

void TCPClientWorker::OpenClient(const std::vector<Socket::Endpoint>& endpoints) {
  const Socket::Endpoint& first = endpoints.at(0);
  LoggerHelper::Info("-connect() new 连接服务器[{0}:{1}, host: {2}, type: {3}] [Start]", first.address,
                     hostPort, host, first.isIPv6 ? "IPv6" : "IPv4");
  EndSession();
  client = std::make_unique<Socket>(endpoints);
}

TCPClientWorker::ConnectedAction TCPClientWorker::TakeCallback() {
  isConnecting = false;
  return std::exchange(whenConnected, nullptr);
}

bool TCPClientWorker::BeginSession() {
  try {
    receiver = std::make_unique<FrameReceiver>(*client, Action<>::Of<&TCPClientWorker::Close>(this));
    sendSerialNumber = 0;
    isPrintClose = false;
    timerId =
        TimerHeap::AddTimer(FirstLookMs, LookAgainMs, Action<>::Of<&TCPClientWorker::closeNotice>(this));
    netStatusListener(Texts::Instance().LINK_OK);
    LoggerHelper::Debug("-connect() 连接服务器1[{0}:{1}],timeId:{2} [OK]", client->GetPeer().address,
                        hostPort, timerId);
  } catch (const std::exception& error) {
    LoggerHelper::Error("-connect() 连接服务器2[{0}:{1}]失败,reason:{2}", host, hostPort, error.what());
    EndSession();
  }
  return Connected();
}

void TCPClientWorker::EndSession() {
  receiver.reset();
  if (client) client->Close();
  TimerHeap::DelTimer(timerId);
}

bool TCPClientWorker::isReceiving() const { return receiver && receiver->IsReading(); }

bool TCPClientWorker::Connected() const { return receiver && client->IsConnected(); }

void TCPClientWorker::Send(std::string_view data) {
  if (data.empty()) return LoggerHelper::Error("发送包为空或长度为零！data:");
  if (!Connected()) {
    if (!std::exchange(isPrintClose, true))
      LoggerHelper::Info("-sendData() 服务器[{0}:{1}] 已关闭!", host, hostPort);
    return;
  }
  const auto length =
      BitConverterExtend::GetBytes(static_cast<int32_t>(FrameCutter::HeadLength + data.size()));
  const auto reserve =
      BitConverterExtend::GetBytes<uint16_t>(BeginsWithAny(needSeriNumHeads, data) ? sendSerialNumber++ : 0);
  frame.assign(length.data(), length.size()).append(reserve.data(), reserve.size()).append(data);
  client->Send(frame);
}

void TCPClientWorker::Recv(net::ReceivedBodies& bodies) {
  if (receiver) {
    receiver->Take(bodies);
  } else {
    bodies.Clear();
  }
}

size_t TCPClientWorker::GetRecieveQueueCount() const { return receiver ? receiver->Count() : 0; }

void TCPClientWorker::closeNotice() {
  const int32_t now = RunningClock::TicksMs();
  const int32_t beginTime = receiver->GetLastSign();
  const auto silence = static_cast<int32_t>(static_cast<uint32_t>(now) - static_cast<uint32_t>(beginTime));
  if (silence <= mostSilence) return;
  LoggerHelper::Info("与服务器[{0}:{1}={2}]断开连接,通知上层:{3},timerId:{4},{5}-{6}={7}[closeTimeout]", host,
                     hostPort, Connected(), OnNetworkDisconnected.Name(), timerId, now, beginTime,
                     mostSilence);
  Close();
}

void TCPClientWorker::Close() {
  if (isConnecting) {
    connecting.Stop();
    PostedEvents::Post(Action<>::Unowned([connectedCB = TakeCallback()] { connectedCB(false); }));
  }
  EndSession();
  for (const char* step :
       {"thread.Abort 1", "thread.Abort 2", "stopReceive", "receiveMarkQueue.Clear", "client.Close"})
    LoggerHelper::Info(step);
  if (OnNetworkDisconnected) PostedEvents::Post(OnNetworkDisconnected);
  LoggerHelper::Info("-close() connected:{0} 已断开与服务器[{1}:{2}]连接！", Connected(), host, hostPort);
}

void TCPClientWorker::enableTimeout(bool state) { closeTimeout(state ? CLOSE_TIMEOUT() : Never); }

void TCPClientWorker::closeTimeout(int32_t silence) {
  mostSilence = silence;
  if (receiver) receiver->SetLastSign(RunningClock::TicksMs());
}

void TCPClientWorker::AddNeedSeriNumHead(uint16_t headid) { needSeriNumHeads.push_back(headid); }
void TCPClientWorker::AddNeedIgnoreHead(uint16_t headid) { needIgnoreHeads.push_back(headid); }

bool TCPClientWorker::CheckCanBeCache(std::string_view data) const {
  return !BeginsWithAny(needIgnoreHeads, data);
}
