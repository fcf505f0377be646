#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "proto/codec/any_record.h"

namespace test {
// A type of our codec as its declaration tells of it, in the texts of neutral.h.
struct OurType {
  std::string name;  // that of its message in the schema
  const std::type_info* type = nullptr;
  int key = 0;
  bool isPart = false;  // an event class with a tag: its message has only what the class adds
  std::string description;
  std::string (*listValues)(const proto::AnyRecord& value) = nullptr;
};

// All types with a key, and the bare map of each entry.
std::vector<OurType> OurTypes();
}  // namespace test
