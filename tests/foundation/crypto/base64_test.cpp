#include "foundation/crypto/base64.h"

#include "support/world_test.h"

namespace foundation {
namespace {
TEST(Base64, GoesThereAndBack) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {{"\0\xFB\xFF\xFF", 4}, "APv//w=="}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
}

TEST(Base64, RefusesAllElse) {
  for (const char* text :
       {"Z", "Zg", "Zg=", "Zg===", "A===", "====", "Zg==Zg==", "Zm 9v", "Zm9v\r\n\r\n", "-_-_", "汉A"})
    EXPECT_THAT([&] { FromBase64(text); }, test::Raises("no Base64")) << text;
}
}  // namespace
}  // namespace foundation
