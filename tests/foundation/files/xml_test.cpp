/*
 * Checks the ways from XML to data and back: rows as maps of text, lists of a registered type, and
 * one flat document that fills a single record. The fixture registers the type's fields by name,
 * and the readers and the writer find the members through that registration. Bad input is expected
 * to be logged and to cost as little as possible, so most tests compare both the result and the
 * log.
 */
#include "foundation/files/file_utils.h"
#include "foundation/files/xml_parser.h"
#include "foundation/files/xml_utils.h"
#include "platform/script/binding.h"
#include "support/file_probe.h"
#include "support/game_test.h"

namespace foundation {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

// Its defaults, such as "unnamed", show whether a member was left alone or overwritten with
// something empty.
struct Pack {
  bool operator==(const Pack&) const = default;

  int32_t id = 0;
  std::string name = "unnamed";
  float weight = 0;
  bool isOpen = false;
  std::vector<int32_t> parts = {};
  OrderedMap<std::string, int32_t> counts = {};
  std::optional<Bytes> seal = {};
};

class XmlRows : public test::GameTest {
 protected:
  XmlRows() {
    TypeRegistry::Instance()
        .Add<Pack>("Pack")
        .Field("id", &Pack::id)
        .Field("name", &Pack::name)
        .Field("weight", &Pack::weight)
        .Field("isOpen", &Pack::isOpen)
        .Field("parts", &Pack::parts)
        .Field("counts", &Pack::counts)
        .Field("seal", &Pack::seal);
  }

  const std::string path = DataFolder() / "new/packs.xml";
};

// The key is trimmed to 5 and the "_s" is cut from name_s, so the later <name> is a duplicate and
// is dropped. "_i" stays whole, as nothing would be left of it, and "gap_x" keeps its ending too.
// The empty row and the second 5 are skipped; the row that starts with <key> is logged but still
// used.
TEST_F(XmlRows, AMapOfRowsKeepsTheFirstOfEachName) {
  const XmlElement root = XmlElement::Parse(R"(<root>
      <r><id_i> 5 </id_i><name_s> Ann </name_s><name>Bob</name><_i>7</_i><gap_x> </gap_x></r>
      <r/> <r><id>5</id></r> <r><key>6</key></r></root>)");
  EXPECT_THAT(XMLParser::LoadIntMap(root, "doc"),
              ElementsAre(Pair(5, ElementsAre(Pair("name", "Ann"), Pair("_i", "7"), Pair("gap_x", ""))),
                          Pair(6, ElementsAre())));
  EXPECT_THAT(TakeLog(),
              Lines("Key name already exist, index 2 of <name>Bob</name>.", "empty row in row NO.2 of doc",
                    "Key 5 already exist, in doc.", "First element 'key' not name as 'id_i', in doc."));
}

TEST_F(XmlRows, GoThereAndBack) {
  const Pack full{7, "<a & b>", 1.5f, true, {1, -2}, {{"x", 1}, {"y", 2}}}, plain{8};
  // The null pointer costs one log line and no record. The empty seal is logged once for each of
  // the two packs and comes back empty.
  XMLUtils::SaveXMLList(path, std::vector<const Pack*>{&full, nullptr, &plain});
  EXPECT_THAT(TakeLog(), Lines("null obj: seal", "null item: " + path, "null obj: seal"));
  const std::string saved = FileUtils::LoadFile(path).value();
  EXPECT_THAT(saved, testing::StartsWith("<root>\n  <record>\n    <id>7</id>"));
  EXPECT_THAT(XMLUtils::LoadXMLText<Pack>(saved), ElementsAre(full, plain));

  test::FileProbe probe(LogFolder());
  // The save that fails logs the error instead of raising it, and the earlier file is still there
  // in full.
  probe.Arm(test::FileFault::DiskFull);
  XMLUtils::SaveXMLList(path, std::vector<Pack>());
  EXPECT_THAT(TakeLog(), Lines("Disk full"));
  EXPECT_EQ(FileUtils::LoadFile(path), saved);
}

TEST_F(XmlRows, ABadCellCostsOneMemberAndABadIdAll) {
  // The bad weight stays at 0 while the rest of the row is kept. Two loads leave only one line in
  // the log, so the same complaint isn't repeated.
  for (int second = 0; second < 2; ++second)  // as with a list that is refused
    EXPECT_THAT(
        XMLUtils::LoadXMLText<Pack>("<a><r><id>1</id><weight_f>x</weight_f><isOpen>1</isOpen></r></a>"),
        ElementsAre(Pack{.id = 1, .isOpen = true}));
  EXPECT_THAT(TakeLog(), Lines("\"x\" is no number"));

  // Pads the document with 99999 spaces. The bad id refuses the whole list, and the log must quote
  // only part of so long a text.
  const std::string longList = fmt::format("<a><r><id>1</id></r><r/><r><id>x</id></r>{:99999}</a>", "");
  EXPECT_THAT(XMLUtils::LoadXMLText<Pack>(longList), IsEmpty());
  const std::vector<std::string> log = TakeLog();  // of both loggers, so in any order
  EXPECT_THAT(log, testing::UnorderedElementsAre(testing::HasSubstr("empty row"),
                                                 testing::HasSubstr("error text: \n<a>")));
  EXPECT_LT(fmt::to_string(fmt::join(log, "")).size(), longList.size());
  EXPECT_THAT(XMLUtils::LoadXMLText<Pack>("<a>"), IsEmpty());
  EXPECT_EQ(TakeLog().size(), 2u);
  EXPECT_THAT(XMLUtils::LoadXMLText<Pack>(""), IsEmpty());
}

TEST_F(XmlRows, AFlatDocumentFillsOneRecord) {
  constexpr std::string_view Xml = "<a><weight>x</weight><id>3</id><name/><other>1</other><seal>1</seal></a>";
  // Both records start with a seal that is present but empty. The form by field leaves it so,
  // while the form by property resets it to none; in the rest they agree.
  Pack byField{.seal = Bytes()}, byProperty = byField;
  XMLUtils::ReflectToSimpleTypeByField(Xml, byField);
  XMLUtils::ReflectToSimpleTypeByProperty(Xml, byProperty);
  // The document isn't closed, so nothing of it is applied and the id stays 3.
  XMLUtils::ReflectToSimpleTypeByField("<a><id>4</id>", byField);
  EXPECT_EQ(byField, (Pack{.id = 3, .seal = Bytes()}));
  EXPECT_EQ(byProperty, Pack{3});
  EXPECT_THAT(TakeLog(),
              Lines("GetVersionInXML error: weight\n", "GetVersionInXML error: weight\n", "no XML"));
}
}  // namespace
}  // namespace foundation
