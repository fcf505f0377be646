#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace config {
struct XmlAttribute {
  std::string_view name;
  std::string_view value;
};

// The elements of a document lie in one array, each before those inside it, so that nothing needs recursion.
// Hold one by reference: a copy would not find its children.
struct XmlNode {
  // Walks the children of one element.
  struct Iterator {
    const XmlNode& operator*() const { return *element; }
    const XmlNode* operator->() const { return element; }
    Iterator& operator++() {
      element += 1 + element->descendantCount;
      return *this;
    }
    bool operator==(const Iterator&) const = default;

    const XmlNode* element;
  };

  bool HasChildren() const { return descendantCount > 0; }
  Iterator begin() const { return {this + 1}; }
  Iterator end() const { return {this + 1 + descendantCount}; }

  // The element with all that is inside it, on one line.
  std::string ToXml() const;

  std::string_view tag;
  std::string_view text = {};  // untrimmed; empty if it has none
  std::span<const XmlAttribute> attributes = {};
  uint32_t descendantCount = 0;
  bool isTextOutside = false;  // the text stood behind the end tag
};
}  // namespace config
