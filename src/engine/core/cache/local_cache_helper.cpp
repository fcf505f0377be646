#include "engine/core/cache/local_cache_helper.h"

#include <string>

#include "engine/core/cache/cache_file.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/const_string.h"
#include "foundation/text/json_text.h"
#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "platform/data/parse_integer.h"
#include "platform/files/folders.h"

using namespace platform;
using engine::CacheFile;
using foundation::JsonText;

namespace {
struct Names : foundation::Names<Names> {
  const std::string CommonFile = Text(11132);
  const std::string CommonFolder = Text(11133);  // follows the config folder
};

struct Stores {
  static Stores& Instance() { return Singleton<Stores>(); }

  std::string dbId;
  std::optional<CacheFile> own;
  std::optional<CacheFile> common;
};

std::string ConfigFolder() { return Folders::Instance().data + ConstString::Instance().RutimeResourceConfig; }

// An entry of a character's store is "expiry|value"; the value may hold a "|" of its own.
std::string_view ValueOf(std::string_view entry) {
  const size_t end = entry.find('|');
  if (end == entry.npos || !ParseInteger<int32_t>(entry.substr(0, end)))
    throw Error("the entry has no expiry time");
  return entry.substr(end + 1);
}
}  // namespace

void LocalCacheHelper::Init(std::string_view dbId) {
  Stores& stores = Stores::Instance();
  if (stores.own && stores.dbId == dbId) return;
  stores.dbId = dbId;
  stores.own.emplace(fmt::format("{}/cache/{}.so", ConfigFolder(), dbId));
}

void LocalCacheHelper::InitCommonLocalCache() {
  const Names& names = Names::Instance();
  Stores::Instance().common.emplace(ConfigFolder() + names.CommonFolder + "/" + names.CommonFile);
}

int32_t LocalCacheHelper::GetExpireData(CacheLevel level) {
  constexpr int32_t Day = 24 * 60 * 60;
  switch (level) {
    case CacheLevel::Permanent: return -1;
    case CacheLevel::Year: return 365 * Day;
    case CacheLevel::Month: return 30 * Day;
    case CacheLevel::Week: return 7 * Day;
    case CacheLevel::Day: return Day;
  }
  return 0;
}

void LocalCacheHelper::Store(std::string_view localId, const Value& value, CacheLevel level,
                             uint32_t serverSeconds) {
  std::optional<CacheFile>& own = Stores::Instance().own;
  const auto expiry = static_cast<int32_t>(serverSeconds + static_cast<uint32_t>(GetExpireData(level)));
  if (own) own->Set(localId, fmt::format("{}|{}", expiry, JsonText(value)));
}

void LocalCacheHelper::StoreCommon(std::string_view localId, const Value& value) {
  std::optional<CacheFile>& common = Stores::Instance().common;
  if (common) common->Set(localId, JsonText(value));
}

void LocalCacheHelper::Load(std::string_view localId, const Reader& read) try {
  const std::optional<CacheFile>& own = Stores::Instance().own;
  const std::string* entry = own ? own->Find(localId) : nullptr;
  if (entry) read(ParseJson(ValueOf(*entry)));
} catch (const Error& error) {
  LoggerHelper::Info("LocalCacheHelper Read, {0} localId:{1}", error.what(), localId);
}

void LocalCacheHelper::LoadCommon(std::string_view localId, const Reader& read) try {
  const std::optional<CacheFile>& common = Stores::Instance().common;
  const std::string* entry = common ? common->Find(localId) : nullptr;
  if (entry) read(ParseJson(*entry));
} catch (const Error& error) {
  LoggerHelper::Info("LocalCacheHelper ReadCommon, {0}", error.what());
}
