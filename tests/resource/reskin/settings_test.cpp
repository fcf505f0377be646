#include "platform/render/material.h"
#include "resource/reskin/bit_cryto_ex.h"
#include "resource/reskin/ios_vest_setting.h"
#include "support/world_test.h"

namespace {
using test::Raises;
using ReskinSettings = test::WorldTest;

TEST(BitCrytoExs, TakeTheirKeyFromText) {
  std::string bytes = "aaaa";
  BitCrytoEx(" 1,, 258,-1 ").Decode(bytes);
  EXPECT_EQ(bytes, "`_b`");
  EXPECT_THAT([] { BitCrytoEx(",,"); }, Raises("key"));
}

TEST_F(ReskinSettings, LeaveMaterialsAloneWhileTheyAreOff) {
  const auto material = platform::Material::Create(platform::Shader::Find("Model"));
  IOSVestSetting& setting = IOSVestSetting::Instance();
  setting.OnCreateMaterial(*material);
  setting.ForIOSVest = true;
  EXPECT_THAT([&] { setting.OnCreateMaterial(*material); }, Raises("IOSVestSetting.OnCreateMaterial"));
}
}  // namespace
