#include "foundation/text/json_text.h"

#include <gmock/gmock.h>

#include "platform/core/error.h"
#include "platform/data/json.h"

namespace foundation {
namespace {
using platform::List, platform::Map;

TEST(JsonText, ReadsBackAsItWas) {
  const platform::Value value = Map{{"", {}},
                                    {"\"a\"", List{true, List{}, Map{}, -0.1, 1e300}},
                                    {"wide", List{INT64_MIN, UINT64_MAX}},
                                    {"中\\n", "中\n"}};
  EXPECT_EQ(platform::ParseJson(JsonText(value)), value);
  EXPECT_EQ(JsonText(List{int8_t{-8}, 0.1f, false}), "[-8,0.1,false]");
}

TEST(JsonText, RaisesForWhatJsonLacks) {
  for (const platform::Value& value : {platform::Value(NAN), platform::Value(platform::Bytes())})
    EXPECT_THROW(JsonText(List{value}), platform::Error);
}
}  // namespace
}  // namespace foundation
