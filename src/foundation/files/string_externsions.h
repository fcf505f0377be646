#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/text/packing.h"
#include "foundation/text/text_utils.h"
#include "platform/data/xml.h"

namespace StringExternsions {
using CommonUtils::PackArray, CommonUtils::PackList, CommonUtils::ReplaceFirst;

std::string EngineAssetBundleName(std::string_view path);

// What stands before the last '/'; empty without one.
std::string GetDirectoryName(std::string_view path);
// For these two a backslash ends a folder, too. `TrimSuffix` is the file's name without its extension.
std::string FileName(std::string_view path);
std::string TrimSuffix(std::string_view path);

// None for an empty text. Unlike `XMLParser::LoadXML` it raises for what is no XML.
std::optional<platform::XmlElement> ToXMLSecurityElement(std::string_view text);
}  // namespace StringExternsions
