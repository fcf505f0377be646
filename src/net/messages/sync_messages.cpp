#include "net/messages/sync_messages.h"

#include "net/definitions/def_parser.h"
#include "platform/core/error.h"

namespace net {
// Reads by the latest definition of the type's name, which may have been loaded after the attach.
void ReadOwnAttributes(MessageReader& reader, AttachedInfo& info) {
  if (!Pluto::CurrentEntity()) throw platform::Error("no entity is attached");
  const auto type = DefParser::Instance().GetEntityByName(Pluto::CurrentEntity()->Name);
  if (type) ReadProperties(reader, reader.End(), *type, info, ReportedFault::UnknownIndex);
}

void ReadOtherAttributes(MessageReader& reader, AttachedInfo& info) {
  info.id = reader.Read<uint32_t>();
  const std::shared_ptr<EntityDef> type = Pluto::GetEntity(info.id);
  if (type) ReadProperties(reader, reader.End(), *type, info);
}

void ReadPull(MessageReader& reader, CellAttachedInfo& info) {
  info.x = reader.Read<int16_t>();
  info.y = reader.Read<int16_t>();
}
}  // namespace net
