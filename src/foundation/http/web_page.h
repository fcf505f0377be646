#pragma once

#include <algorithm>
#include <string_view>

#include "foundation/text/text_utils.h"
#include "platform/data/xml.h"

namespace foundation {
// Until its guest has signed in, the network of a café answers every request with a page of its own. That may
// well be whole XML, so whoever fetches a document asks whether this came in its place.
inline bool IsWebPage(const platform::XmlElement& root) {
  return std::ranges::equal(root.tag, std::string_view("html"), {}, ToLower);
}
}  // namespace foundation
