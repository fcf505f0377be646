#pragma once

#include <algorithm>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace foundation {
// Texts that any thread may replace and look up.
class WhiteList {
 public:
  void Set(std::vector<std::string> newTexts) {
    const std::lock_guard lock(mutex);
    texts = std::move(newTexts);
  }

  // Only the whole text counts.
  bool Contains(std::string_view text) const {
    const std::lock_guard lock(mutex);
    return std::ranges::find(texts, text) != texts.end();
  }

 private:
  mutable std::mutex mutex;
  std::vector<std::string> texts;
};
}  // namespace foundation
