#include "platform/data/xml.h"

#include <algorithm>
#include <pugixml.hpp>

#include "platform/core/error.h"
#include "platform/data/max_depth.h"
#include "platform/data/regex.h"
#include "platform/data/utf8.h"

namespace platform {
namespace {
// The encoding that the document names. Empty if it names none.
std::string DeclaredEncoding(std::string_view xml) {
  const std::string_view head = xml.substr(0, xml.find("?>") + 2);
  pugi::xml_document document;
  document.load_buffer(head.data(), head.size(), pugi::parse_declaration | pugi::parse_fragment,
                       pugi::encoding_utf8);
  return document.child("xml").attribute("encoding").value();
}

// Some documents hold a stray byte. One that says that it is no UTF-8 would be garbled from end to end. What
// it says in comments alone doesn't count: `root` is without them.
void CheckEncoding(std::string_view xml, const XmlElement& root) {
  if (IsUtf8(xml)) return;
  const std::string encoding = DeclaredEncoding(xml);
  const bool isForeign = !encoding.empty() && !Regex("^utf-?8$", Regex::Case::Ignored).IsMatch(encoding);
  if (isForeign && !IsUtf8(root.ToString())) throw Error("no XML in UTF-8: its encoding is {}", encoding);
}

XmlElement ToElement(pugi::xml_node node, int depth) {
  if (depth > MaxDepth) throw Error("XML is nested deeper than {}", MaxDepth);
  XmlElement element{node.name()};
  for (const pugi::xml_attribute attribute : node.attributes()) {
    element.attributes.Set(attribute.name(), attribute.value());
  }
  for (const pugi::xml_node child : node.children()) {
    if (child.type() == pugi::node_element) {
      element.children.push_back(ToElement(child, depth + 1));
    } else {
      element.text += child.value();
    }
  }
  return element;
}

void WriteEscaped(std::string_view text, std::string& xml) {
  for (const unsigned char letter : text) {
    switch (letter) {
      case '&': xml += "&amp;"; break;
      case '<': xml += "&lt;"; break;
      case '>': xml += "&gt;"; break;
      case '"': xml += "&quot;"; break;
      case '\0': throw Error("XML cannot hold a zero byte");
      default: xml += letter < ' ' ? fmt::format("&#{};", int{letter}) : std::string(1, letter);
    }
  }
}

void Write(const XmlElement& element, size_t depth, std::string& xml) {
  xml += '<' + element.tag;
  for (const auto& [name, value] : element.attributes) {
    xml += ' ' + name + "=\"";
    WriteEscaped(value, xml);
    xml += '"';
  }
  xml += '>';
  WriteEscaped(element.text, xml);

  const auto beginLine = [&](size_t indent) {
    if (element.text.empty() && !element.children.empty()) xml.append("\n").append(2 * indent, ' ');
  };
  for (const XmlElement& child : element.children) {
    beginLine(depth + 1);
    Write(child, depth + 1, xml);
  }
  beginLine(depth);
  xml += "</" + element.tag + '>';
}
}  // namespace

XmlElement XmlElement::Parse(std::string_view xml) {
  if (xml.find('\0') != xml.npos) throw Error("no XML: it holds a zero byte");

  // Read as a fragment, a document keeps what stands beside the root, and we can refuse it.
  constexpr unsigned Options = pugi::parse_default | pugi::parse_ws_pcdata_single | pugi::parse_fragment;
  pugi::xml_document document;
  const pugi::xml_parse_result result =
      document.load_buffer(xml.data(), xml.size(), Options, pugi::encoding_utf8);
  if (!result) throw Error("no XML: {} at byte {}", result.description(), result.offset);

  const pugi::xml_node root = document.first_child();
  if (root.type() != pugi::node_element || root.next_sibling())
    throw Error("no XML: it needs exactly one root");
  XmlElement element = ToElement(root, 1);
  CheckEncoding(xml, element);
  return element;
}

const XmlElement* XmlElement::FindChild(std::string_view childTag) const {
  const auto child = std::ranges::find(children, childTag, &XmlElement::tag);
  return child == children.end() ? nullptr : &*child;
}

std::string XmlElement::ToString() const {
  std::string xml;
  Write(*this, 0, xml);
  return xml;
}
}  // namespace platform
