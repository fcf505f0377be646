#include "lua/api/server/server_proxy_facade.h"

#include "lua/api/facade/lua_facade.h"
#include "net/definitions/def_parser.h"
#include "net/proxy/net_socket_manager.h"
#include "net/proxy/remote_proxy.h"
#include "platform/script/binding.h"

namespace lua_api {
namespace {
struct ServerProxyFacade {};

void Connect(std::string_view ip, int32_t port, const ScriptCallback& onConnected) {
  ServerProxy::Instance().Connect(ip, port, onConnected);
}

void Login(const std::string& login) { ServerProxy::Instance().Login(std::span(&login, 1)); }

void CheckDefMD5() {
  const auto& digest = DefParser::Instance().DefContentMD5();
  if (!digest) throw platform::Error("the entity definitions are not loaded");
  ServerProxy::Instance().CheckDefMD5(*digest);
}

void SetBaseServer(std::string_view ip, int32_t port) {
  RemoteProxy::Instance().baseIP = ip;
  RemoteProxy::Instance().basePort = port;
}
}  // namespace

void AddServerProxyFacade(platform::TypeRegistry& types) {
  types.Add<ServerProxyFacade>("ServerProxyFacade")
      .Method("Connect", &Connect)
      .Method("CheckDefMD5", &CheckDefMD5)
      .Method("Login", &Login)
      .Method("BaseLogin", ToService<&ServerProxy::BaseLogin>)
      .Method("SetBaseServer", &SetBaseServer)
      .Method("EnableTimeout", ToService<&ServerProxy::enableTimeout>)
      .Method("IsEnableReconnect", ToService<&NetSocketManager::IsEnableReconnect>)
      .Method("Disconnect", ToService<&ServerProxy::Disconnect>);
}
}  // namespace lua_api
