#pragma once

#include "engine/core/cache/local_cache_helper.h"
#include "foundation/time/global.h"

// The store of the current character. It is open from his first entry into the world.
//   LocalCache::Write("zoom", scale, CacheLevel::Permanent);
//   const std::optional<float> scale = LocalCache::Read<float>("zoom");
struct LocalCache {
  template <class T> static void Write(std::string_view localId, const T& value, CacheLevel level) {
    LocalCacheHelper::Write(localId, value, level, Global::serverTimeStampSecond());
  }
  template <class T> static std::optional<T> Read(std::string_view localId) {
    return LocalCacheHelper::Read<T>(localId);
  }
};
