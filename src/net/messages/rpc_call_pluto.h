#pragma once

#include <string>

#include "net/messages/pluto.h"
#include "platform/data/value.h"

// A remote call: by the client to its entity on the servers, and by them to the client.
class RpcCallPluto final : public Pluto {
 public:
  // The body as it is sent. Raises for arguments that the method does not take; its definition tells their
  // number and types.
  static std::string Encode(const EntityDefMethod& svrMethod, bool toCell, const platform::List& args);

  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  const EntityDefMethod* method = nullptr;
  platform::List arguments;
};
