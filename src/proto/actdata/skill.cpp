/*
 * Keeps two views of a skill's typed event lists: one flat list sorted by index, and a map from
 * index to event. The typed lists are the source, and `Rebuild` derives both views from them. That
 * happens lazily, when a caller passes through `CheckDirty` while the dirty flag is set.
 */
#include "proto/actdata/skill.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "proto/codec/fields.h"

namespace {
// Calls `visit` with each event and its place, list by list.
void ForEachEvent(ACTDataSkill& skill, auto visit) {
  proto::ForEachField<ACTDataSkill>([&](auto field) {
    auto& list = skill.*field.member;
    if constexpr (requires { list.front()->EventIndex; }) std::ranges::for_each(list, visit);
  });
}
}  // namespace

std::shared_ptr<ACTDataSkill> ACTDataSkill::Clone() const {
  // This copy still shares its events with the original, so they must be replaced before `Rebuild`
  // stamps `SkillID` on them.
  ACTDataSkill clone(*this);
  ForEachEvent(clone, []<class Event>(std::shared_ptr<Event>& event) {
    event = std::static_pointer_cast<Event>(event->Clone());
  });
  clone.Rebuild();
  return std::make_shared<ACTDataSkill>(std::move(clone));
}

std::shared_ptr<ACTEventBase> ACTDataSkill::GetEventByIndex(int32_t index) {
  CheckDirty();
  const std::shared_ptr<ACTEventBase>* event = eventsByIndex.Find(index);
  return event ? *event : nullptr;
}

void ACTDataSkill::ResetID() {
  CheckDirty();
  // Never lowers `m_maxIdx`: from 1, indexes 3 and 7 give 8. The cap keeps the addition from
  // overflowing.
  for (const auto& [index, event] : eventsByIndex)
    m_maxIdx = std::max(m_maxIdx, std::min(event->EventIndex, INT32_MAX - 1) + 1);
}

void ACTDataSkill::Rebuild() {
  isDirty = false;
  events.clear();
  eventsByIndex.Clear();
  ForEachEvent(*this, [this](const std::shared_ptr<ACTEventBase>& event) {
    event->SkillID = ID;
    events.push_back(event);
    eventsByIndex.Set(event->EventIndex, event);
  });
  std::ranges::stable_sort(events, {}, &ACTEventBase::EventIndex);
}
