#pragma once

#include <cstddef>

#include "net/codec/message_reader.h"
#include "net/messages/records/attached_info.h"

// The pieces of which the messages of entities are made.
namespace net {
// Where an entity is, and how it is turned.
void ReadPose(MessageReader& reader, CellAttachedInfo& info);

// Which fault of an attribute list costs a log line, and only that. Without it an unknown index is passed
// over in silence, and a value that cannot be read fails the message.
enum class ReportedFault { None, UnknownIndex, FailedValue };

// The attributes of an entity of that type, up to `end`. The last may run beyond it, but not beyond the body.
void ReadProperties(MessageReader& reader, size_t end, const EntityDef& type, AttachedInfo& info,
                    ReportedFault reported = ReportedFault::None);
}  // namespace net
