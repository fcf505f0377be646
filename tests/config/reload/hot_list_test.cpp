/*
 * Parses hot-update lists given as text and compares the resulting maps of name to version, then
 * writes each map out and reads it back, so reader and writer have to agree.
 */
#include "config/reload/hot_list.h"

#include <gtest/gtest.h>

namespace config {
namespace {
TEST(HotList, IsReadAndReadsTheSameOnceWritten) {
  // A later line for the same name wins: a.xml,1 followed by a.xml,2 ends at 2.
  const std::pair<std::string_view, HotInfo> cases[] = {
      {"", {}},
      {"b.xml,3\na.xml,1", {{"b.xml", "3"}, {"a.xml", "1"}}},
      {"\n  a.xml,3 \r\n\r\n", {{"a.xml", "3"}}},
      {"a.xml , 3 ,more,fields", {{"a.xml ", " 3 "}}},
      {"a.xml\nb.xml,", {{"b.xml", ""}}},
      {"a.xml,1\nb.xml,1\na.xml,2", {{"a.xml", "2"}, {"b.xml", "1"}}},
      {"\uFEFFa.xml,二", {{"a.xml", "二"}}},
  };
  for (const auto& [text, files] : cases) {
    SCOPED_TRACE(text);
    EXPECT_EQ(ReadHotUpdateInfo(text), files);
    EXPECT_EQ(ReadHotUpdateInfo(WriteHotUpdateInfo(files)), files);
  }
}
}  // namespace
}  // namespace config
