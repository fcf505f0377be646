#pragma once

#include "net/proxy/server_proxy.h"

// Takes the place of the servers where there are none: everything that it is asked is lost, and nothing
// comes.
class LocalProxy : public ServerProxy {
 public:
  bool Connect(std::string_view, int32_t, ConnectedAction) override { return false; }
  void Disconnect() override {}
  void RpcCall(std::string_view, const platform::List&) override {}
  void Login(std::span<const std::string>) override {}
  void Login(std::string_view, std::string_view, std::string_view) override {}
  void BaseLogin(std::string_view) override {}
  void Move(uint8_t, uint8_t, uint8_t, int32_t, int32_t, int32_t) override {}
  void OthersMove(uint32_t, uint8_t, uint8_t, uint8_t, int32_t, int32_t, int32_t) override {}
  void BossPartMove(uint32_t, uint8_t, int32_t, int32_t, int32_t) override {}
  void SendReConnectKey(std::string_view, uint32_t) override {}
  void CheckDefMD5(std::span<const std::byte>) override {}
  void Process() override {}
  void Update() override {}
  void ReConnect() override {}
  int32_t GetHandleQueueCount() const override { return 0; }
  int32_t GetRecieveQueueCount() const override { return 0; }
  void enableTimeout(bool) override {}
  void IsEnableReconnect(bool) override {}
  void MaxHandleDataTimePerFrame(float) override {}
  void SetHandlePerPackageSpaceTime(float) override {}
  void PrintCacheData() override {}
  void Release() override {}
};
