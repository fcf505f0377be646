#include "config/xml/xml_node.h"

#include <fmt/core.h>

#include <vector>

#include "config/xml/xml_characters.h"

namespace config {
std::string XmlNode::ToXml() const {
  std::string xml;
  std::vector<const XmlNode*> open;
  for (const XmlNode& element : std::span(this, 1 + descendantCount)) {
    xml += fmt::format("<{}", element.tag);
    for (const auto& [name, value] : element.attributes) {
      xml += fmt::format(" {}=\"{}\"", name, EscapeForXml(value));
    }
    xml += fmt::format(">{}", EscapeForXml(element.text));
    open.push_back(&element);
    for (; !open.empty() && open.back() + open.back()->descendantCount == &element; open.pop_back()) {
      xml += fmt::format("</{}>", open.back()->tag);
    }
  }
  return xml;
}
}  // namespace config
