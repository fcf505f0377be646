#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/data/value.h"

// The one front of the connection to the servers. What it is asked to send never fails towards the game: it
// is logged, and nothing goes out. Main thread only.
class ServerProxy : public platform::Object {
 public:
  using ConnectedAction = platform::Action<bool>;

  // The selected proxy: that of the servers, until somebody switches.
  static ServerProxy& Instance();
  static void SwitchToRemote();
  static void SwitchToLocal();
  // Switches to a proxy of the caller's, which must outlive its selection.
  static void Switch(ServerProxy& proxy);
  // These ask about the connection to a server, whichever proxy is selected.
  static bool Connected();
  static bool Connecting();
  // Whether what is sent goes out at once, and neither waits for a relogin nor seems to get lost.
  static bool SendsAtOnce();
  // Whether the game server has refused to take the player back. Any new line ends that.
  static bool Refused();

  // The outcome comes to `connectedCB` in a later frame. The result is always false.
  virtual bool Connect(std::string_view ip, int32_t port, ConnectedAction connectedCB) = 0;
  virtual void Disconnect() = 0;
  // Calls a method of the entity that the client is attached to.
  virtual void RpcCall(std::string_view funcName, const platform::List& args) = 0;
  virtual void Login(std::span<const std::string> args) = 0;
  virtual void Login(std::string_view passport, std::string_view password, std::string_view loginArgs) = 0;
  virtual void BaseLogin(std::string_view token) = 0;

  // Angles are in units of 2 degrees, places in hundredths of a metre.
  virtual void Move(uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ, int32_t x, int32_t y,
                    int32_t z) = 0;
  virtual void OthersMove(uint32_t entityID, uint8_t eulerAnglesX, uint8_t eulerAnglesY, uint8_t eulerAnglesZ,
                          int32_t x, int32_t y, int32_t z) = 0;
  virtual void BossPartMove(uint32_t entityID, uint8_t partID, int32_t x, int32_t y, int32_t z) = 0;

  virtual void SendReConnectKey(std::string_view key, uint32_t msgCnt) = 0;
  virtual void CheckDefMD5(std::span<const std::byte> bytes) = 0;

  // Each frame: first `Process`, then `Update`, which handles what has come for as long as the frame's budget
  // lasts, and at least one message.
  virtual void Process() = 0;
  virtual void Update() = 0;

  // Connects to the game server again and logs in with the key of the last login. While a login is under way
  // it does nothing.
  virtual void ReConnect() = 0;

  virtual int32_t GetHandleQueueCount() const = 0;
  virtual int32_t GetRecieveQueueCount() const = 0;
  virtual void enableTimeout(bool state) = 0;
  virtual void IsEnableReconnect(bool enable) = 0;
  virtual void MaxHandleDataTimePerFrame(float spaceTime) = 0;
  // Without effect: the budget is `MaxHandleDataTimePerFrame`.
  virtual void SetHandlePerPackageSpaceTime(float value) = 0;
  virtual void PrintCacheData() = 0;
  virtual void Release() = 0;

  bool pauseHandleData = false;
};
