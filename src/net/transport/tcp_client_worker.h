#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "net/transport/received_bodies.h"
#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/core/routine_scheduler.h"
#include "platform/net/socket.h"

namespace net {
class FrameReceiver;
}  // namespace net

// The client's one connection to a server. It carries message bodies as frames, and closes when the server
// has been silent for too long. Main thread only.
//
// A connect gives a socket and a receiver of their own; `Close`, or the next connect, ends both.
class TCPClientWorker : public platform::Object {
 public:
  using ConnectedAction = platform::Action<bool>;
  using NetStatusListener = platform::Action<std::string_view>;

  // The silence in milliseconds that `enableTimeout` allows. Start-up sets it.
  static int32_t& CLOSE_TIMEOUT();

  TCPClientWorker();
  ~TCPClientWorker() override;

  // `connectedCB` is called once, in a later frame; at once if another connect is under way. A host that is
  // unknown leaves a standing connection alone. What the last connection has received and nobody has taken is
  // dropped.
  void Connect(std::string_view ip, int32_t port, ConnectedAction connectedCB);
  bool Connecting() const { return isConnecting; }
  // True from just before `connectedCB` hears of it until `Close`, the next connect or a failed send. That
  // the server has ended the connection doesn't change it.
  bool Connected() const;
  // Whether something still reads what the server sends.
  bool isReceiving() const;

  // Sends a body as one frame. Without a connection it is dropped.
  void Send(std::string_view data);

  // Takes over all bodies that wait, in place of what `bodies` held. Those count as waiting until the next
  // call, and while too much waits nothing more is read.
  void Recv(net::ReceivedBodies& bodies);
  size_t GetRecieveQueueCount() const;

  // Ends a connect that is under way, too, whose callback then hears false. Each close posts
  // `OnNetworkDisconnected`, connected or not.
  void Close();

  // The watch on the server's silence is off until it is enabled here.
  void enableTimeout(bool state);
  // In milliseconds.
  void closeTimeout(int32_t silence);
  int32_t closeTimeout() const { return mostSilence; }

  // Frames of these messages carry a number that counts them, from 0 on each connection.
  void AddNeedSeriNumHead(uint16_t headid);
  void AddNeedIgnoreHead(uint16_t headid);
  // False for a body that begins with an ignored head.
  bool CheckCanBeCache(std::string_view data) const;

  void statusListener(NetStatusListener listener) { netStatusListener = std::move(listener); }
  platform::Action<> OnNetworkDisconnected;

  const std::string& ip() const { return host; }
  int32_t port() const { return hostPort; }

  // The owner calls these two in each frame and at its end. There is nothing to do.
  void Process() {}
  void Release() {}

 private:
  platform::Routine<> WaittingConnectCompleted();
  void OpenClient(const std::vector<platform::Socket::Endpoint>& endpoints);
  // Ends the connect under way, and gives its callback.
  ConnectedAction TakeCallback();
  bool BeginSession();
  void EndSession();
  void closeNotice();

  std::string host;
  int32_t hostPort = 0;
  bool isConnecting = false;
  ConnectedAction whenConnected;
  platform::RoutineHandle connecting;

  std::unique_ptr<platform::Socket> client;
  std::unique_ptr<net::FrameReceiver> receiver;  // from a connect's success to the end of the session
  uint32_t timerId = 0;
  int32_t mostSilence;

  std::string frame;  // the last one sent, for its memory
  uint16_t sendSerialNumber = 0;
  bool isPrintClose = false;  // the loss of this connection was logged
  std::vector<uint16_t> needSeriNumHeads;
  std::vector<uint16_t> needIgnoreHeads;

  NetStatusListener netStatusListener;
};
