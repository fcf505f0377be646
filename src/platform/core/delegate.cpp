#include "platform/core/delegate.h"

namespace platform {
std::string detail::Callee::Name() const {
  if (origin.line() == 0) return "script function";

  // The compiler spells the argument of `OriginOf` out: "... [with auto Named = &space::Bar::OnHp]".
  constexpr std::string_view Argument = "auto Named = ";
  std::string_view text = origin.function_name();
  if (const size_t start = text.find(Argument); start != text.npos) {
    text = text.substr(start + Argument.size());
    text.remove_suffix(1);
    if (text.starts_with('&')) text.remove_prefix(1);
    return std::string(text);
  }
  const auto [className, method] = CallerName(origin);
  return fmt::format("lambda in {}{}{}", className, className.empty() ? "" : "::", method);
}
}  // namespace platform
