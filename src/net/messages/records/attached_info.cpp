#include "net/messages/records/attached_info.h"

#include <ranges>

#include "foundation/text/a10001.h"
#include "foundation/text/packing.h"

namespace {
using foundation::Format;

struct RecordFormats : foundation::Names<RecordFormats> {
  const std::string Attached = Text(11248);
  const std::string CellAttached = Text(11249);
};

std::string TypeName(const AttachedInfo& info) { return info.entity ? info.entity->Name : ""; }

std::string PropsText(const AttachedInfo& info) {
  return CommonUtils::PackList(
      std::views::transform(info.props, [](const auto& property) { return property->ToString(); }));
}
}  // namespace

std::string EntityPropertyValue::ToString() const { return Format("{0}:{1}", Property->Name, Value); }

void EntityPropertyValue::ClearData() {
  Property = nullptr;
  Value = nullptr;
}

std::string AttachedInfo::ToString() const {
  return Format(RecordFormats::Instance().Attached, id, typeId, TypeName(*this), PropsText(*this));
}

void AttachedInfo::ClearData() {
  id = 0;
  typeId = 0;
  entity = nullptr;
  props.clear();
}

std::string CellAttachedInfo::ToString() const {
  return Format(RecordFormats::Instance().CellAttached, id, typeId, TypeName(*this), eulerAnglesX,
                eulerAnglesY, eulerAnglesZ, x, y, z, checkFlag, Position(), PropsText(*this));
}

void CellAttachedInfo::ClearData() {
  AttachedInfo::ClearData();
  eulerAnglesX = eulerAnglesY = eulerAnglesZ = 0;
  x = y = z = 0;
  checkFlag = 0;
}

// Multiplied, since a division by 100 rounds otherwise.
platform::Vector3 CellAttachedInfo::Position() const {
  return platform::Vector3{static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)} * 0.01f;
}

platform::Quaternion CellAttachedInfo::Rotation() const {
  constexpr int DegreesPerStep = 2;
  const auto degrees = [](uint8_t angle) { return static_cast<float>(angle * DegreesPerStep); };
  return platform::Quaternion::FromEuler(
      {degrees(eulerAnglesX), degrees(eulerAnglesY), degrees(eulerAnglesZ)});
}

std::string BaseAttachedInfo::ToString() const {
  return Format("bai-id:{0},type:{1},ety:{2},dbid:{3},props:{4}", id, typeId, TypeName(*this), dbid,
                PropsText(*this));
}

void BaseAttachedInfo::ClearData() {
  AttachedInfo::ClearData();
  dbid = 0;
}
