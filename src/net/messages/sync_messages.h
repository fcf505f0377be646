#pragma once

#include "net/messages/record_pluto.h"
#include "net/messages/records/record_reading.h"

// How the servers keep entities in step: the player's own, and those with an id.
namespace net {
void ReadOwnAttributes(MessageReader& reader, AttachedInfo& info);
void ReadOtherAttributes(MessageReader& reader, AttachedInfo& info);
void ReadPull(MessageReader& reader, CellAttachedInfo& info);

template <void (*Read)(MessageReader&, CellAttachedInfo&)>
void ReadOther(MessageReader& reader, CellAttachedInfo& info) {
  info.id = reader.Read<uint32_t>();
  Read(reader, info);
}

template <MSGIDType Id, void (*Read)(MessageReader&, AttachedInfo&), const std::string RPCEvents::*Event>
using AttributePluto = RecordPluto<Id, AttachedInfo, Read, Event>;
template <MSGIDType Id, void (*Read)(MessageReader&, CellAttachedInfo&),
          const std::string RPCEvents::*Event = nullptr>
using PositionPluto = RecordPluto<Id, CellAttachedInfo, Read, Event>;
}  // namespace net

using AvatarAttriSyncPluto = net::AttributePluto<MSGIDType::MSGID_CLIENT_AVATAR_ATTRI_SYNC,
                                                 net::ReadOwnAttributes, &RPCEvents::AvatarAttriSync>;
using OtherAttriSyncPluto = net::AttributePluto<MSGIDType::MSGID_CLIENT_OTHER_ENTITY_ATTRI_SYNC,
                                                net::ReadOtherAttributes, &RPCEvents::OtherAttriSync>;

using EntityPosSyncPluto =
    net::PositionPluto<MSGIDType::MSGID_CLIENT_ENTITY_POS_SYNC, net::ReadPose, &RPCEvents::EntityPosSync>;
using EntityPosTeleportPluto = net::PositionPluto<MSGIDType::MSGID_CLIENT_ENTITY_POS_TELEPORT, net::ReadPose,
                                                  &RPCEvents::EntityPosTeleport>;
using OtherEntityPosSyncPluto =
    net::PositionPluto<MSGIDType::MSGID_CLIENT_OTHER_ENTITY_POS_SYNC, net::ReadOther<net::ReadPose>,
                       &RPCEvents::OtherEntityPosSync>;
using OtherEntityPosTeleportPluto =
    net::PositionPluto<MSGIDType::CLIENT_OTHER_ENTITY_TELEPORT, net::ReadOther<net::ReadPose>,
                       &RPCEvents::OtherEntityPosTeleport>;
// Nothing in the client follows a pull.
using EntityPosPullPluto = net::PositionPluto<MSGIDType::CLIENT_ENTITY_POS_PULL, net::ReadPull>;
using OtherEntityPosPullPluto =
    net::PositionPluto<MSGIDType::CLIENT_OTHER_ENTITY_POS_PULL, net::ReadOther<net::ReadPull>>;
