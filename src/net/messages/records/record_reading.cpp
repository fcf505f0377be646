#include "net/messages/records/record_reading.h"

#include <exception>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "platform/core/error.h"

namespace net {
namespace {
using Property = std::shared_ptr<EntityDefProperties>;

platform::Value ReadValue(MessageReader& reader, const EntityDefProperties& property) {
  if (!property.VType) throw platform::Error("the attribute {} has no type", property.Name);
  return property.VType->Decode(reader);
}

void Add(MessageReader& reader, const Property& property, AttachedInfo& info) {
  auto value = PlutoDataObjectPool::Get<EntityPropertyValue>();
  value->Property = property;
  value->Value = ReadValue(reader, *property);
  info.props.push_back(std::move(value));
}

// Behind the count of a text, a blob or a table, reading may succeed at the second attempt. Nowhere else.
void AddOrReport(MessageReader& reader, uint16_t index, const Property& property, AttachedInfo& info) try {
  Add(reader, property, info);
} catch (const std::exception& error) {
  const platform::Value next = ReadValue(reader, *property);
  if (!reader.budget.Spend()) return;
  LoggerHelper::Error("prop Set Error::{0}--{1},{2},{3},{4}", index, property->Name, error.what(),
                      property->VType->ClassName(), next);
}
}  // namespace

void ReadPose(MessageReader& reader, CellAttachedInfo& info) {
  info.eulerAnglesX = reader.Read<uint8_t>();
  info.eulerAnglesY = reader.Read<uint8_t>();
  info.eulerAnglesZ = reader.Read<uint8_t>();
  info.x = reader.Read<int32_t>();
  info.y = reader.Read<int32_t>();
  info.z = reader.Read<int32_t>();
}

void ReadProperties(MessageReader& reader, size_t end, const EntityDef& type, AttachedInfo& info,
                    ReportedFault reported) {
  while (reader.Position() < end) {
    const auto index = reader.Read<uint16_t>();
    const Property* property = type.Properties.Find(index);
    if (!property) {
      if (reported == ReportedFault::UnknownIndex && reader.budget.Spend()) {
        LoggerHelper::Error("{0}=={1}", index, false);
      }
    } else if (reported == ReportedFault::FailedValue) {
      AddOrReport(reader, index, *property, info);
    } else {
      Add(reader, *property, info);
    }
  }
}
}  // namespace net
