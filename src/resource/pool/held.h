#pragma once

#include <string>
#include <utility>

#include "resource/pool/asset_source.h"

// Holds one reference on an asset path, and gives it back when it ends or becomes another.
class Held {
 public:
  Held() = default;
  // Takes over a reference that its caller holds.
  Held(std::string path, AssetSource& source) : path(std::move(path)), source(source) {}
  Held(Held&& other) noexcept
      : path(std::exchange(other.path, {})), source(std::exchange(other.source, nullptr)) {}
  Held& operator=(Held other) noexcept {
    path.swap(other.path);
    std::swap(source, other.source);
    return *this;
  }
  ~Held() {
    if (source) source->Release(path);
  }

  const std::string& GetPath() const { return path; }

 private:
  std::string path;
  platform::Ref<AssetSource> source;  // null once the world ends
};
