#include "platform/core/stack_trace.h"

#include <backtrace.h>
#include <cxxabi.h>
#include <execinfo.h>
#include <fmt/core.h>

#include <cstdlib>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace platform {
namespace {
std::string Demangle(const char* symbol) {
  const std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : symbol;
}

std::string_view FileOf(std::string_view path) { return path.substr(path.rfind('/') + 1); }

void IgnoreMissingSymbols(void*, const char*, int) {}

// Called once for the function at an address, and once more for each that is inlined there.
int AppendCall(void* text, uintptr_t, const char* path, int line, const char* function) {
  if (!path || !function) return 0;
  if (FileOf(path) == "error.h") return 0;  // an error's stack begins where it is thrown
  const bool isMangled = std::string_view(function).starts_with("_Z");
  *static_cast<std::string*>(text) +=
      fmt::format("  at {} ({}:{})\n", isMangled ? Demangle(function) : function, FileOf(path), line);
  return 0;
}

// Takes the last name off "void space::Box<a::B>::Open", leaving "void space::Box<a::B>".
std::string_view TakeLastName(std::string_view& text) {
  for (int depth = 0; !text.empty() && (depth > 0 || text.back() == '>'); text.remove_suffix(1)) {
    depth += (text.back() == '>') - (text.back() == '<');
  }
  const size_t start = text.find_last_of(": *&") + 1;
  const std::string_view name = text.substr(start);
  text = start >= 2 && text[start - 1] == ':' ? text.substr(0, start - 2) : std::string_view();
  return name;
}

// The first bracket that belongs to no template argument.
size_t FindParameters(std::string_view signature) {
  int depth = 0;
  for (size_t i = 0; i < signature.size(); ++i) {
    if (signature[i] == '(' && depth <= 0) return i;
    depth += (signature[i] == '<') - (signature[i] == '>');
  }
  return signature.find('(');
}
}  // namespace

StackTrace StackTrace::Capture() {
  StackTrace stack;
  stack.depth = backtrace(stack.addresses.data(), static_cast<int>(stack.addresses.size()));
  return stack;
}

std::string StackTrace::Text() const {
  static std::mutex mutex;
  const std::lock_guard lock(mutex);
  static backtrace_state* const symbols = backtrace_create_state(nullptr, 0, IgnoreMissingSymbols, nullptr);

  // The names that were found, since the same places fail again and again, and finding a name is slow. Never
  // freed, for threads that outlast `main`.
  static auto& names = *new std::unordered_map<uintptr_t, std::string>();

  std::string text = scriptCalls.empty() ? "" : scriptCalls + '\n';
  for (int i = 1; i < depth; ++i) {                                        // the first is `Capture`
    const uintptr_t call = reinterpret_cast<uintptr_t>(addresses[i]) - 1;  // just before where it returns to
    const auto [name, isNew] = names.try_emplace(call);
    if (isNew) backtrace_pcinfo(symbols, call, AppendCall, IgnoreMissingSymbols, &name->second);
    text += name->second;
  }
  return text;
}

std::string StackTrace::TextFrom(const std::source_location& place) const {
  const std::string text = Text();
  const size_t call = text.find(fmt::format(" ({}:", FileOf(place.file_name())));
  return call == text.npos ? text : text.substr(text.rfind('\n', call) + 1);
}

Caller CallerName(const std::source_location& place) {
  std::string_view signature = place.function_name();
  signature = signature.substr(0, FindParameters(signature));
  const std::string_view method = TakeLastName(signature);
  const std::string_view scope = TakeLastName(signature);
  return {scope == "{anonymous}" ? std::string_view() : scope, method};
}

std::string ClassName(const std::type_info& type) {
  constexpr std::string_view Unnamed = "(anonymous namespace)::";
  std::string name = Demangle(type.name());
  if (const size_t place = name.find(Unnamed); place != name.npos) name.erase(0, place + Unnamed.size());
  return name;
}
}  // namespace platform
