/*
 * Parses a strict subset of XML in one pass, all of it inside the constructor. The reader eats
 * `rest` from the front, alternating between a run of text and one piece of markup until the root
 * is closed. Elements are stored flat in the order of their start tags, and each one's count of
 * descendants gives the tree. Names, plain texts and attribute lists are views into storage of the
 * document, so that must stay where it is. The first error raises, with its line.
 */
#include "config/xml/security_parser.h"

#include <algorithm>

#include "config/xml/xml_characters.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/data/byte_order_mark.h"
#include "platform/data/ordered_map.h"

using namespace config;
using foundation::OneLine, platform::Error;

class SecurityParser::Reader {
 public:
  explicit Reader(SecurityParser& document) : document(document), rest(document.source) {}

  void ReadDocument() {
    // Done first for the whole text, so the steps below meet allowed characters only. Moving
    // `rest` to the bad byte gives `Fail` the right line.
    if (const size_t place = FindForbiddenCharacter(rest); place != rest.npos) {
      rest.remove_prefix(place);
      Fail("the byte 0x{:02X} begins no character that XML allows in UTF-8", static_cast<uint8_t>(rest[0]));
    }
    // Most elements have two tags.
    document.elements.reserve(std::ranges::count(rest, '<') / 2 + 1);

    SkipAroundRoot();
    if (rest.empty()) Fail("there is no root element");
    if (!Take("<")) Fail("there is text before the root element");
    ReadStartTag();
    // A root such as <a/> is never opened, so the loop does not run for it.
    while (!open.empty()) {
      ReadRun();
      ReadMarkup();
    }
    SkipAroundRoot();
    if (!rest.empty()) Fail("there is more after the root element");
  }

 private:
  void SkipAroundRoot() {
    while (true) {
      SkipBlanks();
      if (rest.starts_with("<!DOCTYPE")) Fail("a document type is not allowed");
      if (Take("<!--")) {
        SkipComment();
      } else if (Take("<?")) {
        SkipInstruction();
      } else {
        return;
      }
    }
  }

  void ReadMarkup() {
    // The longer marks must be tried before "<", which they begin with. Comments and CDATA do not
    // come here, since `ReadRun` has consumed them, and the last branch is reached only when the
    // text is used up.
    if (Take("</")) {
      ReadEndTag();
    } else if (Take("<?")) {
      SkipInstruction();
    } else if (Take("<")) {
      ReadStartTag();
    } else {
      Fail("the text ends inside <{}>", document.elements[open.back()].tag);
    }
  }

  void ReadStartTag() {
    if (open.size() == MaxDepth) Fail("elements are nested more than {} deep", MaxDepth);
    // Set for <a/> too, though that is not pushed: the run after it belongs to it and not to its
    // parent.
    current = document.elements.size();
    XmlNode& element = document.elements.emplace_back(TakeName());
    if (!rest.starts_with('>')) element.attributes = ReadAttributes();
    if (Take(">")) {
      open.push_back(current);
    } else if (!Take("/>")) {
      Fail("the tag <{}> is damaged", element.tag);
    }
  }

  void ReadEndTag() {
    current = open.back();
    open.pop_back();
    XmlNode& element = document.elements[current];
    // All elements added since the start tag lie inside this one. For <a><b/><c/></a> there are 3
    // when </a> comes, and a is at place 0, so it gets 3 - 0 - 1 = 2.
    element.descendantCount = static_cast<uint32_t>(document.elements.size() - current - 1);
    const bool hasTag = Take(element.tag);
    SkipBlanks();
    if (!hasTag || !Take(">")) Fail("</{}> is expected", element.tag);
  }

  std::span<const XmlAttribute> ReadAttributes() {
    platform::OrderedMap<std::string_view, std::string_view> values;
    // Each name needs a blank before it. In a="1"b="2" the loop stops at b, and the caller then
    // finds no end of the tag. The last round also eats the blanks before that end.
    while (SkipBlanks() && NameSize(rest) > 0) {
      const std::string_view name = TakeName();
      if (!values.Add(name, ReadAttributeValue(name))) Fail("the attribute {} is there twice", name);
    }
    if (values.IsEmpty()) return {};
    // The list is filled before a span of it is returned and must not grow afterwards, or the span
    // would point to freed memory.
    std::vector<XmlAttribute>& attributes = document.attributeLists.emplace_back();
    for (const auto& [name, value] : values) attributes.push_back({name, value});
    return attributes;
  }

  std::string_view ReadAttributeValue(std::string_view name) {
    SkipBlanks();
    const bool hasSign = Take("=");
    SkipBlanks();
    const std::string_view quote = rest.starts_with('\'') ? "'" : "\"";
    if (!hasSign || !Take(quote)) Fail("the attribute {} has no value in quotes", name);
    std::string value = Decode(TakeThrough(quote, "the value of an attribute"));
    // Tested after decoding, so a reference that stands for one of these characters is refused
    // like the character itself.
    if (value.find_first_of("\"<>") != value.npos)
      Fail("the attribute {} holds a quote mark or an angle bracket", name);
    return Keep(std::move(value));
  }

  // Nearly every run can stay where it lies in the source.
  void ReadRun() {
    const auto end = std::ranges::find_if(rest, [](char c) { return c == '<' || c == '>' || c == '&'; });
    const std::string_view after(end, rest.end());
    // Plain means that the run ends at a tag or an instruction and holds no reference. A comment,
    // CDATA, a bare ">" or the end of the text takes the slower way.
    const bool isPlain = after.starts_with('<') && !after.starts_with("<!");
    const std::string_view run = isPlain ? TakeFirst(end - rest.begin()) : ReadMixedRun();
    if (!std::ranges::all_of(run, IsXmlBlank) && !foundation::Trim(run).empty()) {
      // The run goes to the element that was opened or closed last and replaces the text it had.
      // In <a><b>1</b>2</a> the 2 goes to b, and since a is the one still open, it is marked as
      // outside.
      document.elements[current].text = run;
      document.elements[current].isTextOutside = current != open.back();
    }
  }

  std::string_view ReadMixedRun() {
    std::string run;
    while (true) {
      run += Decode(TakeFirst(std::min(rest.find('<'), rest.size())));
      if (Take("<!--")) {
        SkipComment();
      } else if (Take("<![CDATA[")) {
        run += TakeThrough("]]>", "a CDATA section");
      } else {
        break;
      }
    }
    // The check sees decoded references and CDATA content too, so an angle bracket is refused
    // however it was written. `ReplaceEntities` then goes over the whole run, including the CDATA
    // content that `Decode` did not see.
    if (run.find_first_of("<>") != run.npos) throw Error("Invalid XML string: {}", run);
    return Keep(ReplaceEntities(run));
  }

  // The text must be a piece of the source, because on failure `rest` is set to it and `Fail`
  // counts the lines up to there.
  std::string Decode(std::string_view text) {
    std::string decoded;
    for (size_t start; (start = text.find('&')) != text.npos;) {
      decoded += text.substr(0, start);
      text.remove_prefix(start);
      const size_t end = text.find(';');
      const std::string_view reference = end == text.npos ? text : text.substr(0, end + 1);
      const std::optional<std::string> character = ResolveReference(reference);
      if (!character) {
        rest = text;
        Fail("\"{}\" is no known entity and no allowed character", reference);
      }
      decoded += *character;
      text.remove_prefix(reference.size());
    }
    return decoded += text;
  }

  void SkipComment() {
    // The first "--" has to be the one that ends the comment, so <!-- a -- b --> fails.
    TakeThrough("--", "a comment");
    if (!Take(">")) Fail("a comment holds \"--\"");
  }

  void SkipInstruction() {
    // The caller has already taken "<?", so an instruction at the very start leaves the position
    // at 2. A blank before it is enough to make this false.
    const bool isFirst = Position() == std::string_view("<?").size();
    const std::string_view target = TakeName();
    const auto lowerCase = [](char letter) { return letter | 0x20; };
    // Setting the bit 0x20 makes a capital letter small, so XML or Xml is caught here too and then
    // refused by the exact comparison.
    if (std::ranges::equal(target, std::string_view("xml"), {}, lowerCase)) {
      if (!isFirst || target != "xml") Fail("<?{} is allowed only as <?xml at the very start", target);
      const std::span<const XmlAttribute> settings = ReadAttributes();
      if (settings.empty() || settings.front().name != "version" || !Take("?>"))
        Fail("the XML declaration is damaged");
    } else if (!Take("?>")) {
      if (!SkipBlanks()) Fail("the processing instruction {} is damaged", target);
      TakeThrough("?>", "a processing instruction");
    }
  }

  // False if there were none.
  bool SkipBlanks() { return !TakeFirst(std::ranges::find_if_not(rest, IsXmlBlank) - rest.begin()).empty(); }

  bool Take(std::string_view mark) {
    if (!rest.starts_with(mark)) return false;
    rest.remove_prefix(mark.size());
    return true;
  }

  // The size must not exceed what is left; callers measure it on `rest` first.
  std::string_view TakeFirst(size_t size) {
    const std::string_view taken(rest.data(), size);
    rest.remove_prefix(size);
    return taken;
  }

  std::string_view TakeName() {
    const size_t size = NameSize(rest);
    if (size == 0) Fail("a name is expected");
    return TakeFirst(size);
  }

  // Gives what stands before the mark.
  std::string_view TakeThrough(std::string_view mark, std::string_view what) {
    // The mark is consumed as well, but not returned.
    const size_t size = rest.find(mark);
    if (size == rest.npos) Fail("{} does not end", what);
    return TakeFirst(size + mark.size()).substr(0, size);
  }

  // Views of these strings are held while more are added, so the container must not move its
  // strings as it grows.
  std::string_view Keep(std::string text) { return document.decodedTexts.emplace_back(std::move(text)); }

  // Holds only while `rest` points into the source, so it must never be set to a decoded text.
  size_t Position() const { return rest.data() - document.source.data(); }

  template <class... Args> [[noreturn]] void Fail(fmt::format_string<Args...> format, Args&&... args) const {
    // Counting line feeds is enough because the constructor has made the line ends uniform.
    const auto lineEnds = std::count(document.source.begin(), document.source.begin() + Position(), '\n');
    throw Error("line {}: {}", lineEnds + 1, OneLine(fmt::format(format, std::forward<Args>(args)...)));
  }

  SecurityParser& document;
  std::string_view rest;
  std::vector<size_t> open;  // places of the elements whose end tag is still to come
  size_t current = 0;        // place of the one that gets the next run
};

SecurityParser::SecurityParser(std::string_view xml)
    : source(WithPlainLineEnds(platform::AfterByteOrderMark(xml))) {
  Reader(*this).ReadDocument();
}
