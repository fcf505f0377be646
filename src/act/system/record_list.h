#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "foundation/text/value_parsers.h"
#include "proto/actdata/serializable_data.h"

// All records of one kind, by id. The game hands over the map that it has read, and only looks records up.
// Tools keep an authored list beside the map, and change both.
template <class Record> class RecordList {
 public:
  using Shared = std::shared_ptr<Record>;
  using Dict = proto::IdMap<Record>;

  // Null for an unknown id, and for one that is known without a record.
  Shared Get(int32_t id) const {
    const Shared* found = dict.Find(id);
    return found ? *found : nullptr;
  }
  const Dict& GetDict() const { return dict; }
  void SetDict(Dict newDict) { dict = std::move(newDict); }

  // Whether the authored list is empty, whatever the map holds.
  bool IsEmpty() const { return dataList.empty(); }
  // Fills the map anew from the authored list. Raises if two records have one id.
  void ReInitDict() {
    dict.Clear();
    for (const Shared& record : dataList) {
      if constexpr (IsTimeline) record->SetDirty(true);
      foundation::AddNew(dict, record->ID, record);
    }
  }

  // Makes an empty record, unless there is one.
  void Create(int32_t id) {
    if (Get(id)) return;
    const auto record = std::make_shared<Record>();
    record->ID = id;
    Add(record);
  }
  Shared LoadOrCreate(int32_t id) {
    Create(id);
    const Shared record = Get(id);
    if constexpr (IsTimeline) record->ResetID();
    return record;
  }
  // Removes the entry of the record's own `ID`, which may differ from `id`.
  void Remove(int32_t id) {
    const Shared record = Get(id);
    if (!record) return;
    dict.Remove(record->ID);
    const auto place = std::ranges::find(dataList, record);
    if (place != dataList.end()) dataList.erase(place);
  }

  // Copies a record to another id, and replaces what stands there. Null without a source, or if both ids are
  // the same.
  Shared Clone(int32_t sourceId, int32_t targetId) requires requires(Record record) { record.Clone(); }
  {
    const Shared source = Get(sourceId);
    if (!source || sourceId == targetId) return nullptr;
    Remove(targetId);
    const Shared copy = source->Clone();
    copy->ID = targetId;
    Add(copy);
    return copy;
  }

  std::vector<Shared> dataList;  // as authored

 private:
  static constexpr bool IsTimeline = requires(Record record) { record.SetDirty(true); };

  void Add(const Shared& record) {
    dict.Set(record->ID, record);
    dataList.push_back(record);
  }

  Dict dict;
};

using ACTDataActorList = RecordList<ACTDataActor>;
using ACTDataSkillList = RecordList<ACTDataSkill>;
using ACTDataVisualFXList = RecordList<ACTDataVisualFX>;
using ACTDataEquipmentList = RecordList<ACTDataEquipment>;
using ACTDataEquipmentFXList = RecordList<ACTDataEquipmentFX>;
