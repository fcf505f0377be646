// vorn: the headless client.

#include <fmt/core.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <vector>

#include "engine/start/client.h"
#include "platform/core/engine_log.h"
#include "platform/core/pool.h"

namespace {
using platform::EngineLog, platform::LogKind;

void PrintLine(std::string_view text, const platform::StackTrace&, LogKind kind) {
  std::FILE* stream = kind == LogKind::Info ? stdout : stderr;
  fmt::print(stream, "{}\n", text);
  std::fflush(stream);
}

void Run(const std::vector<std::string_view>& arguments) {
  if (std::ranges::count(arguments, "--help") || std::ranges::count(arguments, "-h")) {
    return fmt::print("Usage: vorn [options]\n\n{}", engine::ClientOptions::Help());
  }
  engine::ClientOptions options;
  options.Parse(arguments);

  engine::Client::EndOnSignals();
  engine::Client client(options);
  client.Start([] {
    EngineLog::AddListener(EngineLog::Listener::Of<&PrintLine>());
    platform::Pool::Run(&platform::StackTrace::ReadSymbols);
  });
  while (!client.IsOver()) client.Step();
}
}  // namespace

int main(int count, char** arguments) try {
  Run({arguments + 1, arguments + count});
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  fmt::print(stderr, "vorn: {}\n", error.what());
  return EXIT_FAILURE;
}
