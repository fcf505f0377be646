#pragma once

#include <string>
#include <string_view>

#include "engine/core/text/filter_words_data.h"
#include "platform/core/singleton.h"

// The scripts' way to the word filter.
class UIChatManager {
 public:
  static UIChatManager& Instance() { return platform::Singleton<UIChatManager>(); }

  // Shield words, then the matches of the patterns, become stars.
  std::string FilterWords(std::string_view text) const {
    return FilterWordsData::Instance().FilterContent(text);
  }
};
