#include "platform/data/xml.h"

#include "support/world_test.h"

namespace platform {
namespace {
TEST(Xml, ReadsTextsAsTheyStand) {
  const XmlElement root = XmlElement::Parse(
      "\uFEFF<?xml version='1.0' encoding='gbk'?><!-- note -->\n"
      "<r k='a&amp;b'>\n  <a> 汉 &lt;</a>\n  <b> </b>\n  <c/><a>x<!-- y --><![CDATA[<z>]]></a>\n</r>\n");
  const XmlElement expected{"r", "", {{"a", " 汉 <"}, {"b", " "}, {"c"}, {"a", "x<z>"}}, {{"k", "a&b"}}};
  EXPECT_EQ(root, expected);
  EXPECT_EQ(root.FindChild("a"), &root.children[0]);
  EXPECT_EQ(root.FindChild("z"), nullptr);
}

TEST(Xml, TakesAStrayByteButNoOtherEncoding) {
  const std::string texts = "<a>\xC3\xFB</a>";
  for (const char* head : {"", "<?xml version='1.0'?>", "<?xml version='1.0' encoding='UTF8'?>"})
    EXPECT_EQ(XmlElement::Parse(head + texts).text, "\xC3\xFB") << head;
  const std::string foreign = "<?xml version='1.0' encoding='gbk'?>";
  EXPECT_EQ(XmlElement::Parse(foreign + "<!-- \xC3\xFB --><a>b</a>").text, "b");
  EXPECT_THAT([&] { XmlElement::Parse(foreign + texts); }, test::Raises("its encoding is gbk"));
}

TEST(Xml, ReadsBackWhatItWrites) {
  const std::string odd = " <&>\"'\r\n\t]]> ";
  const XmlElement root{"r", "", {{"a", odd, {{"b"}}, {{"k", odd}}}, {"c", "", {{"d", " "}}}}};
  EXPECT_EQ(XmlElement::Parse(root.ToString()), root);
}

TEST(Xml, RefusesWhatIsNotOneWholeTree) {
  std::string deep;
  for (int i = 0; i < 100'000; ++i) deep += "<a>";
  for (int i = 0; i < 100'000; ++i) deep += "</a>";
  for (const std::string& bad : std::initializer_list<std::string>{
           "", " ", "text", "<a>", "<a><b></a>", "<a/><a/>", "<a/>rest", "lead<a/>", {"<a/>\0<", 6}, deep}) {
    EXPECT_THAT([&] { XmlElement::Parse(bad); }, test::Raises("XML")) << bad.substr(0, 20);
  }
}
}  // namespace
}  // namespace platform
