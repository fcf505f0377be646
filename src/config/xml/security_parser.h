#pragma once

#include <cstddef>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "config/xml/xml_node.h"

// Reads the XML of a config table, and owns what it has read. It takes well-formed UTF-8 without a document
// type. The tables rely on where it differs from other readers:
//   - A run of text ends at a tag or a processing instruction, not at a comment or a CDATA section.
//   - It belongs to the element of the tag before it, even if that is an end tag. The last run wins, but one
//     of only white space does not count.
//   - Entities are decoded twice, and an angle bracket after the first time is a failure.
class SecurityParser {
 public:
  static constexpr size_t MaxDepth = 256;

  // Raises for a text that it does not take.
  explicit SecurityParser(std::string_view xml);
  SecurityParser(const SecurityParser&) = delete;
  SecurityParser& operator=(const SecurityParser&) = delete;

  const config::XmlNode& Root() const { return elements.front(); }

 private:
  class Reader;

  const std::string source;
  std::vector<config::XmlNode> elements;
  // What the elements point to, apart from the source. A deque never moves what it holds.
  std::deque<std::string> decodedTexts;
  std::deque<std::vector<config::XmlAttribute>> attributeLists;
};
