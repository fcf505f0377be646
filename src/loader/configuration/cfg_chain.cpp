#include "loader/configuration/cfg_chain.h"

#include <memory>
#include <set>
#include <utility>

#include "foundation/http/http_wrappr.h"
#include "foundation/http/web_page.h"
#include "foundation/log/driver_logger.h"
#include "foundation/text/text_utils.h"
#include "platform/data/xml.h"
#include "platform/scene/built_in.h"

namespace loader {
namespace {
using namespace platform;
using foundation::CfgTable, foundation::OnceAMinute;
using Redirect = CfgChain::Redirect;

// What is no XML is logged, and has no children.
XmlElement Parse(std::string_view text, std::string_view source) try {
  return XmlElement::Parse(text);
} catch (const Error& error) {
  DriverLogger::Error(OnceAMinute("{0} gives no cfg entries: {1}"), source, error.what());
  return {};
}

// People lay a file out as they like, so the white space around a value isn't part of it.
CfgTable EntriesOf(const XmlElement& root) {
  CfgTable entries;
  for (const XmlElement& entry : root.children)
    entries.Set(entry.tag, std::string(foundation::Trim(entry.text)));
  return entries;
}

// A walker lives as long as one of its downloads is under way.
class Walker : public std::enable_shared_from_this<Walker> {
 public:
  Walker(std::vector<Redirect> redirects, CfgChain::Answer answer)
      : redirects(std::move(redirects)), answer(std::move(answer)) {}

  void Fetch(const std::string& url) {
    if (++fileCount > CfgChain::MaxFiles) {
      DriverLogger::Error(OnceAMinute("the cfg chain is longer than {0} files: {1}"), CfgChain::MaxFiles,
                          url);
      return End(false);
    }
    const std::shared_ptr<Walker> self = shared_from_this();
    HttpWrappr::Instance()->LoadWwwText(
        url, false, Action<std::string_view>::Unowned([=](std::string_view text) { self->Take(url, text); }),
        Action<std::string_view>::Unowned([=](std::string_view error) { self->Fail(url, error); }));
  }

 private:
  void Take(const std::string& url, std::string_view text) {
    const XmlElement root = Parse(text, url);
    if (foundation::IsWebPage(root)) return Fail(url, "a web page came in its place");
    const CfgTable file = EntriesOf(root);
    for (const auto& [key, value] : file) table.Add(key, value);

    for (const Redirect& redirect : redirects) {
      const std::string* nextUrl = file.Find(redirect.key);
      if (!nextUrl) continue;
      if (followed.emplace(url, redirect.key).second) return Follow(redirect, *nextUrl);
      DriverLogger::Error(OnceAMinute("the cfg chain comes back to {0}: its \"{1}\" is passed over"), url,
                          redirect.key);
    }
    End(!table.IsEmpty());
  }

  void Follow(const Redirect& redirect, const std::string& url) {
    if (redirect.gathered == Redirect::Gathered::IsDropped) table.Clear();
    if (!redirect.logText.empty()) DriverLogger::Info(OnceAMinute("{0}{1}"), redirect.logText, url);
    Fetch(url);
  }

  // An answer that raises comes back here, too.
  void Fail(std::string_view url, std::string_view error) {
    if (answer != nullptr)
      DriverLogger::Error(OnceAMinute("the cfg file {0} is not fetched: {1}"), url, error);
    End(false);
  }

  void End(bool isWhole) { std::exchange(answer, nullptr)(isWhole, std::move(table)); }

  const std::vector<Redirect> redirects;
  CfgChain::Answer answer;
  CfgTable table;
  std::set<std::pair<std::string, std::string>> followed;  // a file's URL, and a key of it
  int fileCount = 0;
};
}  // namespace

void CfgChain::Walk(std::string_view url, std::vector<Redirect> redirects, Answer answer) {
  std::make_shared<Walker>(std::move(redirects), std::move(answer))->Fetch(std::string(url));
}

CfgTable CfgChain::LoadCfgInfoList(std::string_view text, std::string_view source) {
  return EntriesOf(Parse(text, source));
}

std::optional<std::string> CfgChain::FindVersionKey(std::string_view recordName) {
  const std::string text = BuiltIn::Text(recordName).value_or("");
  if (text.empty()) return std::nullopt;
  const CfgTable record = LoadCfgInfoList(text, recordName);
  const std::string* version = record.Find(SystemConfig::PROGRAM_VERSION_KEY);
  return version ? std::optional("V" + *version) : std::nullopt;
}
}  // namespace loader
