// refusals SOURCES: checks what the builder of the content says of mistakes. Each line of the input is one,
// "file;text;words": with that text at the end of that file the builder must stop, and its only line must
// begin with the file's path and the words. In the text, "|" is a tab, and "\n" and "\r" are line ends.

#include <fmt/core.h>

#include <cstdlib>
#include <iostream>

#include "foundation/text/text_utils.h"
#include "platform/core/singleton.h"
#include "tools/content_builder/steps.h"

namespace {
std::string WhatTheBuilderSays(const builder::FileSet& sources) {
  try {
    builder::Build(sources);
    return "nothing";
  } catch (const std::exception& error) {
    return error.what();
  }
}
}  // namespace

int main(int, char** arguments) {
  const builder::FileSet sources = builder::ReadSources(std::string(arguments[1]) + '/');
  int result = EXIT_SUCCESS;
  for (std::string row; std::getline(std::cin, row);) {
    const size_t text = row.find(';') + 1, words = row.find(';', text) + 1;
    const std::string file = row.substr(0, text - 1);
    std::string added = row.substr(text, words - 1 - text) + '\n';
    for (const auto& [mark, meant] : {std::pair{"|", "\t"}, {"\\n", "\n"}, {"\\r", "\r"}})
      added = foundation::ReplaceAll(added, mark, meant);

    builder::FileSet changed = sources;
    changed[file] += added;
    const std::string said = WhatTheBuilderSays(changed);
    platform::DestroySingletons();  // as in a new process
    const std::string expected = fmt::format("content/{}: {}", file, row.substr(words));
    if (said.starts_with(expected) && said.find('\n') == said.npos) continue;
    fmt::print("Not \"{}\", but: {}\n", expected, said);
    result = EXIT_FAILURE;
  }
  return result;
}
