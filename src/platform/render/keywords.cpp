#include "platform/render/keywords.h"

namespace platform {
bool Keywords::IsOn(std::string_view keyword) const {
  const bool* on = switches.Find(keyword);
  return on && *on;
}

std::vector<std::string> Keywords::ListOn() const {
  std::vector<std::string> keywords;
  for (const auto& [keyword, on] : switches) {
    if (on) keywords.push_back(keyword);
  }
  return keywords;
}
}  // namespace platform
