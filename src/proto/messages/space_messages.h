/*
 * Plain data for client entities, actions and space events, one struct for each kind of entry.
 * Entities, removals, actions and events also have a wrapper message around a vector, so that
 * several travel as one message. Nothing here links the entries: ids such as `entity_id` and
 * `action_id` are bare numbers that the receiver has to match.
 */
#pragma once

#include "proto/messages/pb_message.h"

// Client entities, their actions and the events of a space. What the fields mean is up to the scripts.

struct PbClientEntity {
  PROTO_MESSAGE(PbClientEntity);
  PROTO_REQUIRED(1, uint32_t, entity_type);
  PROTO_REQUIRED(2, uint32_t, entity_id);
  PROTO_REQUIRED(3, uint32_t, entity_x);
  PROTO_REQUIRED(4, uint32_t, entity_y);
  PROTO_FIELD(5, uint32_t, entity_param1);
  PROTO_FIELD(6, uint32_t, entity_param2);
  PROTO_FIELD(7, uint32_t, entity_param3);
};

struct PbClientEntityList {
  PROTO_MESSAGE(PbClientEntityList);
  PROTO_FIELD(1, std::vector<PbClientEntity>, clientEntityList);
};

// Carries the id alone, without the type that `PbClientEntity` gives beside it, so a removal has
// to be matched by `entity_id`.
struct PbClientEntityRemove {
  PROTO_MESSAGE(PbClientEntityRemove);
  PROTO_REQUIRED(1, uint32_t, entity_id);
};

struct PbClientEntityRemoveList {
  PROTO_MESSAGE(PbClientEntityRemoveList);
  PROTO_FIELD(1, std::vector<PbClientEntityRemove>, clientEntityRemoveList);
};

struct PbClientAction {
  PROTO_MESSAGE(PbClientAction);
  PROTO_REQUIRED(1, uint32_t, action_id);
  PROTO_REQUIRED(2, uint32_t, trigger_entity_id);
  PROTO_REQUIRED(3, uint32_t, trigger_entity_x);
  PROTO_REQUIRED(4, uint32_t, trigger_entity_y);
  PROTO_REQUIRED(5, uint32_t, trigger_entity_face);
};

struct PbClientActionList {
  PROTO_MESSAGE(PbClientActionList);
  PROTO_FIELD(1, std::vector<PbClientAction>, clientActionList);
};

struct PbSpaceActionEvent {
  PROTO_MESSAGE(PbSpaceActionEvent);
  PROTO_REQUIRED(1, uint32_t, action_id);
  PROTO_REQUIRED(2, uint32_t, event_type);
  // Signed, unlike the parameters of `PbClientEntity`: -1 stays -1 here, but would become
  // 4294967295 there.
  PROTO_FIELD(3, int32_t, event_param1);
  PROTO_FIELD(4, int32_t, event_param2);
};

struct PbSpaceActionEventList {
  PROTO_MESSAGE(PbSpaceActionEventList);
  PROTO_FIELD(1, std::vector<PbSpaceActionEvent>, spaceActionEventList);
};

// No extension of `PbSpaceActionEvent`: number 1 is `map_id` here but `action_id` there. Both are
// `uint32_t`, so a mix-up of the two messages shows no mismatch of types.
struct PbSpaceActionEventDebug {
  PROTO_MESSAGE(PbSpaceActionEventDebug);
  PROTO_FIELD(1, uint32_t, map_id);
  PROTO_FIELD(2, uint32_t, event_type);
  PROTO_FIELD(3, uint32_t, action_id);
};

struct PbMonsterPartDestroy {
  PROTO_MESSAGE(PbMonsterPartDestroy);
  PROTO_REQUIRED(1, uint32_t, monster_eid);
  PROTO_REQUIRED(2, uint32_t, part_id);
};
