#pragma once

#include <vector>

#include "foundation/log/logger_helper.h"
#include "foundation/text/value_parsers.h"

struct DictionaryExtensions {
  // Each key with the value in its place. False, with an error line, for a missing list and for lists of
  // different lengths. Raises at a key that is there already; the pairs before it stay.
  template <class K, class V>
  static bool Add(platform::OrderedMap<K, V>& mDic, const std::vector<std::type_identity_t<K>>* keys,
                  const std::vector<std::type_identity_t<V>>* values) {
    if (!keys || !values) {
      LoggerHelper::Error("error happend when Add<T,V> keys or values is nullkeys {0} values {1}",
                          Shown(keys), Shown(values));
      return false;
    }
    if (keys->size() != values->size()) {
      LoggerHelper::Error("error happend when Add<T,V> keys.Length != values.Length ");
      return false;
    }
    for (size_t i = 0; i < keys->size(); ++i) foundation::AddNew<K, V>(mDic, (*keys)[i], (*values)[i]);
    return true;
  }

 private:
  template <class T> static std::string Shown(const std::vector<T>* list) {
    if (!list) return {};
    if constexpr (std::convertible_to<T, foundation::FormatArgument>) return CommonUtils::PackList(*list);
    return foundation::Format("{0} items", list->size());
  }
};
