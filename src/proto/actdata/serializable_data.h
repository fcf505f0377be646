#pragma once

#include "proto/actdata/actor.h"
#include "proto/actdata/equipment.h"
#include "proto/actdata/skill.h"
#include "proto/actdata/visual_fx.h"
#include "proto/codec/record.h"

// All action data. The key of a record counts, not its own `ID`; and a key may have no record.
struct ACTSerializableData {
  PROTO_RECORD(ACTSerializableData);
  PROTO_FIELD(1, proto::IdMap<ACTDataSkill>, SkillsDict);
  PROTO_FIELD(2, proto::IdMap<ACTDataActor>, ActorsDict);
  PROTO_FIELD(3, proto::IdMap<ACTDataVisualFX>, VisualFXsDict);
  PROTO_FIELD(4, proto::IdMap<ACTDataEquipment>, EquipmentDict);
  PROTO_FIELD(5, proto::IdMap<ACTDataEquipmentFX>, EquipmentFXDict);  // no file fills it
};
