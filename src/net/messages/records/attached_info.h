#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "net/definitions/entity_def.h"
#include "net/messages/records/pluto_data_object_pool.h"
#include "platform/data/value.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

// The records that the messages of entities become. All come from `PlutoDataObjectPool`; `ClearData` makes
// them as new, and `ToString` is for the message log.

// One attribute, as its codec read it.
struct EntityPropertyValue {
  std::string ToString() const;
  void ClearData();

  std::shared_ptr<EntityDefProperties> Property;
  platform::Value Value;
};

// An entity, or only what has changed of one: then the fields that the message lacks stay empty.
struct AttachedInfo {
  virtual ~AttachedInfo() = default;
  virtual std::string ToString() const;
  virtual void ClearData();

  uint32_t id = 0;
  uint16_t typeId = 0;
  std::shared_ptr<EntityDef> entity;  // null for a type that the client does not know
  std::vector<net::Pooled<EntityPropertyValue>> props;
};

// An entity with a place in the world.
struct CellAttachedInfo : AttachedInfo {
  std::string ToString() const override;
  void ClearData() override;

  // In metres.
  platform::Vector3 Position() const;
  platform::Quaternion Rotation() const;

  // In units of 2 degrees.
  uint8_t eulerAnglesX = 0, eulerAnglesY = 0, eulerAnglesZ = 0;
  // In hundredths of a metre.
  int32_t x = 0, y = 0, z = 0;
  uint32_t checkFlag = 0;  // no message holds it
};

// The player's own entity.
struct BaseAttachedInfo : AttachedInfo {
  std::string ToString() const override;
  void ClearData() override;

  uint64_t dbid = 0;
};
