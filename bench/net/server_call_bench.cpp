#include <vector>

#include "net/codec/type_mapping.h"
#include "support/comparison.h"

namespace {
constexpr std::string_view ArgumentTypes[] = {"UINT32", "STRING", "INT32", "INT32", "INT32", "FLOAT", "UINT8", "INT64", "BOOL"};

std::string Body() {
  net::MessageWriter writer;
  writer.Push(uint32_t{70'100});
  writer.PushCounted("the quick brown fox jumped");
  for (const int32_t number : {18'450, 320, -7'600}) writer.Push(number);
  writer.Push(1.5f);
  writer.Push(uint8_t{3});
  writer.Push(int64_t{1'700'000'000});
  writer.Push(true);
  return std::string(writer.Bytes());
}

void ReadArguments(benchmark::State& state) {
  std::vector<const VObject*> types;
  for (const std::string_view name : ArgumentTypes) types.push_back(&TypeMapping::GetVObject(name));
  const std::string body = Body();
  for (auto _ : state) {
    net::MessageReader reader(body);
    platform::List arguments;
    arguments.reserve(types.size());
    for (const VObject* type : types) arguments.push_back(type->Decode(reader));
    benchmark::DoNotOptimize(arguments.data());
  }
}

template <class T> T Take(const char*& at) {
  T number;
  std::memcpy(&number, at, sizeof(T));
  at += sizeof(T);
  if constexpr (std::integral<T> && sizeof(T) == 4) return __builtin_bswap32(number);
  if constexpr (std::integral<T> && sizeof(T) == 2) return __builtin_bswap16(number);
  return number;
}

void ReadByHand(benchmark::State& state) {
  const std::string body = Body();
  for (auto _ : state) {
    const char* at = body.data();
    platform::List arguments;
    arguments.reserve(9);
    arguments.push_back(Take<uint32_t>(at));
    const size_t count = Take<uint16_t>(at);
    arguments.push_back(std::string(at, count));
    at += count;
    for (int i = 0; i < 3; ++i) arguments.push_back(Take<int32_t>(at));
    arguments.push_back(Take<float>(at));
    arguments.push_back(Take<uint8_t>(at));
    arguments.push_back(Take<int64_t>(at));
    arguments.push_back(*at != 0);
    benchmark::DoNotOptimize(arguments.data());
  }
}

const bench::Row CallRead({.name = "call_values",
                           .measured = ReadArguments,
                           .atMost = 2,
                           .baseline = ReadByHand,
                           .baselineText = "the same values taken by hand"});
}  // namespace
