#pragma once

#include "foundation/text/map_splitter.h"

// The words for a bad entry in a cell, whoever reads it.
namespace config {
inline constexpr foundation::MapGrammar::Complaints OfMap = {
    " KeyValuePair are not match: {0} index {1} of {2}", " Key {0} already exist index {1} of {2}"};
inline constexpr foundation::MapGrammar::Complaints OfMapList = {
    " KeyValuePair are not match: {0}, index {1} of {2}.", " Key {0} already exist, index {1} of {2}."};
}  // namespace config
