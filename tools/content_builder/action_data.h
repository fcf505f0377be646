#pragma once

#include <string>
#include <string_view>

namespace builder {
constexpr std::string_view ActionFileSuffix = ".pbuf";

// The action-data file of that name, from a JSON object of records by their ids:
//   {"7": {"ID": 7, "LocationType": "SELF_SLOT", "LocationReal": {"y": 1.5}}}
// Fields and the members of enumerations go by their names, and what is left out has its default. An event is
// of its list's class, and has the fields of its bases beside its own. The client stamps a skill's `ID` on
// its events, so give that too. Raises for whatever the client would not read as it stands there, and names
// the id and the field.
std::string ActionDataFile(std::string_view name, const std::string& json);
}  // namespace builder
