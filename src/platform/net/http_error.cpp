/*
 * Puts failed requests into words. A fixed table pairs status codes with their reason phrases,
 * `ReasonPhrase` searches it row by row, and `OfStatus` builds the text of an error from what it
 * finds. `WasCancelled` goes the other way: it takes an exception of any type and tells whether it
 * stands for a cancelled request.
 */
#include "platform/net/http_error.h"

#include <algorithm>
#include <utility>

namespace platform {
namespace {
using Phrase = std::pair<int, std::string_view>;

// clang-format off
constexpr Phrase Phrases[] = {
    {100, "Continue"}, {101, "Switching Protocols"},
    {200, "OK"}, {201, "Created"}, {202, "Accepted"}, {203, "Non-Authoritative Information"},
    {204, "No Content"}, {205, "Reset Content"}, {206, "Partial Content"},
    {300, "Multiple Choices"}, {301, "Moved Permanently"}, {302, "Found"}, {303, "See Other"},
    {304, "Not Modified"}, {305, "Use Proxy"}, {307, "Temporary Redirect"}, {308, "Permanent Redirect"},
    {400, "Bad Request"}, {401, "Unauthorized"}, {402, "Payment Required"}, {403, "Forbidden"},
    {404, "Not Found"}, {405, "Method Not Allowed"}, {406, "Not Acceptable"},
    {407, "Proxy Authentication Required"}, {408, "Request Timeout"}, {409, "Conflict"}, {410, "Gone"},
    {411, "Length Required"}, {412, "Precondition Failed"}, {413, "Content Too Large"}, {414, "URI Too Long"},
    {415, "Unsupported Media Type"}, {416, "Range Not Satisfiable"}, {417, "Expectation Failed"},
    {426, "Upgrade Required"}, {429, "Too Many Requests"},
    {500, "Internal Server Error"}, {501, "Not Implemented"}, {502, "Bad Gateway"},
    {503, "Service Unavailable"}, {504, "Gateway Timeout"}, {505, "HTTP Version Not Supported"},
};
// clang-format on
}  // namespace

HttpError HttpError::OfStatus(int status) {
  const std::string_view phrase = ReasonPhrase(status);
  // The space depends on the phrase, so that nothing trails: 404 ends in "(404) Not Found", while
  // 299, which has no row, ends in "(299)".
  return {Kind::Status,
          fmt::format("The request failed: ({}){}{}", status, phrase.empty() ? "" : " ", phrase), status};
}

bool WasCancelled(const std::exception& error) {
  // The cast gives null for an error of another type, which thus counts as not cancelled.
  const auto* failure = dynamic_cast<const HttpError*>(&error);
  return failure && failure->kind == HttpError::Kind::Cancelled;
}

std::string_view ReasonPhrase(int status) {
  const auto row = std::ranges::find(Phrases, status, &Phrase::first);
  // The rows view string literals, so the result stays valid after the call.
  return row == std::end(Phrases) ? "" : row->second;
}
}  // namespace platform
