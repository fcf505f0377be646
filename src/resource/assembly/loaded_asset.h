#pragma once

#include <string_view>

#include "resource/pool/object_pool.h"

// What is loaded under a physical path. Null for an empty path and for an asset of another class.
template <class T> platform::Ref<T> LoadedAsset(std::string_view path) {
  return path.empty() ? nullptr : ObjectPool::Instance().GetAssemblyObject(path).As<T>();
}
