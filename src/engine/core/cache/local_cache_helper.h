#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "platform/core/error.h"
#include "platform/types/conversion.h"

// How long a value is meant to be good. That is stored with the value, but nobody enforces it.
enum class CacheLevel : int32_t { Permanent, Year, Month, Week, Day };

// Values that outlast the client, by id: one store for each character and one for all. A store that is not
// open keeps and gives nothing. Any type with a `Conversion` to JSON can be kept. A value that does not read
// as the type that is asked for is logged, and counts as none. Main thread only.
class LocalCacheHelper {
 public:
  // Opens the character's store in place of the last one's.
  static void Init(std::string_view dbId);
  template <class T>
  static void Write(std::string_view localId, const T& value, CacheLevel level, uint32_t serverSeconds) {
    Store(localId, platform::ToValue(value), level, serverSeconds);
  }
  template <class T> static std::optional<T> Read(std::string_view localId) {
    return Decode<T>(localId, &Load);
  }

  static void InitCommonLocalCache();
  template <class T> static void WriteCommon(std::string_view localId, const T& value) {
    StoreCommon(localId, platform::ToValue(value));
  }
  template <class T> static std::optional<T> ReadCommon(std::string_view localId) {
    return Decode<T>(localId, &LoadCommon);
  }

  // In seconds. -1 is forever, and 0 stands for an unknown level.
  static int32_t GetExpireData(CacheLevel level);

 private:
  using Reader = std::function<void(const platform::Value& value)>;

  static void Store(std::string_view localId, const platform::Value& value, CacheLevel level,
                    uint32_t serverSeconds);
  static void StoreCommon(std::string_view localId, const platform::Value& value);
  // These log what the reader raises.
  static void Load(std::string_view localId, const Reader& read);
  static void LoadCommon(std::string_view localId, const Reader& read);

  template <class T>
  static std::optional<T> Decode(std::string_view localId, void (*load)(std::string_view, const Reader&)) {
    std::optional<T> result;
    load(localId, [&result](const platform::Value& value) {
      result = platform::FromValue<T>(value);
      if (!result) throw platform::Error("{} is of another type", value.Describe());
    });
    return result;
  }
};
