#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/ordered_map.h"

namespace platform {
// One element of an XML document, with all that lies in it. Any thread may use it.
struct XmlElement {
  // The root of a UTF-8 document. Raises for what is no XML, is in another encoding that it names, has not
  // exactly one root, or is nested deeper than 256.
  static XmlElement Parse(std::string_view xml);

  // The first child of that tag, or null.
  const XmlElement* FindChild(std::string_view childTag) const;
  // The element as a text that reads back as it is. Each child stands on a line of its own, unless its parent
  // has a text.
  std::string ToString() const;

  bool operator==(const XmlElement&) const = default;

  std::string tag;
  std::string text = {};  // its own, untrimmed; the white space that only lays out children does not count
  std::vector<XmlElement> children = {};
  OrderedMap<std::string, std::string> attributes = {};
};
}  // namespace platform
