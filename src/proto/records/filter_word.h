#pragma once

#include "proto/codec/record.h"

// One letter of a filtered word, with those that may follow it.
struct GMDataFilterWordNode {
  PROTO_RECORD(GMDataFilterWordNode);
  PROTO_FIELD(1, char16_t, c);  // a UTF-16 unit
  PROTO_FIELD(2, int32_t, flag);
  PROTO_FIELD(3, std::vector<GMDataFilterWordNode>, nodes);

  platform::OrderedMap<char16_t, GMDataFilterWordNode> searchNodes{};  // nothing fills it
};

struct GMDataFilterWord {
  PROTO_RECORD(GMDataFilterWord);
  PROTO_FIELD(1, GMDataFilterWordNode, rootNode);
};
