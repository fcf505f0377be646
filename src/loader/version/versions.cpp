#include "loader/version/versions.h"

#include "foundation/text/a10001.h"
#include "platform/data/xml.h"

namespace loader {
namespace {
struct Initial : foundation::Names<Initial> {
  const std::string Program = Text(446);
  const std::string Other = Text(447);
};

struct Kind {
  VersionCodeInfo Versions::*field;
  std::string_view tag;
  std::string_view label;
  std::string_view lowest;
};

constexpr Kind Kinds[] = {
    {&Versions::ProgramVersion, Versions::ProgramTag, "ProgramVer", "0.0.0.1"},
    {&Versions::ResourceVersion, Versions::ResourceTag, "ResourceVer", "0.0.0.0"},
    {&Versions::GameLoaderVersion, Versions::GameLoaderTag, "GameLoaderVer", "0.0.0.0"},
    {&Versions::ProgressBarBgVersion, "ProgressBarBgVersion", "ProgressBarBgVer", "0.0.0.0"},
};
}  // namespace

Versions::Versions()
    : ProgramVersion(Initial::Instance().Program),
      ResourceVersion(Initial::Instance().Other),
      GameLoaderVersion(ResourceVersion),
      ProgressBarBgVersion(ResourceVersion) {}

Versions::Versions(const platform::XmlElement& root) : Versions() {
  const bool isFilled = root.FindChild(ProgramTag);
  for (const Kind& kind : Kinds) {
    const platform::XmlElement* element = root.FindChild(kind.tag);
    if (isFilled && !element) throw platform::Error("the version record lacks <{}>", kind.tag);
    this->*kind.field = VersionCodeInfo(isFilled ? element->text : kind.lowest);
  }
}

bool Versions::RaiseTo(const Versions& other) {
  bool hasRisen = false;
  for (const Kind& kind : Kinds) {
    if (!IsGreater(other.*kind.field, this->*kind.field)) continue;
    this->*kind.field = other.*kind.field;
    hasRisen = true;
  }
  return hasRisen;
}

std::string Versions::ToXml() const {
  std::string xml = "<config>\n";
  for (const Kind& kind : Kinds)
    xml += fmt::format("<{0}>{1}</{0}>\n", kind.tag, (this->*kind.field).ToString());
  return xml + "</config>";
}

std::string Versions::ToString() const {
  std::string text;
  for (const Kind& kind : Kinds) text += fmt::format("{}: {}, ", kind.label, (this->*kind.field).ToString());
  return text;
}
}  // namespace loader
