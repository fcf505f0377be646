/*
 * Gives XML texts to SecurityParser and compares the tree it builds, written back with ToXml, or
 * the exact message it throws. Parsing happens in the constructor, so building the object is
 * enough to provoke an error. Three tests walk tables of Case rows, where expected is the result
 * for sound input and the message for bad input.
 */
#include "config/xml/security_parser.h"

#include <fmt/core.h>

#include "platform/data/utf8.h"
#include "support/world_test.h"

namespace test {
namespace {
using namespace std::literals;
using testing::StrEq, testing::ThrowsMessage;

// The view keeps its length, so a row written with the sv suffix can hold a zero byte.
struct Case {
  std::string_view xml;
  std::string expected;
};

std::string Repeat(std::string_view text, size_t count) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}

// Text goes to the child begun last, or to the element itself while it has no child, and a later
// run replaces an earlier one: in <a>1<b>2</b>3</a> the 3 takes the place of the 2 in b. Runs of
// white space alone are dropped, even if they come from &#32; or U+3000.
TEST(SecurityParser, BuildsTheTree) {
  const Case cases[] = {
      {"<a><b><c/><d/></b><e >1</e\n></a>", "<a><b><c></c><d></d></b><e>1</e></a>"},
      {"\xEF\xBB\xBF<?xml version='1.0' encoding=\"utf-8\" ?>\n<!-- a --><?p?><a/> <!----><?p q?>\n",
       "<a></a>"},
      {"<名字 x:y-1.z = 'i&apos;&#65;' b=\"&amp;lt;\" />",
       "<名字 x:y-1.z=\"i&apos;A\" b=\"&amp;lt;\"></名字>"},
      // Whose text it is.
      {"<a>1<b>2</b>3</a>", "<a>1<b>3</b></a>"},
      {"<a><b/>1<c><d/></c>2</a>", "<a><b>1</b><c>2<d></d></c></a>"},
      {"<a> <b>1</b>\n\t<c>2</c>&#32;<d>3</d>\u3000</a>", "<a><b>1</b><c>2</c><d>3</d></a>"},
  };
  for (const auto& [xml, expected] : cases) EXPECT_EQ(SecurityParser(xml).Root().ToXml(), expected) << xml;
}

// Comments and CDATA sections continue a run, but a processing instruction ends it, so 1<?p?>2
// leaves only the 2. The finished run is decoded a second time: &amp;lt; becomes &lt; in the XML
// step and < in the next. That next step is no single pass, since &amp;amp;quot; ends as a quote
// mark while &amp;amp;lt; stops at &lt;.
TEST(SecurityParser, CollectsAndDecodesARunOfText) {
  const Case cases[] = {
      {" a b ", " a b "},
      {"1<?p?>2", "2"},
      {"1<?p?> ", "1"},
      {"1<!-- <b> & --> <!---->2", "1 2"},
      {"1<![CDATA[&#65;]&]]]>2", "1&#65;]&]2"},
      {"<![CDATA[&lt;]]>", "<"},
      {"1\r\n2\r3\n\r4&#13;", "1\n2\n3\n\n4\r"},
      {"&#65;&#xe9;&#x4E2D;&#x1F600;", "Aé中\U0001F600"},
      {"&amp;&quot;&apos;", "&\"'"},
      {"&amp;lt;&amp;gt;&amp;amp;", "<>&"},
      {"&amp;amp;lt; &amp;amp;quot; &amp;#65; &amp;nbsp;", "&lt; \" &#65; &nbsp;"},
  };
  for (const auto& [run, expected] : cases) {
    EXPECT_EQ(SecurityParser(fmt::format("<a>{}</a>", run)).Root().text, expected) << run;
  }
}

TEST(SecurityParser, SaysWhatIsWrongAndWhere) {
  const Case cases[] = {
      {"<a>&lt;</a>", "Invalid XML string: <"},
      {"<a>1 > 0</a>", "Invalid XML string: 1 > 0"},
      {"<a><b/>&#62;</a>", "Invalid XML string: >"},
      {"<a>x<![CDATA[<b]]></a>", "Invalid XML string: x<b"},
      {"", "line 1: there is no root element"},
      {"x<a/>", "line 1: there is text before the root element"},
      {"<a/>\n<b/>", "line 2: there is more after the root element"},
      {"<!DOCTYPE a [<!ENTITY e 'x'>]><a/>", "line 1: a document type is not allowed"},
      {"<a>\r\n<b>\r</a>", "line 3: </b> is expected"},
      {"<a></ab>", "line 1: </a> is expected"},
      {"<a><b>1", "line 1: the text ends inside <b>"},
      {"<a", "line 1: the tag <a> is damaged"},
      {"<a\u3000/>", "line 1: the tag <a> is damaged"},
      {"<a><1/></a>", "line 1: a name is expected"},
      {"<a>\n&nbsp;\n</a>", "line 2: \"&nbsp;\" is no known entity and no allowed character"},
      {"<a>x &\ny</a>", "line 1: \"& y\" is no known entity and no allowed character"},
      {"<a>&#0;</a>", "line 1: \"&#0;\" is no known entity and no allowed character"},
      {"<a>&#xD800;</a>", "line 1: \"&#xD800;\" is no known entity and no allowed character"},
      {"<a>&#4294967361;</a>", "line 1: \"&#4294967361;\" is no known entity and no allowed character"},
      {"<a>\n\0</a>"sv, "line 2: the byte 0x00 begins no character that XML allows in UTF-8"},
      {"<a>\xD6\xD0</a>", "line 1: the byte 0xD6 begins no character that XML allows in UTF-8"},
      {"<a><!-- -- --></a>", "line 1: a comment holds \"--\""},
      {"<a><!-- </a>", "line 1: a comment does not end"},
      {"<a><![CDATA[</a>", "line 1: a CDATA section does not end"},
      {"<a><?p </a>", "line 1: a processing instruction does not end"},
      {"<a><?p=?></a>", "line 1: the processing instruction p is damaged"},
      {" <?xml version='1.0'?><a/>", "line 1: <?xml is allowed only as <?xml at the very start"},
      {"<?xml?><a/>", "line 1: the XML declaration is damaged"},
      {"<a b='1' b='2'/>", "line 1: the attribute b is there twice"},
      {"<a b='1'c='2'/>", "line 1: the tag <a> is damaged"},
      {"<a b c='1'/>", "line 1: the attribute b has no value in quotes"},
      {"<a b=1/>", "line 1: the attribute b has no value in quotes"},
      {"<a b='1/>", "line 1: the value of an attribute does not end"},
      {"<a b='\"'/>", "line 1: the attribute b holds a quote mark or an angle bracket"},
      {"<a b='&lt;'/>", "line 1: the attribute b holds a quote mark or an angle bracket"},
      {"<a b='>'/>", "line 1: the attribute b holds a quote mark or an angle bracket"},
  };
  for (const Case& row : cases) {
    EXPECT_THAT([&] { SecurityParser{row.xml}; }, ThrowsMessage<std::exception>(StrEq(row.expected)));
  }
}

// Exactly MaxDepth levels still parse. The 100'000 levels have to end in a message and not in an
// exhausted stack.
TEST(SecurityParser, LimitsTheDepth) {
  const auto nested = [](size_t depth) { return Repeat("<a>", depth) + Repeat("</a>", depth); };
  const std::string deepest = nested(SecurityParser::MaxDepth);
  EXPECT_EQ(SecurityParser(deepest).Root().ToXml(), deepest);
  EXPECT_THAT([&] { SecurityParser{nested(100'000)}; },
              Raises("line 1: elements are nested more than 256 deep"));
}

TEST(SecurityParser, ShortensWhatItQuotesBetweenCharacters) {
  // Quoted in full this would be 3001 bytes, the & and 1000 characters of three bytes each. A cut
  // inside a character would fail IsUtf8.
  const std::string xml = "<a>&" + Repeat("中", 1000) + "</a>";
  const auto isReadable = [](std::string_view message) {
    return message.size() < 250 && platform::IsUtf8(message) && message.ends_with("no allowed character");
  };
  // With parentheses in place of the braces this would declare a variable named xml and parse
  // nothing.
  EXPECT_THAT([&] { SecurityParser{xml}; }, ThrowsMessage<std::exception>(testing::Truly(isReadable)));
}
}  // namespace
}  // namespace test
