#include "foundation/text/text_table.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/xml_parser.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/http/web_page.h"
#include "foundation/log/driver_logger.h"
#include "foundation/text/number_text.h"
#include "foundation/text/resource_text.h"
#include "foundation/text/text_utils.h"
#include "platform/files/files.h"

namespace foundation {
namespace {
using namespace platform;

// A tag cannot begin with a digit, so an id has one character before it: <t7>.
template <class Key> OrderedMap<Key, std::string> EntriesOf(const XmlElement& root) {
  OrderedMap<Key, std::string> entries;
  for (const XmlElement& entry : root.children) {
    if constexpr (std::same_as<Key, std::string>) {
      entries.Set(entry.tag, entry.text);
    } else {
      entries.Set(ParseNumber<Key>(entry.tag.substr(FirstCharacter(entry.tag).size())), entry.text);
    }
  }
  return entries;
}

// Raises unless the file is a whole table.
template <class Key> OrderedMap<Key, std::string> ReadChecked(std::string_view path) {
  const XmlElement root = XmlElement::Parse(FileUtils::LoadFile(path).value_or(""));
  if (IsWebPage(root)) throw Error("it is a web page");
  auto entries = EntriesOf<Key>(root);
  if (entries.IsEmpty()) throw Error("it has no entry");
  return entries;
}

std::string DigestOf(std::string_view path) {
  return MD5Utils::CreateMD5(FileUtils::LoadByteFile(path).value_or(""));
}
}  // namespace

template <class Key> void TextTable<Key>::LoadLocal() {
  if (!TakeStored()) SetData(LoadStringFromResource<DriverLogger>(options.builtIn));
}

template <class Key> void TextTable<Key>::SetData(std::string_view xml) {
  const std::optional<XmlElement> root = XMLParser::LoadXML(xml);
  Take(root ? EntriesOf<Key>(*root) : Entries());
}

template <class Key>
void TextTable<Key>::CheckUpdate(std::string_view url, std::string_view md5, Action<> callback) {
  initCallback = callback;
  announcedMd5 = LowerCased(md5);
  if (!IsStoredOutdated()) return callback();

  if (!downloadOwner) downloadOwner = std::make_unique<Object>();
  const auto done = Action<std::string_view>::Of(*downloadOwner, [this](auto) { EndDownload(true); });
  const auto failed = HttpWrappr::ErrorAction::Of(*downloadOwner, [this](auto, auto) { EndDownload(false); });
  HttpWrappr::Instance()->LoadWwwFile(url, DownloadPath(), false, nullptr, done, failed);
}

template <class Key> void TextTable<Key>::Take(Entries entries) {
  loaded.push_front(std::move(entries));
  present.store(&loaded.front(), std::memory_order_release);
}

template <class Key> bool TextTable<Key>::TakeStored() try {
  if (!Files::Exists(options.path)) return false;
  Take(ReadChecked<Key>(options.path));
  return true;
} catch (const Error& error) {
  DriverLogger::Error("the stored table {0} is passed over: {1}", options.path, error.what());
  return false;
}

// Where the disk fails, a download would have no place either.
template <class Key> bool TextTable<Key>::IsStoredOutdated() const try {
  if (!Files::Exists(options.path))
    FileUtils::WriterFile(options.path, LoadStringFromResource<DriverLogger>(options.builtIn));
  const std::string localMd5 = DigestOf(options.path);
  if (localMd5 == announcedMd5) return false;
  DriverLogger::Info("{0} md5 not match, need update: {1} vs {2}", options.name, localMd5, announcedMd5);
  return true;
} catch (const Error& error) {
  DriverLogger::Error("{0} is not checked for an update: {1}", options.name, error.what());
  return false;
}

template <class Key> void TextTable<Key>::EndDownload(bool isDone) {
  if (isDone) TakeDownload();
  try {
    Action<>{initCallback}();  // a copy, since it may begin the next check
  } catch (const std::exception& error) {
    if (!options.logsFailedCallbacks) throw;
    DriverLogger::Except(error, isDone ? "LoadWwwTextCallback error" : "LoadWwwTextErrorCallback error");
  }
}

// A refused download stays where it is, for whoever looks for the cause, until the next one replaces it.
template <class Key> void TextTable<Key>::TakeDownload() try {
  Entries entries = ReadChecked<Key>(DownloadPath());
  if (const std::string md5 = DigestOf(DownloadPath()); md5 != announcedMd5)
    throw Error("its digest is {}, and {} was announced", md5, announcedMd5);
  Files::Rename(DownloadPath(), options.path);
  Take(std::move(entries));
} catch (const Error& error) {
  DriverLogger::Error("the download of {0} is not taken: {1}", options.name, error.what());
}

template class TextTable<int32_t>;
template class TextTable<std::string>;
}  // namespace foundation
