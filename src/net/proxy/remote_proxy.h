#pragma once

#include <optional>
#include <string>
#include <vector>

#include "net/messages/login_messages.h"
#include "net/messages/move_messages.h"
#include "net/proxy/send_cache.h"
#include "net/proxy/server_proxy.h"
#include "net/transport/received_bodies.h"
#include "net/transport/tcp_client_worker.h"
#include "platform/core/hook.h"

// The connection to the servers themselves. It keeps a copy of all that it has sent since the login at the
// game server, and counts what it has received: so after a reconnect both sides send again just what the
// other lacks.
class RemoteProxy final : public ServerProxy {
 public:
  // Ends all entities of the server but the player's. The registry of entities sets it.
  static inline platform::Hook<void()> DestroyAllOtherServerEntities{
      "EntityMgr.DestroyAllOtherServerEntities", platform::WhenUnset::StaySilent};

  static RemoteProxy& Instance();
  RemoteProxy();

  bool Connect(std::string_view ip, int32_t port, ConnectedAction connectedCB) override;
  void Disconnect() override;
  void RpcCall(std::string_view funcName, const platform::List& args) override;
  void Login(std::span<const std::string> args) override;
  void Login(std::string_view passport, std::string_view password, std::string_view loginArgs) override;
  void BaseLogin(std::string_view token) override;
  void Move(uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ, int32_t x, int32_t y,
            int32_t z) override;
  void OthersMove(uint32_t entityID, uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ,
                  int32_t x, int32_t y, int32_t z) override;
  void BossPartMove(uint32_t entityID, uint8_t partID, int32_t x, int32_t y, int32_t z) override;
  void SendReConnectKey(std::string_view key, uint32_t msgCnt) override;
  void CheckDefMD5(std::span<const std::byte> bytes) override;
  void Process() override { worker.Process(); }
  void Update() override;
  void ReConnect() override;
  int32_t GetHandleQueueCount() const override;
  int32_t GetRecieveQueueCount() const override;
  void enableTimeout(bool state) override { worker.enableTimeout(state); }
  void IsEnableReconnect(bool enable) override { enableConnect = enable; }
  void MaxHandleDataTimePerFrame(float spaceTime) override { maxHandleDataTimePerFrame = spaceTime; }
  void SetHandlePerPackageSpaceTime(float) override {}
  void PrintCacheData() override;
  void Release() override { worker.Release(); }

  // For the developers' console: while receiving is off, `Update` handles nothing. `RevieveOne` handles one
  // message, whatever else holds them back.
  void SetRecieveState(bool on) { canReceive = on; }
  void RevieveOne();

  bool SendsAtOnce() const;
  bool IsRefused() const { return isRefused; }

  TCPClientWorker worker;
  // The game server of the last login, to which `ReConnect` goes.
  std::string baseIP;
  int32_t basePort = 0;
  // While this is on, some of the game's calls go nowhere.
  bool SomeToLocal = false;

 private:
  void Send(std::string_view body);
  // True if the message went out. Exceptions are logged.
  bool SendLogin(const auto& encode);
  void SendWaitPack(uint32_t sendDataIndex);
  void HandleForAWhile();
  void Handle(std::span<char> body);

  void CloseHandler();
  void OnNetStatusListener(std::string_view status);
  void OnLoginResp(LoginResult result);
  void OnBaseLogin(std::string_view ip, int32_t port, std::string_view token);
  void SetReConnectKey(std::string_view key) { reConnectKey = key; }
  void ReConnectResp(int32_t errID, uint32_t msgCnt);

  net::ReceivedBodies handleQueue;
  uint32_t receiveCount = 0;
  SendCache sendCache;
  size_t sentSinceSign = 0;  // messages since the server last said something
  // Behind a relogin message nothing goes out before its answer: the replay delivers it, from this number on.
  std::optional<uint32_t> firstHeldBack;
  // Leads back to the game to which the counts belong. What a login server gets and sends is counted too, so
  // from there on it is empty, until the next game gives one.
  std::string reConnectKey;
  bool isRefused = false;  // the relogin on this line

  MovePluto movePluto;
  OthersMovePluto othersMovePluto;
  BossPartMovePluto bossPartMovePluto;

  float maxHandleDataTimePerFrame = 0.01f;  // in seconds
  bool enableConnect = false;               // for the log alone
  bool canReceive = true;
};
