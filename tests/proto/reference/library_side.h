#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the protobuf library makes of records.proto, in the texts of neutral.h. It knows nothing of src/.
namespace test::library {
// One message, as the library holds it and writes it.
struct Sample {
  std::string values;
  std::string bytes;
  std::string bytesWithPartsFirst;  // the same fields, but those of subtypes in front
};

std::vector<std::string> MessageNames();
// These raise for a name that is not among those.
std::string Describe(const std::string& name);
// Every field has a value of its own that is not zero, and every list several. Each subtype comes once with
// small values and once with wide, negative and long ones.
std::vector<Sample> MakeSamples(const std::string& name);
// None if the library refuses the bytes. A field that it doesn't know shows among the values.
std::optional<Sample> Read(const std::string& name, std::string_view bytes);
}  // namespace test::library
