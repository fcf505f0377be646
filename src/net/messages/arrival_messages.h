#pragma once

#include <cstdint>
#include <vector>

#include "net/messages/record_pluto.h"

namespace net {
void ReadBaseAttached(MessageReader& reader, BaseAttachedInfo& info);
void ReadCellAttached(MessageReader& reader, CellAttachedInfo& info);
}  // namespace net

// The client is attached to an entity of its own: first to what its base tells...
class EntityAttachedPluto final
    : public net::RecordPluto<MSGIDType::MSGID_CLIENT_ENTITY_ATTACHED, BaseAttachedInfo,
                              net::ReadBaseAttached, &RPCEvents::EntityAttached> {
 public:
  void HandleData() override;
};

// ...and then to what its cell does, once it is in the world.
using EntityCellAttachedPluto =
    net::RecordPluto<MSGIDType::MSGID_CLIENT_ENTITY_CELL_ATTACHED, CellAttachedInfo, net::ReadCellAttached,
                     &RPCEvents::EntityCellAttached>;

// Another entity comes into view. The listeners may keep its record.
class AOINewEntityPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  net::Pooled<CellAttachedInfo> info;
};

// Many do. Those that the client does not know are left out.
class AOIEntitiesPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  std::vector<net::Pooled<CellAttachedInfo>> list;
};

// One is out of view.
class AOIDelEntityPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  uint32_t entityID = 0;
};
