/*
 * Writes entity definitions as XML into the test's data folder, lets DefParser load them, and asks
 * it for types by name and by id. A load starts from the list in entities, whose elements name the
 * types and give the ids by their places; the definition of a type lies in a file of its own.
 * DefParser is one shared instance, so within a test its types stay until another load replaces
 * them, and several tests depend on that.
 */
#include "net/definitions/def_parser.h"

#include <fmt/format.h>

#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/package/vorn_file_system.h"
#include "net/definitions/define_parse_exception.h"
#include "platform/core/device.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/packages.h"
#include "support/sample_definitions.h"

namespace {
using namespace test;
using testing::ElementsAre, testing::HasSubstr, testing::UnorderedElementsAre;

DefParser& Parser() { return DefParser::Instance(); }

std::string PathOf(std::string_view file) { return fmt::format("data/entity_defs/{}.xml", file); }

// "attack#2(VInt32 VString)"
std::vector<std::string> Describe(const EntityDef::Methods& methods) {
  std::vector<std::string> texts;
  for (const auto& [id, method] : methods.ByID) {
    std::vector<std::string_view> types;
    for (const VObject* type : method->ArgsType) types.push_back(type->ClassName());
    texts.push_back(fmt::format("{}#{}({})", method->FuncName, id, fmt::join(types, " ")));
  }
  return texts;
}

class Definitions : public GameTest {
 protected:
  Definitions() {
    // Both settings point the parser to the folder where Write puts its files.
    SystemConfig::Instance().RuntimeResourcePath = DataPath("");
    SystemConfig::Instance().IsUseFileSystem = false;
  }

  // A list of these types, all known, and a file of these elements for each.
  static void Load(const std::vector<std::pair<std::string, std::string>>& types) {
    std::string list;
    for (const auto& [name, elements] : types) {
      // The md5 child marks the type as known; an entry without it is passed over.
      list += fmt::format("<{}><md5/></{}>", name, name);
      Write(name, fmt::format("<r>{}</r>", elements));
    }
    Write("entities", fmt::format("<r>{}</r>", list));
    Parser().InitEntityData();
  }
  static void Write(std::string_view file, std::string_view xml) {
    FileUtils::SaveBytes(DataPath(PathOf(file)), xml);
  }
};

TEST_F(Definitions, ATypeHasItsPlaceAsItsIdAndTheDigestCoversTheFilesOfAllKnown) {
  const std::string first = "\uFEFF<any><Parent/></any>\r\n", second = "<any/>",
                    third = "<C><Parent>A</Parent></C>";
  Write("A", first);
  Write("Empty", second);
  Write("C", third);
  // Places count all entries: A 1, B 2, Empty 3, B2 4, C 5. B has no md5 child, and MD5 in
  // capitals is not taken for one. Empty is known but its file has no child elements, so it yields
  // no type while its bytes still enter the digest. Files go into the digest raw, byte order mark
  // and line end included, in list order.
  Write("entities",
        "\uFEFF<r><A><md5/></A><B/><Empty><md5/></Empty><B2><MD5/></B2><C><x/><md5>0</md5></C></r>");
  Parser().InitEntityData();

  std::vector<std::string> types;
  for (const auto& [name, type] : Parser().EntitysByName())
    types.push_back(fmt::format("{}{}", name, type->ID));
  EXPECT_THAT(types, ElementsAre("A1", "C5"));
  EXPECT_EQ(Parser().GetEntityByID(5), Parser().GetEntityByName("C"));
  EXPECT_EQ(Parser().GetEntityByID(2), nullptr);
  EXPECT_EQ(Parser().DefContentMD5(), MD5Utils::CreateMD5(foundation::AsBytes(first + second + third)));

  // Listed twice, it has the later place, and its file counts twice.
  Write("entities", "<r><A><md5/></A><A><md5/></A></r>");
  Parser().InitEntityData();
  EXPECT_EQ(Parser().GetEntityByName("A")->ID, 2);
  EXPECT_EQ(Parser().DefContentMD5(), MD5Utils::CreateMD5(foundation::AsBytes(first + first)));
}

TEST_F(Definitions, WhatIsNotTheClientsStillTakesItsPlace) {
  // Of two Properties blocks the later one counts. In it a property without Flags is kept, one
  // with blank Flags or BASE is dropped, and of repeated Type or Flags the last wins, so marked is
  // a UINT64. Dropped ones keep their places, hence the indices 1, 3 and 4.
  Load({{"A", R"(
    <Properties><replaced/></Properties>
    <Properties>
      <server><Type>INT8</Type><Flags>BASE</Flags></server>
      <unmarked><Type> INT8 </Type></unmarked>
      <blank><Type>INT8</Type><Flags> </Flags></blank>
      <marked><Flags>BASE</Flags><Type>INT8</Type><Flags>CELL_AND_CLIENT</Flags><Type>UINT64</Type></marked>
      <untyped/>
    </Properties>
    <ClientMethods><a/><b><Exposed/><x>UINT64</x></b><a><x>BLOB</x></a></ClientMethods>
    <BaseMethods>
      <a><Exposed/><x> INT8 </x><Exposed>STRING</Exposed></a>
      <b/>
      <c><x>INT8</x><Exposed/></c>
      <d><Exposed/></d>
    </BaseMethods>
    <CellMethods><a/><b><Exposed/></b></CellMethods>)"}});
  // The complaint comes from client method b: there Exposed is an argument like any other, and its
  // empty type name yields VEmpty. The property without a Type leaves no complaint and has no
  // VType.
  EXPECT_THAT(TakeLog(), Lines("Can not find type: ."));

  const auto type = Parser().GetEntityByName("A");
  std::vector<std::string> properties;
  for (const auto& [index, property] : type->Properties) {
    properties.push_back(fmt::format("{}#{} {}", property->Name, index,
                                     property->VType ? property->VType->ClassName() : "none"));
  }
  EXPECT_THAT(properties, ElementsAre("unmarked#1 VInt8", "marked#3 VInt64", "untyped#4 none"));
  EXPECT_THAT(Describe(type->Client), ElementsAre("a#0()", "b#1(VEmpty VUInt64)", "a#2(VBLOB)"));
  // A base method is kept only if Exposed is its first child, which is then no argument. So c
  // drops out, while the second Exposed in a is its STRING argument. Ids still count the methods
  // left out: d is 3.
  EXPECT_THAT(Describe(type->Base), ElementsAre("a#0(VInt8 VString)", "d#3()"));
  EXPECT_THAT(Describe(type->Cell), ElementsAre("b#1()"));
  EXPECT_EQ(type->TryGetClientMethod("a")->FuncID, 0);
  EXPECT_EQ(type->TryGetBaseMethod("b"), nullptr);
}

TEST_F(Definitions, MethodsAreInheritedAndPropertiesAreNot) {
  const std::string twoCalls = "<ClientMethods><a/><b/></ClientMethods>";
  Load({{"Heir", "<Parent> Middle </Parent><ClientMethods><own/></ClientMethods>"},
        {"Middle", "<Parent>Root</Parent>"},
        {"Root", "<Properties><p/></Properties>" + twoCalls},
        {"Stray", "<Parent>Nobody</Parent>"},
        {"Ring", "<Parent>OtherRing</Parent>"},
        {"OtherRing", "<Parent>Ring</Parent>" + twoCalls},
        {"Knot", "<Parent>Knot</Parent>"},
        {"Caught", "<Parent>Ring</Parent>"}});

  const auto heir = Parser().GetEntityByName("Heir");
  EXPECT_EQ(heir->Parent(), Parser().GetEntityByName("Middle").get());
  // Ids and names are searched separately up the chain. Id 0 stops at Heir's own method, id 1 is
  // not there and comes from Root, and the name a finds Root's method although Heir uses its id 0
  // for another.
  EXPECT_EQ(heir->TryGetClientMethod(uint16_t{0})->FuncName, "own");
  EXPECT_EQ(heir->TryGetClientMethod(uint16_t{1})->FuncName, "b");
  EXPECT_EQ(heir->TryGetClientMethod("a")->FuncID, 0);
  EXPECT_TRUE(heir->Properties.IsEmpty());

  EXPECT_EQ(Parser().GetEntityByName("Stray")->Parent(), nullptr);
  // Ring and OtherRing are each other's parents, Knot is its own, and Caught enters the ring from
  // outside. A look-up has to end all the same: a is found where the chain reaches OtherRing, and
  // c, which nobody declares, gives null instead of going round forever.
  for (const char* name : {"Ring", "OtherRing", "Knot", "Caught"}) {
    const auto type = Parser().GetEntityByName(name);
    EXPECT_EQ(type->TryGetClientMethod("a") != nullptr, name != std::string_view("Knot")) << name;
    EXPECT_EQ(type->TryGetClientMethod("c"), nullptr) << name;
  }
}

TEST_F(Definitions, OnlyThePlayersTypeHearsOfCombat) {
  Load({{"Avatar", "<ClientMethods><own/></ClientMethods>"},
        {"Monster", "<ClientMethods><own/></ClientMethods>"}});
  // Avatar gets eleven methods that its file does not mention, with ids 60001 to 60011 and one
  // BLOB each. These lie far above the places that declared methods take as ids, such as own at 0.
  EXPECT_THAT(Describe(Parser().GetEntityByName("Avatar")->Client),
              ElementsAre("own#0()", "SelfCastSpellResp#60001(VBLOB)", "OtherCastSpellResp#60002(VBLOB)",
                          "SpellDamageResp#60003(VBLOB)", "SpellActionResp#60004(VBLOB)",
                          "SpellActionOriginResp#60005(VBLOB)", "SpellTargetResp#60006(VBLOB)",
                          "OtherSpellActionResp#60007(VBLOB)", "SpellCdChangeResp#60008(VBLOB)",
                          "AddBuffResp#60009(VBLOB)", "BuffHpChangeResp#60010(VBLOB)",
                          "MonsterPartDestroyResp#60011(VBLOB)"));
  EXPECT_THAT(Describe(Parser().GetEntityByName("Monster")->Client), ElementsAre("own#0()"));
}

TEST_F(Definitions, AFailedLoadChangesNothing) {
  Load({{"A", "<Parent/>"}});
  const auto before = Parser().GetEntityByName("A");
  const auto digest = Parser().DefContentMD5();
  const auto expectAsBefore = [&] {
    EXPECT_EQ(Parser().EntitysByName().Count(), 1u);
    EXPECT_EQ(Parser().GetEntityByID(1), before);
    EXPECT_EQ(Parser().DefContentMD5(), digest);
  };

  // In the last two cases New is sound and listed first, so a good type precedes the failure and
  // must not show afterwards. The Avatar file declares AddBuffResp itself and clashes with the
  // method of that name that the parser adds.
  const std::pair<const char*, const char*> cases[] = {
      {"", "the list of entity types is missing or empty"},
      {"<r>", "XML"},
      {"<r><New><md5/></New><Missing><md5/></Missing></r>", "the definition of Missing is missing"},
      {"<r><New><md5/></New><Avatar><md5/></Avatar></r>", "AddBuffResp"},
  };
  Write("New", "<r><Parent/></r>");
  Write("Avatar", "<r><ClientMethods><AddBuffResp/></ClientMethods></r>");
  for (const auto& [list, reason] : cases) {
    Write("entities", list);
    EXPECT_THAT([] { Parser().InitEntityData(); },
                testing::ThrowsMessage<DefineParseException>(
                    testing::AllOf(testing::HasSubstr("Define parse error."), testing::HasSubstr(reason))));
    EXPECT_THAT(TakeLog(), Lines(reason));
    expectAsBefore();
  }

  // A well-formed list without entries raises nothing, and the earlier types stay too.
  Write("entities", "<r/>");
  Parser().InitEntityData();
  expectAsBefore();
}

TEST_F(Definitions, AFileThatIsNoXmlCostsOnlyItsType) {
  Write("Bad", "<r><Parent></r>");
  Write("Good", "<r><Parent/></r>");
  Write("entities", "<r><Bad><md5/></Bad><Good><md5/></Good></r>");
  Parser().InitEntityData();
  // Two loggers write, each when it comes to it.
  EXPECT_THAT(TakeLog(), UnorderedElementsAre(
                             HasSubstr("no XML"),
                             HasSubstr("xml文件:data/entity_defs/Bad内容转化XML出错 etyName:Bad,xmlDoc:")));
  // The broken file keeps its place in the list and its bytes in the digest, so Good is 2, not 1.
  EXPECT_EQ(Parser().GetEntityByName("Bad"), nullptr);
  EXPECT_EQ(Parser().GetEntityByName("Good")->ID, 2);
  EXPECT_EQ(Parser().DefContentMD5(),
            MD5Utils::CreateMD5(foundation::AsBytes("<r><Parent></r><r><Parent/></r>")));
}

TEST_F(Definitions, OutliveTheNextLoadWhileSomebodyHoldsThem) {
  Load({{"Root", "<ClientMethods><a/></ClientMethods>"}, {"A", "<Parent>Root</Parent>"}});
  const auto held = Parser().GetEntityByName("A");
  Load({{"A", "<ClientMethods><b/></ClientMethods>"}});
  EXPECT_EQ(Parser().GetEntityByName("Root"), nullptr);
  EXPECT_EQ(Parser().GetEntityByID(1), Parser().GetEntityByName("A"));
  EXPECT_TRUE(Parser().GetEntityByID(1)->TryGetClientMethod("b"));
  // Only A is held, and Root is gone from the parser; the held type must keep its parent alive for
  // this look-up to work.
  EXPECT_EQ(held->TryGetClientMethod("a")->FuncName, "a");
}

TEST_F(Definitions, ComeFromThePackageOrFromLooseFilesByPlatform) {
  using enum platform::RuntimePlatform;
  // The package and the loose files list different types, so the type found tells the source. An
  // empty name means that the load has to fail although both sources are there.
  const struct {
    platform::RuntimePlatform platform;
    const char* found;
    const char* foundInReleaseMode;
  } cases[] = {
      {IPhone, "Packed", "Packed"},       {Android, "Packed", "Packed"},      {MacEditor, "Loose", "Packed"},
      {WindowsEditor, "Loose", "Packed"}, {WindowsPlayer, "Loose", "Packed"}, {MacPlayer, "", ""},
  };
  const auto listOf = [](std::string_view type) { return fmt::format("<r><{}><md5/></{}></r>", type, type); };
  for (const auto& [platform, found, foundInReleaseMode] : cases) {
    client.options.platform = static_cast<int32_t>(platform);
    for (const bool isReleaseMode : {false, true}) {
      SCOPED_TRACE(fmt::format("{} {}", *client.options.platform, isReleaseMode));
      Restart();
      SystemConfig::Instance().RuntimeResourcePath = DataPath("");
      SystemConfig::Instance().ReleaseMode = isReleaseMode;
      Write("entities", listOf("Loose"));
      Write("Loose", "<r><Parent/></r>");
      FileUtils::SaveBytes(
          DataPath(std::string(VornFileSystem::FILE_NAME())),
          PackageOf({{PathOf("entities"), listOf("Packed")}, {PathOf("Packed"), "<r><Parent/></r>"}}));
      VornFileSystem::Instance().Init();

      const std::string_view expected = isReleaseMode ? foundInReleaseMode : found;
      if (expected.empty()) {
        EXPECT_THROW(Parser().InitEntityData(), DefineParseException);
        TakeLog();
      } else {
        Parser().InitEntityData();
        EXPECT_TRUE(Parser().GetEntityByName(expected));
      }
    }
  }
}

TEST_F(Definitions, OfTheSampleLoadWithoutAComplaint) {
  LoadSampleDefinitions();
  const auto avatar = Parser().GetEntityByName("Avatar");
  ASSERT_TRUE(avatar);
  EXPECT_EQ(avatar->ID, 4);
  // As many arguments as there are type names that the codec tests encode: fifteen in Values, and
  // LUA_TABLE.
  EXPECT_EQ(avatar->TryGetBaseMethod("every_type_req")->ArgsType.size(), 16u);
  EXPECT_EQ(avatar->TryGetCellMethod("say_req")->FuncID, 2);
}
}  // namespace
