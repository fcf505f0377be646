#include "foundation/files/xml_utils.h"

#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/files/xml_parser.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/one_line.h"
#include "foundation/text/value_parsers.h"
#include "platform/types/type_registry.h"

using namespace platform;
using foundation::OnceAMinute, foundation::OneLine;

namespace {
void FillMember(const Property& member, Instance record, int32_t id, const XMLParser::Cells& cells) try {
  if (member.name == "id") {
    member.Set(record, id);
  } else if (const std::string* text = cells.Find(member.name)) {
    member.Set(record, CommonUtils::GetValue(*text, *member.shape));
  }
} catch (const std::exception& error) {
  LoggerHelper::Error(OnceAMinute("{0} of row {1}: {2}"), member.name, id, error.what());
}

std::vector<XmlElement> CellsOf(const Type& type, Instance record) {
  std::vector<XmlElement> cells;
  for (const Property* member : type.AllProperties()) {
    const Value value = member->Get(record);
    if (value.IsNone()) {
      LoggerHelper::Error("null obj: {0}", member->name);
    } else {
      cells.push_back({member->name, foundation::ToText(value)});
    }
  }
  return cells;
}
}  // namespace

void XMLUtils::LoadRows(std::string_view text, const std::type_info& type,
                        const std::function<Instance()>& append) try {
  if (text.empty()) return;
  const auto& members = TypeRegistry::Instance().Get(type).properties;
  const std::optional<XmlElement> root = XMLParser::LoadXML(text);
  if (!root) throw Error("the rows are no XML");

  for (const auto& [id, cells] : XMLParser::LoadIntMap(*root, OneLine(text))) {
    const Instance record = append();
    for (const auto& member : members) {
      if (!member->isClassWide) FillMember(*member, record, id, cells);
    }
  }
} catch (const std::exception& error) {
  LoggerHelper::Error(OnceAMinute("{0}\nerror text: \n{1}"), error.what(), OneLine(text));
}

void XMLUtils::Reflect(std::string_view xml, const std::type_info& type, Instance target,
                       NoValue noValue) try {
  const std::optional<XmlElement> root = StringExternsions::ToXMLSecurityElement(xml);
  if (!root) return;
  const Type& members = TypeRegistry::Instance().Get(type);

  for (const XmlElement& child : root->children) {
    const Property* member = members.FindProperty(child.tag);
    if (!member || child.text.empty()) continue;
    try {
      const Value value = CommonUtils::GetValue(child.text, *member->shape);
      if (!value.IsNone() || noValue == NoValue::IsSet) member->Set(target, value);
    } catch (const std::exception& error) {
      LoggerHelper::Error("GetVersionInXML error: {0}\n{1}", child.tag, error.what());
    }
  }
} catch (const std::exception& error) {
  LoggerHelper::Error(error.what());
}

void XMLUtils::SaveRows(std::string_view path, const std::vector<std::optional<Item>>& items,
                        std::string_view rowName) try {
  XmlElement root{"root"};
  for (const std::optional<Item>& item : items) {
    if (!item) {
      LoggerHelper::Error("null item: {0}", path);
      continue;
    }
    root.children.push_back({.tag = std::string(rowName),
                             .children = CellsOf(TypeRegistry::Instance().Get(item->type), item->instance)});
  }
  FileUtils::SaveText(path, root.ToString());
} catch (const std::exception& error) {
  LoggerHelper::Except(error);
}
