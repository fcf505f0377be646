/*
 * Checks how bundles are written, opened, loaded from and unloaded. BundleWriter gathers named
 * blobs, each with a kind, and yields the bytes; FromBytes and FromFile open them, at once or
 * through a request, and Load turns a blob into an object. A blob that does not parse raises when
 * its object is loaded, not when the bundle is opened. Unload closes a bundle, and its argument
 * tells whether the objects that it loaded are destroyed with it. Tests that count objects or open
 * bundles therefore unload what they opened.
 */
#include "platform/assets/bundle.h"

#include "platform/animation/animator_controller.h"
#include "platform/animation/avatar.h"
#include "platform/assets/asset_kinds.h"
#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "platform/media/audio_clip.h"
#include "platform/render/font.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/scene/scene_object.h"
#include "platform/text/sprite_asset.h"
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
  // The quotes and the line break in a name force the header to escape it, and the byte order mark
  // before hello is what tells GetText from GetBytes. Tests rely on this order and on the width of
  // 4.
  return BundleWriter()
      .AddText("tips", "\uFEFFhello")
      .AddTexture("图 \"1\"\n", Png(4, 2))
      .AddText("empty", "")
      .Write();
}

// Whether an object is of that class and passes the test.
template <class T, auto Test>
constexpr bool (*Is)(Ref<Object>) = [](Ref<Object> object) {
  // As gives null for an object of another class, so a wrong kind fails the check instead of being
  // read. The lambda captures nothing and so converts to the plain pointer that KindCase holds.
  const Ref<T> wanted = object.As<T>();
  return wanted && Test(*wanted);
};

constexpr std::string_view Frame = R"({"name": "x", "tag": "wood", "components": [
    {"type": "MeshRenderer", "fields": {"mesh": {"name": "plank"}}}]})";

struct KindCase {
  const char* kind;
  std::string_view blob;
  bool (*isRight)(Ref<Object> loaded);
  std::string_view damaged;  // nothing damages a text or a font
};

// A row is used in three ways: its kind names the object, as in "my mesh"; its blob goes into one
// bundle with the others; and its damaged blob goes into a bundle of its own. In the mesh row the
// first number, 1000, must come out as an x of 1.
const KindCase KindCases[] = {
    {"text", "hello", Is<TextAsset, [](auto& text) { return text.GetText() == "hello"; }>, ""},
    {"template", Frame,
     Is<SceneObject, [](auto& frame) { return frame.IsTemplate() && frame.tag == "wood"; }>, "{"},
    {"transform", Frame, Is<Transform, [](auto& frame) { return frame.GetOwner().tag == "wood"; }>, "[]"},
    {"mesh", R"({"colors": [[1, 0, 0, 1]], "vertices": "1000 0 0 0 100 0 0"})",
     Is<Mesh, [](auto& mesh) { return mesh.geometry->vertices.at(0).position.x == 1; }>,
     R"({"vertices": "1"})"},
    {"material", R"({"shader": "Model"})",
     Is<Material, [](auto& material) { return material.shader->name == "Model"; }>, R"({"shader": "Mist"})"},
    {"cube texture", R"({"width": 8, "height": 8, "kind": "Cube"})",
     Is<Texture, [](auto& texture) { return texture.width == 8 && texture.kind == TextureKind::Cube; }>,
     R"({"width": 0})"},
    {"sprite", R"({"width": 8, "height": 4, "border": [3, 0, 0, 1]})",
     Is<Sprite, [](auto& sprite) { return sprite.texture->height == 4 && sprite.cut.border.x == 3; }>,
     R"({"size": 8})"},
    {"clip", R"({"length": 2, "loops": true})",
     Is<AnimationClip, [](auto& clip) { return clip.length == 2 && clip.loops; }>, R"({"length": "long"})"},
    {"controller", R"({"clips": [{"name": "walk", "length": 2}]})",
     Is<AnimatorController, [](auto& controller) { return controller.GetClip("walk")->length == 2; }>,
     R"({"clips": "walk"})"},
    {"avatar", R"({"name": "x"})", Is<Avatar, [](auto&) { return true; }>, "3"},
    {"shader", R"({"floats": {"_Size": 3}})",
     Is<Shader, [](auto& shader) { return shader.GetProperties().GetFloat("_Size") == 3; }>,
     R"({"floats": [3]})"},
    {"sound", R"({"length": 0.5})", Is<AudioClip, [](auto& sound) { return sound.length == 0.5f; }>, "null"},
    {"font", "", Is<Font, [](auto&) { return true; }>, ""},
};

std::string OneOfEachKind() {
  BundleWriter writer;
  // A scene is stored beside the objects but does not count as one: Load, LoadAll and GetMain pass
  // over it, even though it is the first entry.
  writer.Add("yard", "scene", "{}");
  for (const KindCase& one : KindCases) writer.Add(fmt::format("my {}", one.kind), one.kind, one.blob);
  return writer.Write();
}

// Puts a bundle together by hand: the mark, the version and the header's size in four bytes each,
// lowest first, then the header and the blobs. The header "[]" gives the size 02 00 00 00. The
// size is written into the lowest byte alone, so a header must stay below 256 bytes.
std::string WithHeader(std::string_view header, std::string_view blobs) {
  return fmt::format("VBDL{}{}{}", FromHex(fmt::format("01 00 00 00 {:02X} 00 00 00", header.size())), header,
                     blobs);
}

TEST_F(BundleTest, TheWriterKeepsToTheFormat) {
  BundleWriter writer;
  writer.AddText("b", "xy").AddTexture("a", "z");
  // The refused entry must leave no trace in the bytes that are compared next.
  EXPECT_THAT([&] { writer.AddText("a", ""); }, Raises("already"));
  // The header gives sizes but no offsets. A blob begins where the sizes before it add up to, so b
  // is the first two bytes of "xyz" and a is the third.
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
  // While an object lives, loading it again gives the same one, so the results of GetMain, LoadAll
  // and Load can be compared as references.
  EXPECT_THAT(all, ElementsAre(Ref<Asset>(tips), testing::_, bundle->Load("empty")));
  EXPECT_EQ(all.at(1).As<Texture>()->width, 4);

  // Once the loaded object is destroyed, the bundle makes a new one from its bytes.
  DestroyNow(tips);
  EXPECT_EQ(bundle->Load("tips").As<TextAsset>()->GetText(), "hello");
  EXPECT_FALSE(Bundle::FromBytes(BundleWriter().Write())->GetMain());
}

TEST_F(BundleTest, HoldsEveryKindOfObject) {
  // The material row names this shader. It is fetched before the count, so that it is not taken
  // for something that the bundle left behind.
  Shader::Find("Model");
  const size_t objectsBefore = Object::Count();
  const Ref<Bundle> bundle = Bundle::FromBytes(OneOfEachKind());
  EXPECT_EQ(bundle->LoadAll().size(), std::size(KindCases));
  EXPECT_EQ(Bundle::ReadScene("yard"), "{}");
  EXPECT_FALSE(bundle->Load("yard"));
  EXPECT_EQ(NameOf(bundle->GetMain()), "my text");
  for (const auto& [kind, blob, isRight, damaged] : KindCases) {
    const std::string name = fmt::format("my {}", kind);
    const Ref<Object> loaded = bundle->Load(name);
    EXPECT_TRUE(isRight(loaded)) << kind;
    EXPECT_EQ(NameOf(loaded), name);
    if (damaged.empty()) continue;
    // Opening this bundle succeeds; the error comes with Load and names the kind and the object.
    const Ref<Bundle> other = Bundle::FromBytes(BundleWriter().Add(name, kind, damaged).Write());
    EXPECT_THAT([&] { other->Load(name); },
                Raises(fmt::format("the {} {:?} of a bundle is damaged", kind, name)));
    other->Unload(true);
  }
  // The bundle counts as an object too, so the number from before it was opened is reached when it
  // and all that it loaded are gone.
  bundle->Unload(true);
  Step();
  EXPECT_EQ(Object::Count(), objectsBefore) << "some of them left what they had made";
}

TEST_F(BundleTest, SpritesShareATextureThatLiesBesideThem) {
  BundleWriter writer;
  // Both sprites are stored before their sheet, so the texture has to be found by its name and not
  // among what was loaded earlier.
  writer.Add("Knob", "shared sprite", R"({"texture": "Sheet", "cut": {"rect": [4, 0, 4, 4]}})");
  writer.Add("Frame", "shared sprite",
             R"({"texture": "Sheet", "cut": {"rect": [0, 0, 4, 4], "border": [1, 1, 1, 1]}})");
  writer.AddTexture("Sheet", Png(8, 4));
  // It names itself, a sprite where a texture is needed, so loading it must raise rather than go
  // round in a circle.
  writer.Add("Ring", "shared sprite", R"({"texture": "Ring", "cut": {}})");
  const Ref<Bundle> bundle = Bundle::FromBytes(writer.Write());
  const auto knob = bundle->Load("Knob").As<Sprite>(), frame = bundle->Load("Frame").As<Sprite>();
  EXPECT_EQ(knob->texture, bundle->Load("Sheet"));
  EXPECT_EQ(knob->texture, frame->texture);
  // The cut in pixels is divided by the 8 by 4 of the sheet: (4, 0, 4, 4) becomes 4/8, 0/4, 4/8
  // and 4/4.
  EXPECT_EQ(knob->outerRect, (Rect{0.5f, 0, 0.5f, 1}));
  EXPECT_EQ(frame->cut.border, (Vector4{1, 1, 1, 1}));
  EXPECT_THAT([&] { bundle->Load("Ring"); }, Raises("needs a texture"));

  const auto load = [](std::string_view pictures) {
    BundleWriter texts;
    texts.Add("Emoji", "sprite asset", pictures).AddTexture("Sheet", Png(8, 4));
    return Bundle::FromBytes(texts.Write())->Load("Emoji").As<SpriteAsset>();
  };
  const Ref<SpriteAsset> emoji =
      load(R"({"texSource": "Sheet", "listSpriteInfor": [{"ID": 3, "name": "tear", "rect": [4, 0, 4, 4]}]})");
  EXPECT_EQ(emoji->Find("tear")->outerRect, (Rect{0.5f, 0, 0.5f, 1}));
  EXPECT_EQ(emoji->listSpriteInfor[0].ID, 3);
  const size_t assets = Asset::CountLiving();
  EXPECT_THAT([&] { load(R"({"listSpriteInfor": [{}]})"); }, Raises("needs a texture"));
  // The second cut ends at 5 + 4 = 9 in a sheet that is 8 wide. The sheet is loaded by then and
  // stays, while the first sprite has to go again. The load before this one names no sheet and so
  // adds nothing to the count.
  EXPECT_THAT([&] { load(R"({"texSource": "Sheet", "listSpriteInfor": [{}, {"rect": [5, 0, 4, 4]}]})"); },
              Raises("leaves its texture"));
  EXPECT_EQ(Asset::CountLiving(), assets + 1) << "the sheet, and nothing half made";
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
  // The three are both bundles and the text of the second. Opening one file twice gives two
  // bundles with objects of their own, so the text of the first is not touched.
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
  // Settle does not answer a request; the answers arrive with the next Step.
  Settle();
  EXPECT_FALSE(fromFile->IsDone() || fromBytes->IsDone());
  Step();
  EXPECT_EQ(Bundle::CountOpen(), 2u);
  EXPECT_TRUE(missing->IsDone() && !missing->GetResult());
  // A failure is kept in its request and raised by GetResult, so the Step that answers the others
  // is not disturbed.
  EXPECT_THAT([&] { unreadable->GetResult(); }, Raises("cannot read"));
  EXPECT_THAT([&] { damaged->GetResult(); }, Raises("no bundle"));

  const auto tips = fromFile->GetResult()->RequestLoad("tips");
  const auto tooLate = fromBytes->GetResult()->RequestLoad("tips");
  // Its bundle is gone before the answer is due, yet the request still finishes, with null.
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
  // Apart from its one fault a row is kept in order: the two entries named "a" come with two
  // bytes, so that the repeated name is what raises. In the second row the header claims
  // 4294967295 bytes and none follow.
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
    // LoadAll is there for the last row, whose layout is right and whose texture fails when it is
    // made.
    EXPECT_THAT([&] { Bundle::FromBytes(bytes)->LoadAll(); }, Raises(words));
  }
  // An unknown member is no damage: the object loads, and the log gets a line that names it.
  Bundle::FromBytes(BundleWriter().Add("Gate", "template", R"({"colour": 1})").Write())->LoadAll();
  EXPECT_THAT(TakeLog(), Lines("Gate: unknown member \"colour\""));
}

TEST_F(BundleTest, MutatedOnesOpenOrRaise) {
  const std::string samples[] = {Sample(), OneOfEachKind()};
  Mutator mutator(1);
  EngineLog::SetEnabled(false);
  for (int round = 0; round < MutationRounds(); ++round) {
    // Declared outside the try, so that a bundle which opened but raised in LoadAll is still
    // unloaded. One left open would show in the count at the end.
    Ref<Bundle> bundle;
    try {
      bundle = Bundle::FromBytes(mutator.Mutate(samples[round % 2]));
      bundle->LoadAll();
    } catch (const Error& error) {
      // A name in Sample contains a line break, so a message that quotes a name has to escape it.
      // An exception of another type is not caught here and fails the test.
      EXPECT_THAT(error.what(), testing::Not(testing::HasSubstr("\n")));
    }
    if (bundle) bundle->Unload(true);
  }
  EXPECT_EQ(Bundle::CountOpen(), 0u);
}
}  // namespace
