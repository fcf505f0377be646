/*
 * Prepares URLs and form texts for a request and tells local URLs from those for the web. One
 * percent-encoder serves both uses, with a different set of marks that it leaves alone. A web URL
 * is trimmed, encoded, checked for its scheme and then parsed by curl, purely as a test: the
 * encoded text is returned, not curl's form of it.
 */
#include "platform/net/url.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <memory>

#include "platform/files/folders.h"
#include "platform/net/http_error.h"

namespace platform {
namespace {
// Letters and digits stay, and so do `keptMarks`.
std::string PercentEncode(std::string_view text, std::string_view keptMarks) {
  std::string encoded;
  for (const char byte : text) {
    const bool isPlain =
        (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') || (byte >= 'a' && byte <= 'z');
    if (isPlain || keptMarks.find(byte) != keptMarks.npos) {
      encoded += byte;
    } else {
      // Works on bytes, so that "é" in UTF-8 becomes "%C3%A9". The cast keeps bytes above 127 from
      // being formatted as negative numbers.
      fmt::format_to(std::back_inserter(encoded), "%{:02X}", static_cast<unsigned char>(byte));
    }
  }
  return encoded;
}

bool HasHttpScheme(const std::string& url) {
  const auto beginsWith = [&](std::string_view start) {
    return curl_strnequal(url.c_str(), start.data(), start.size());
  };
  return beginsWith("http://") || beginsWith("https://");
}
}  // namespace

std::string ToHttpUrl(std::string_view url) {
  // `%` is kept, so that what is already encoded isn't encoded twice: "a b" and "a%20b" both give
  // "a%20b".
  const std::string encoded = PercentEncode(Trimmed(url), "-._~:/?#[]@!$&'()*+,;=%");
  if (!HasHttpScheme(encoded)) throw HttpError(HttpError::Kind::BadUrl, "The URL is neither http nor https");

  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
  if (curl_url_set(parsed.get(), CURLUPART_URL, encoded.c_str(), 0) != CURLUE_OK)
    throw HttpError(HttpError::Kind::BadUrl, "The URL is malformed");
  return encoded;
}

std::optional<std::string> ToLocalPath(std::string_view url) {
  for (const std::string_view scheme : {std::string_view("file://"), Folders::PackageScheme}) {
    if (url.starts_with(scheme)) return std::string(url.substr(0, url.find('?')).substr(scheme.size()));
  }
  return std::nullopt;
}

// A space becomes "%20", and "&", "=" and "+" are encoded, so that they can't be taken for the
// form's own marks.
std::string EncodeFormText(std::string_view text) { return PercentEncode(text, "-._~"); }

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view WhiteSpace = " \t\r\n";
  const size_t first = text.find_first_not_of(WhiteSpace);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(WhiteSpace) + 1 - first);
}
}  // namespace platform
