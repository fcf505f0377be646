#pragma once

#include <cstdint>
#include <vector>

#include "net/messages/record_pluto.h"

namespace net {
void ReadBaseAttached(MessageReader& reader, BaseAttachedInfo& info);
void ReadCellAttached(MessageReader& reader, CellAttachedInfo& info);
}  // namespace net

// The client is attached to an entity of its own: the attributes that its base on the servers knows.
class EntityAttachedPluto final
    : public net::RecordPluto<MSGIDType::MSGID_CLIENT_ENTITY_ATTACHED, BaseAttachedInfo,
                              net::ReadBaseAttached, &RPCEvents::EntityAttached> {
 public:
  void HandleData() override;
};

// The same entity is in the world now: its place, and the attributes that its cell on the servers knows.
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

// Many entities come into view. Entities of types that the client does not know are left out.
class AOIEntitiesPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  std::vector<net::Pooled<CellAttachedInfo>> list;
};

// An entity is out of view.
class AOIDelEntityPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  uint32_t entityID = 0;
};
