/*
 * Decodes small XML tables into RowMaps and checks both the rows and the lines the decoder logs.
 * Decode builds a new map, Override changes one that the test hands in, and Describe turns rows
 * into short texts that are easy to compare. The base class puts its own sink in as the decoder's
 * log helper, and TakeHeard empties it, so each comparison covers only what was logged since the
 * last one.
 */
#include "config/xml/xml_data_decoder.h"

#include "config/codec/rows.h"
#include "config/xml/decoder_test.h"
#include "platform/core/error.h"
#include "support/mutator.h"
#include "support/tables.h"

namespace test {
namespace {
using config::RowMap;
using testing::_, testing::ElementsAre;

class XmlDecoder : public DecoderTest {
 protected:
  // The log names the table by the last part of this path, as Begin:sound.
  RowMap Decode(std::string_view xml) { return XMLDataDecoder::DecodeXMLData("in/sound", xml, sound); }
  RowMap& Override(std::string_view xml, RowMap* rows) {
    return XMLDataDecoder::DecodeXMLDataForOverride("sound", xml, sound, rows);
  }

  // For each row its id, loop, path and volume.
  static Texts Describe(const RowMap& rows) {
    Texts texts;
    for (const auto& [id, any] : rows) {
      const auto row = any.As<GameData::sound>();
      EXPECT_EQ(row->__id, id);
      // An absent path is told apart from one that is there, since a cell that is missing and a
      // cell that is blank give different results.
      const std::string_view path = row->__path.HasValue() ? std::string_view(row->__path) : "(absent)";
      texts.push_back(fmt::format("{} {} {} {}", id, row->__loop, path, row->__volume));
    }
    return texts;
  }

  const config::TableType& sound = config::GetTable("sound");
};

// Numbers may have blanks and a plus sign around them, and 2.5 is cut to 2 for the whole-number
// column. [@ and @] become angle brackets. A blank cell reads as 0, even in the text column path.
// The suffix does not decide the type, as path_i shows. Of two ids the first counts, and unknown
// names, also those in another case, are passed over without a log line.
TEST_F(XmlDecoder, FillsRowsInTheOrderOfTheText) {
  const RowMap rows = Decode(TableXml({
      "<id_i> +9 </id_i><volume_f>0.5</volume_f><path_i>\n[@a@] b </path_i><loop>2.5</loop>",
      "<id>-3</id><path_s> </path_s><loop_i/><volume_f></volume_f>",
      "<id_i>4</id_i><id_i>5</id_i><unknown_i>x</unknown_i><loop_ii>1</loop_ii><Path_s>a</Path_s>",
  }));
  EXPECT_THAT(Describe(rows), ElementsAre("9 2 <a> b 0.5", "-3 0 0 0", "4 0 (absent) 0"));
  EXPECT_THAT(TakeHeard(), ElementsAre("Begin:sound", "End"));
}

// The _1 of the bare tag weight_1 is taken for a type suffix, so the column weight_1 stays 0. From
// weight_2_i only the _i goes, which leaves the column's name.
TEST_F(XmlDecoder, FindsAColumnThatEndsLikeASuffixOnlyWithItsSuffix) {
  const std::string xml = TableXml({"<id>1</id><weight_1>5</weight_1><weight_2_i>6</weight_2_i>"});
  const RowMap rows = XMLDataDecoder::DecodeXMLData("flash", xml, config::GetTable("treasure_flash"));
  const auto row = rows.Find(1)->As<GameData::treasure_flash>();
  EXPECT_EQ(row->__weight_1, 0);
  EXPECT_EQ(row->__weight_2, 6);
}

// A first cell with another name is logged, yet its value 5 still serves as the id. loop_s
// collides with loop_i once the suffixes are gone, and the earlier value stays. The second row
// with id 5 is dropped. Cells that do not convert become 0 and their row is kept; they are logged
// with loop before volume, although the text has them the other way round. RowIndex counts the
// rows kept, from 0, while NO.3 counts the rows of the text, from 1.
TEST_F(XmlDecoder, LogsWhatItSkipsAndGoesOn) {
  const RowMap rows = Decode(TableXml({
      "<key_i>5</key_i><loop_i>1</loop_i><path>a</path><loop_s b='c'>&amp;\n<d/></loop_s>",
      "<id_i>5</id_i><loop_i>2</loop_i>",
      "text",
      "<id_i>6</id_i><volume_f>loud</volume_f><path_s>b</path_s><loop_i>yes</loop_i>",
  }));
  EXPECT_THAT(Describe(rows), ElementsAre("5 1 a 0", "6 0 b 0"));
  EXPECT_THAT(TakeHeard(), ElementsAre("Begin:sound", " First element 'key_i' not name as 'id_i'",
                                       "Key loop_s already exist, index 3 of "
                                       "<loop_s b=\"c\">&amp;&#10;<d></d></loop_s>.",
                                       "Error:Key 5 already exist", " Empty row in row NO.3 of ",  //
                                       _, "[Format error] Type:System.Int32  => yes",
                                       "[GetValue Error]  Node:loop RowIndex:1",  //
                                       _, "[Format error] Type:System.Single  => loud",
                                       "[GetValue Error]  Node:volume RowIndex:1", "End"));
}

TEST_F(XmlDecoder, AnOverrideReplacesWholeRowsAndKeepsTheOthers) {
  RowMap rows = Decode(TableXml({"<id>1</id><loop>1</loop><path>a</path>", "<id>2</id><path>b</path>"}));
  // Row 1 loses its loop and path because the new row does not have them. Row 0 is new and goes to
  // the end, although it comes first in the text.
  EXPECT_EQ(&Override(TableXml({"<id>0</id>", "<id>1</id><volume>2</volume>"}), &rows), &rows);
  EXPECT_THAT(Describe(rows), ElementsAre("1 0 (absent) 2", "2 0 b 0", "0 0 (absent) 0"));

  EXPECT_THAT([&] { Override(TableXml({"<id>1</id>"}), nullptr); }, Raises("sound result is null!"));
  EXPECT_THAT(TakeHeard(), testing::Contains("[Format error]   Exception: sound result is null!"));
}

// Each failure logs exactly its begin, one reason and its end, and the error adds the table's name
// to the same reason. In the case with the empty second id the first row is good and would take
// the path from row 1, so the unchanged rows show that nothing is applied before the whole text
// has been read.
TEST_F(XmlDecoder, ATextThatIsNoTableIsLoggedRaisesAndChangesNothing) {
  const struct {
    std::string xml;
    std::string reason;
  } cases[] = {
      {"<root><row><id>1</id></row>", "line 1: the text ends inside <root>"},
      {"<root>1</root>", "the root element has no row"},
      {"<!DOCTYPE root><root/>", "line 1: a document type is not allowed"},
      {TableXml({"<id>1</id><path>a\n></path>"}), "Invalid XML string: a >"},
      {TableXml({"<id>1</id><path>&lt;</path>"}), "Invalid XML string: <"},
      {TableXml({"<id>1</id>", "<id/>"}), "the id \"\" of row 2 is no 32-bit integer"},
      {TableXml({"<id>1.0</id>"}), "the id \"1.0\" of row 1 is no 32-bit integer"},
      {TableXml({"<id>2147483648\n</id>"}), "the id \"2147483648 \" of row 1 is no 32-bit integer"},
  };
  RowMap rows = Decode(TableXml({"<id>1</id><path>a</path>"}));
  // Drops the lines of the decode that set up the rows.
  TakeHeard();
  for (const auto& row : cases) {
    const Texts log = {"Begin:sound", "[Format error]   Exception: " + row.reason, "End"};
    EXPECT_THAT([&] { Decode(row.xml); }, Raises("config table sound: " + row.reason));
    EXPECT_EQ(TakeHeard(), log);
    EXPECT_THAT([&] { Override(row.xml, &rows); }, Raises("config table sound: " + row.reason));
    EXPECT_EQ(TakeHeard(), log);
    EXPECT_THAT(Describe(rows), ElementsAre("1 0 a 0"));
  }
}

// Comparing each with all before it would take minutes.
TEST_F(XmlDecoder, TakesARowOfVeryManyAttributesAndCells) {
  std::string attributes, cells;
  for (int number = 0; number < 200'000; ++number) {
    attributes += fmt::format(" a{}=''", number);
    cells += fmt::format("<c{}/>", number);
  }
  // The loop cell comes after all the unknown ones, so its 2 shows that the decoder got through
  // them. Comparing each name with those before it would take about 20 billion steps for the cells
  // alone.
  const std::string row = fmt::format("<id{}>1</id>{}<loop>2</loop>", attributes, cells);
  EXPECT_THAT(Describe(Decode(TableXml({row}))), ElementsAre("1 2 (absent) 0"));
}

TEST_F(XmlDecoder, DamagedTextsGiveRowsOrOneLine) {
  const std::string sample =
      "<?xml version='1.0'?>\r\n<!-- sounds -->" +
      TableXml({"<id_i a='&amp;' b=\"c\">1</id_i><path_s>[@中&amp;lt;<![CDATA[x]]>&#x41;</path_s><?p q?>",
                "<id_i>2</id_i><loop_i>1,000</loop_i><volume_f>2e-1</volume_f><loop><a/></loop>", ""});
  // Whatever the damage, a text has to give rows or a platform::Error whose message is one line.
  // An exception of another type leaves the loop and fails the test.
  Mutator mutator(1);
  int decodedCount = 0;
  for (int round = 0; round < MutationRounds(); ++round) {
    try {
      Describe(Decode(mutator.Mutate(sample)));
      ++decodedCount;
    } catch (const platform::Error& error) {
      EXPECT_THAT(error.what(), testing::MatchesRegex("config table sound: [^\r\n]+"));
    }
    // The end line has to come after a failure as well as after a success.
    ASSERT_EQ(TakeHeard().back(), "End");
  }
  // If each damaged text were refused, the loop would pass without having read a single row.
  EXPECT_GT(decodedCount, 0);
}
}  // namespace
}  // namespace test
