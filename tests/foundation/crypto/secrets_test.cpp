#include "foundation/crypto/secrets.h"

#include <thread>

#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "platform/files/folders.h"
#include "support/world_test.h"

namespace test {
namespace {
using foundation::Secrets;
using SecretsTest = WorldTest;
using SecretsThreads = WorldTest;

// The wrong texts below hold "hush" wherever a value may stand.
auto RaisesDiscreetly(const std::string& words) {
  using namespace testing;
  return ThrowsMessage<std::exception>(AllOf(HasSubstr(words), Not(HasSubstr("hush"))));
}

TEST_F(SecretsTest, AGivenTextReplacesTheBuiltInOneUntilTheWorldEnds) {
  const std::string builtIn = Secrets::Get("resBytes");
  Secrets::Use("# salt = old\r\n\r\n  salt\t= a=b #c \r\nlist=1, 2");
  EXPECT_EQ(Secrets::Get("salt"), "a=b #c");
  EXPECT_EQ(Secrets::Get("list"), "1, 2");
  EXPECT_THAT([] { Secrets::Get("resBytes"); }, Raises("no secret \"resBytes\""));
  Restart();
  EXPECT_EQ(Secrets::Get("resBytes"), builtIn);
}

TEST_F(SecretsTest, ADamagedTextChangesNothingAndShowsNoValue) {
  Secrets::Use("salt = good");
  for (const char* text : {"salt = hush\nhush", "salt = hush\n = hush", "hush==\nhush=="}) {
    EXPECT_THAT([&] { Secrets::Use(text); }, RaisesDiscreetly("line 2"));
  }
  EXPECT_EQ(Secrets::Get("salt"), "good");
}

TEST_F(SecretsTest, AMissingFileIsAnError) {
  platform::Folders::Instance().application = DataFolder();
  EXPECT_THAT([] { Secrets::Get("salt"); }, Raises("no built-in text \"secrets\""));
}

TEST_F(SecretsTest, TheKeysAreThereAndEightBytesLong) {
  const std::string twoKeys = "downloadKey = download\nresBytes = resource\n";
  for (const char* third : {"", "indexBytes = hush", "indexBytes = hush hush"}) {
    Secrets::Use(twoKeys + third);
    EXPECT_THAT([] { KeyUtils::GetIndexNumber(); }, RaisesDiscreetly("\"indexBytes\""));
  }
  Secrets::Use(twoKeys + "indexBytes = contents");
  EXPECT_EQ(KeyUtils::Instance().downloadKey, "download");
  EXPECT_EQ(KeyUtils::GetIndexNumber(), "contents");
  EXPECT_EQ(KeyUtils::Decrypt(DESCrypto::Encrypt("code", "resource"), KeyUtils::GetResNumber()), "code");
}

TEST_F(SecretsThreads, AnyThreadMayBeTheFirst) {
  std::vector<std::jthread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([] {
      const std::string secret = Secrets::Get("indexBytes");
      EXPECT_EQ(KeyUtils::GetIndexNumber(), secret);
    });
  }
}
}  // namespace
}  // namespace test
