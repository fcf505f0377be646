#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace platform {
// The URL as it is sent: without white space around it, and with all that may not stand in it encoded. Raises
// an `HttpError` if it is malformed, or neither http nor https.
std::string ToHttpUrl(std::string_view url);

// The path that a file or package URL names. None for any other.
std::optional<std::string> ToLocalPath(std::string_view url);

// A name or a value of a posted form.
std::string EncodeFormText(std::string_view text);

// The text without the white space at both ends.
std::string_view Trimmed(std::string_view text);
}  // namespace platform
