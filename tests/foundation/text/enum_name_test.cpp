#include "foundation/text/enum_name.h"

namespace {
enum class Weather : int32_t { Rain, Snow = 3 };

TEST(EnumNames, AreThoseOfTheCode) {
  const std::pair<int32_t, const char*> cases[] = {{0, "Rain"}, {3, "Snow"}, {1, ""}, {99, ""}, {-1, ""}};
  for (const auto& [value, name] : cases)
    EXPECT_EQ(foundation::EnumName(static_cast<Weather>(value)), name) << value;
}
}  // namespace
