#include "resource/loader/shadow_json.h"

#include "platform/core/pool_job.h"
#include "platform/data/json.h"

using namespace platform;

namespace {
Map ParseObject(std::string_view text) {
  const Value json = ParseJson(text);
  const Map* object = json.GetIf<Map>();
  if (!object) throw Error("a description is an object, and this is {}", json.Describe());
  return *object;
}
}  // namespace

Routine<> ShadowJson::ReadJsonDataAsyn(std::string key, std::string text) {
  if (Find(key)) co_return;
  PoolJob parsing([text] { return ParseObject(text); });
  Map object = co_await parsing;
  read.emplace(std::move(key), std::move(object));
}

const Map& ShadowJson::Read(std::string_view key, std::string_view text) {
  const Map* known = Find(key);
  return known ? *known : read.emplace(key, ParseObject(text)).first->second;
}

const Map* ShadowJson::Find(std::string_view key) const {
  const auto known = read.find(key);
  return known == read.end() ? nullptr : &known->second;
}
