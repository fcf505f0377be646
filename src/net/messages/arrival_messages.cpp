/*
 * Decodes the messages that bring entities to the client or take them away, and passes the results
 * on as events. For an entity that comes into view, the type id leads to a definition, and that
 * tells how to read the attributes behind the pose. The client's own entity arrives in two
 * messages: handling the first stores its definition in `CurrentEntity`, and decoding the second
 * depends on it.
 */
#include "net/messages/arrival_messages.h"

#include <memory>
#include <ranges>

#include "foundation/log/logger_helper.h"
#include "foundation/text/packing.h"
#include "net/definitions/def_parser.h"
#include "net/messages/records/record_reading.h"

using net::MessageReader, net::Pooled;

namespace {
// What stands before the attributes of an entity that comes into view.
Pooled<CellAttachedInfo> ReadArrival(MessageReader& reader) {
  // The order of the reads is the layout of the message: type id, entity id, pose.
  auto info = PlutoDataObjectPool::Get<CellAttachedInfo>();
  info->typeId = reader.Read<uint16_t>();
  info->id = reader.Read<uint32_t>();
  net::ReadPose(reader, *info);
  return info;
}

// Null for a type that is unknown or has no place in the client's world.
std::shared_ptr<EntityDef> FindCellType(uint16_t typeId) {
  std::shared_ptr<EntityDef> type = DefParser::Instance().GetEntityByID(typeId);
  // An unknown type goes back as null without a word here; only a known type without a cell client
  // is warned about.
  if (!type || type->BHasCellClient) return type;
  LoggerHelper::Warning("EntityType {0} is not supported in client!!!", type->Name);
  return nullptr;
}

void Announce(Pooled<CellAttachedInfo> info) {
  // Shared ownership lets a listener hold on to the record after the event is over.
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity,
                                std::shared_ptr<CellAttachedInfo>(std::move(info)));
}
}  // namespace

// The key is told at once: it holds even if the rest of the message is damaged. It goes back to the server as
// it came, whatever its bytes.
void net::ReadBaseAttached(MessageReader& reader, BaseAttachedInfo& info) {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().ReConnectKey, reader.ReadCounted());
  info.typeId = reader.Read<uint16_t>();
  info.id = reader.Read<uint32_t>();
  info.dbid = reader.Read<uint32_t>();
  info.entity = DefParser::Instance().GetEntityByID(info.typeId);
  // Without a definition the layout of the attributes is unknown, so the rest of the body stays
  // unread.
  if (info.entity) ReadProperties(reader, reader.End(), *info.entity, info, ReportedFault::FailedValue);
}

void EntityAttachedPluto::HandleData() {
  // Stored before the base class handles the record. `ReadCellAttached` needs it, because its own
  // message carries no type id.
  CurrentEntity() = info->entity;
  RecordPluto::HandleData();
}

void net::ReadCellAttached(MessageReader& reader, CellAttachedInfo& info) {
  info.id = reader.Read<uint32_t>();
  ReadPose(reader, info);
  info.entity = Pluto::CurrentEntity();
  if (info.entity) ReadProperties(reader, reader.End(), *info.entity, info);
}

void AOINewEntityPluto::DoDecode(MessageReader& reader) {
  info = ReadArrival(reader);
  info->entity = FindCellType(info->typeId);
  if (!info->entity) return;
  net::ReadProperties(reader, reader.End(), *info->entity, *info);
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Receive(MSGIDType::MSGID_CLIENT_AOI_NEW_ENTITY, {info->ToString()});
  }
}

void AOINewEntityPluto::HandleData() { Announce(std::move(info)); }

void AOIEntitiesPluto::DoDecode(MessageReader& reader) {
  // One decoder object serves all messages of this type, so entries may be left from an earlier
  // one.
  list.clear();
  // Read only to move the reader past it; the entries with a length in front begin behind it.
  ReadArrival(reader);  // has no meaning
  while (!reader.IsAtEnd()) {
    const size_t length = reader.Read<uint16_t>();
    // The length does not count its own two bytes: if it stands at 10 and says 40, the entry runs
    // from 12 to 52.
    const size_t end = reader.Position() + length;
    Pooled<CellAttachedInfo> info = ReadArrival(reader);
    info->entity = FindCellType(info->typeId);
    if (info->entity) {
      net::ReadProperties(reader, end, *info->entity, *info);
      list.push_back(std::move(info));
    } else {
      // Skips the attributes that cannot be read without a definition, so that the next entry is
      // found at its right place.
      reader.MoveTo(end);
    }
  }
  if (RPCMsgLogManager::IsRecord()) {
    const auto texts = std::views::transform(list, [](const auto& info) { return info->ToString(); });
    RPCMsgLogManager::Receive(MSGIDType::MSGID_CLIENT_AOI_ENTITIES, {CommonUtils::PackList(texts)});
  }
}

void AOIEntitiesPluto::HandleData() {
  // The list is emptied before the first event, so the loop walks records that no longer belong to
  // the member, whatever a listener sets off.
  for (Pooled<CellAttachedInfo>& info : std::exchange(list, {})) Announce(std::move(info));
}

void AOIDelEntityPluto::DoDecode(MessageReader& reader) {
  entityID = reader.Read<uint32_t>();
  if (RPCMsgLogManager::IsRecord()) {
    RPCMsgLogManager::Receive(MSGIDType::MSGID_CLIENT_AOI_DEL_ENTITY, {entityID});
  }
}

void AOIDelEntityPluto::HandleData() {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOIDelEntity, entityID);
}
