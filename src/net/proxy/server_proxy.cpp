#include "net/proxy/server_proxy.h"

#include "net/proxy/local_proxy.h"
#include "net/proxy/remote_proxy.h"
#include "platform/core/singleton.h"

namespace {
struct Selection {
  ServerProxy* proxy = &RemoteProxy::Instance();
};
}  // namespace

ServerProxy& ServerProxy::Instance() { return *platform::Singleton<Selection>().proxy; }

void ServerProxy::SwitchToRemote() { Switch(RemoteProxy::Instance()); }
void ServerProxy::SwitchToLocal() { Switch(platform::Singleton<LocalProxy>()); }
void ServerProxy::Switch(ServerProxy& proxy) { platform::Singleton<Selection>().proxy = &proxy; }

bool ServerProxy::Connected() { return RemoteProxy::Instance().worker.Connected(); }
bool ServerProxy::Connecting() { return RemoteProxy::Instance().worker.Connecting(); }
bool ServerProxy::SendsAtOnce() { return RemoteProxy::Instance().SendsAtOnce(); }
bool ServerProxy::Refused() { return RemoteProxy::Instance().IsRefused(); }
