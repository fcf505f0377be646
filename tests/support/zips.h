#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/entries.h"

namespace test {
using OrderedEntries = std::vector<std::pair<std::string, std::string>>;

// A name that ends in '/' is a folder.
std::string ZipOf(const Entries& entries, std::string_view password = {});
std::string ZipInOrder(const OrderedEntries& entries, std::string_view password = {});

// The password of the client's zips. It needs a started world.
std::string ZipPassword();
}  // namespace test
