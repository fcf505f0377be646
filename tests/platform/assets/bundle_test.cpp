#include "platform/assets/bundle.h"

#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "platform/render/texture.h"
#include "support/data_path.h"
#include "support/images.h"
#include "support/mutator.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre;

using BundleTest = WorldTest;

std::string Sample() {
  return BundleWriter()
      .AddText("tips", "\uFEFFhello")
      .AddTexture("图 \"1\"\n", Png(4, 2))
      .AddText("empty", "")
      .Write();
}

std::string WithHeader(std::string_view header, std::string_view blobs) {
  return fmt::format("VBDL{}{}{}", FromHex(fmt::format("01 00 00 00 {:02X} 00 00 00", header.size())), header,
                     blobs);
}

TEST_F(BundleTest, TheWriterKeepsToTheFormat) {
  BundleWriter writer;
  writer.AddText("b", "xy").AddTexture("a", "z");
  EXPECT_THAT([&] { writer.AddText("a", ""); }, Raises("already"));
  EXPECT_EQ(writer.Write(), WithHeader(R"({"objects":[{"name":"b","kind":"text","size":2},)"
                                       R"({"name":"a","kind":"texture","size":1}]})",
                                       "xyz"));
}

TEST_F(BundleTest, GivesItsAssetsByNameAndInStoredOrder) {
  const Ref<Bundle> bundle = Bundle::FromBytes(Sample());
  EXPECT_THAT(bundle->GetNames(), ElementsAre("tips", "图 \"1\"\n", "empty"));
  EXPECT_TRUE(bundle->Contains("empty"));
  EXPECT_FALSE(bundle->Contains("other") || bundle->Load("other"));

  const Ref<TextAsset> tips = bundle->GetMain().As<TextAsset>();
  EXPECT_EQ(tips->name, "tips");
  EXPECT_EQ(tips->GetText(), "hello");
  EXPECT_EQ(tips->GetBytes(), "\uFEFFhello");

  const std::vector<Ref<Object>> all = bundle->LoadAll();
  EXPECT_THAT(all, ElementsAre(Ref<Asset>(tips), testing::_, bundle->Load("empty")));
  EXPECT_EQ(all.at(1).As<Texture>()->width, 4);

  DestroyNow(tips);
  EXPECT_EQ(bundle->Load("tips").As<TextAsset>()->GetText(), "hello");
  EXPECT_FALSE(Bundle::FromBytes(BundleWriter().Write())->GetMain());
}

TEST_F(BundleTest, UnloadingKeepsOrDropsWhatThatOneLoaded) {
  EXPECT_FALSE(Bundle::FromFile(DataPath("a.u")));
  Files::Write(DataPath("a.u"), Sample());
  const Ref<Bundle> first = Bundle::FromFile(DataPath("a.u"));
  const Ref<Bundle> second = Bundle::FromFile(DataPath("a.u"));
  const Ref<Object> kept = first->GetMain();
  const Ref<Object> dropped = second->GetMain();
  const size_t objectsBefore = Object::Count();

  first->Unload(false);
  second->Unload(true);
  EXPECT_FALSE(first || second || dropped);
  Step();
  EXPECT_EQ(kept.As<TextAsset>()->GetText(), "hello");
  EXPECT_EQ(Object::Count(), objectsBefore - 3);
}

TEST_F(BundleTest, RequestsAnswerInALaterFrameAsTheImmediateFormsWould) {
  Files::Write(DataPath("a.u"), Sample());
  const auto fromFile = Bundle::RequestFromFile(DataPath("a.u"));
  const auto fromBytes = Bundle::RequestFromBytes(Sample());
  const auto missing = Bundle::RequestFromFile(DataPath("b.u"));
  const auto unreadable = Bundle::RequestFromFile(DataPath(""));
  const auto damaged = Bundle::RequestFromBytes("<html>");
  Bundle::RequestFromFile(DataPath("a.u"));  // nobody waits for it, so it opens nothing
  Settle();
  EXPECT_FALSE(fromFile->IsDone() || fromBytes->IsDone());
  Step();
  EXPECT_EQ(Bundle::CountOpen(), 2u);
  EXPECT_TRUE(missing->IsDone() && !missing->GetResult());
  EXPECT_THAT([&] { unreadable->GetResult(); }, Raises("cannot read"));
  EXPECT_THAT([&] { damaged->GetResult(); }, Raises("no bundle"));

  const auto tips = fromFile->GetResult()->RequestLoad("tips");
  const auto tooLate = fromBytes->GetResult()->RequestLoad("tips");
  fromBytes->GetResult()->Unload(false);
  EXPECT_FALSE(tips->IsDone());
  Step();
  EXPECT_EQ(tips->GetResult().As<TextAsset>()->GetText(), "hello");
  EXPECT_TRUE(tooLate->IsDone() && !tooLate->GetResult());
}

TEST_F(BundleTest, DamageGivesOneError) {
  const auto with = [](std::string_view objects, std::string_view blobs) {
    return WithHeader(fmt::format(R"({{"objects":[{}]}})", objects), blobs);
  };
  const std::string text = R"({"name":"a","kind":"text","size":1})";
  const std::pair<std::string, std::string> cases[] = {
      {"VBDL" + FromHex("02 00 00 00"), "version 2"},
      {"VBDL" + FromHex("01 00 00 00 FF FF FF FF"), "cut short"},
      {WithHeader("[]", ""), "lacks \"objects\""},
      {with(text, ""), "cut short"},
      {with(text, "xyz"), "2 bytes follow"},
      {with(text + ',' + text, "xy"), "twice"},
      {with(R"({"name":"a","kind":"text","size":-1})", ""), "-1"},
      {with(R"({"name":"a","kind":"smell","size":0})", ""), "no kind"},
      {with(R"({"name":"a","kind":"texture","size":1})", "x"), "texture \"a\" of a bundle is damaged"},
  };
  for (const auto& [bytes, words] : cases) {
    EXPECT_THAT([&] { Bundle::FromBytes(bytes)->LoadAll(); }, Raises(words));
  }
}

TEST_F(BundleTest, MutatedOnesOpenOrRaise) {
  const std::string sample = Sample();
  Mutator mutator(1);
  for (int round = 0; round < MutationRounds(); ++round) {
    Ref<Bundle> bundle;
    try {
      bundle = Bundle::FromBytes(mutator.Mutate(sample));
      bundle->LoadAll();
    } catch (const Error& error) {
      EXPECT_THAT(error.what(), testing::Not(testing::HasSubstr("\n")));
    }
    if (bundle) bundle->Unload(true);
  }
  EXPECT_EQ(Bundle::CountOpen(), 0u);
}
}  // namespace
