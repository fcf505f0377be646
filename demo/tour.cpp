#include "demo/tour.h"

#include <algorithm>
#include <cstdio>

#include "engine/start/bare_driver.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/text_utils.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/files/folders.h"

namespace demo {
using namespace platform;

void Tour::Start(std::string_view scene, const std::function<void()>& prepare) {
  client.options.firstScene = scene;
  gameTime = 0;
  lines.clear();
  client.Start([&] {
    EngineLog::AddListener(EngineLog::Listener::Unowned(
        [this](std::string_view text, const StackTrace&, LogKind kind) { Hear(text, kind); }));
    Folders::Instance().working = Folders::Instance().data;
    if (prepare) prepare();
  });
}

void Tour::StartBare() { Start("", engine::BareDriver::Create); }

void Tour::Step(int frames) {
  for (int frame = 0; frame < frames; ++frame) {
    Expect("a client that has not quit", !Application::Asked().quit);
    if (client.options.frames == Clock::FrameCount()) throw CutShort();
    if (client.IsOver()) throw Error("it was interrupted");
    client.Step();
    gameTime = Clock::GameTime();
    LoggerHelper::WriteWaiting();
  }
}

void Tour::StepUntil(std::string_view what, const std::function<bool()>& isSo) {
  constexpr double Patience = 60;
  const double end = Clock::RealTime() + Patience;
  while (!isSo()) {
    Expect(what, Clock::RealTime() < end);
    Step();
  }
}

void Tour::ShutDown() {
  client.ShutDown();
  ExpectNoProblem();
}

void Tour::Expect(std::string_view what, bool isSo) {
  if (!isSo) throw Error("it did not see {}", what);
}

void Tour::ExpectLine(std::string_view words) {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  const auto line = FindLine(words);
  Expect(fmt::format("the line \"{}\"", words), line != lines.end());
  lines.erase(line);
}

bool Tour::HasLine(std::string_view words) {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  return FindLine(words) != lines.end();
}

void Tour::ExpectNoProblem() {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  const auto problem = std::ranges::find(lines, true, &Line::isProblem);
  if (problem != lines.end()) throw Error("it did not expect: {}", problem->text);
}

void Tour::Allow(std::string_view words) {
  const std::lock_guard lock(mutex);
  allowedWords.emplace_back(words);
}

std::vector<std::string> Tour::ReadAllBehind(std::string_view words) {
  const std::lock_guard lock(mutex);
  std::vector<std::string> texts;
  for (const Line& line : lines) {
    const size_t start = line.text.find(words);
    if (start != line.text.npos) texts.push_back(line.text.substr(start + words.size()));
  }
  return texts;
}

void Tour::Narrate(std::string_view text) {
  LoggerHelper::WriteWaiting();
  Print("", text);
}

void Tour::Hear(std::string_view text, LogKind kind) {
  const std::string_view withoutStack = text.substr(0, text.find("  at "));
  const std::string_view message = foundation::TrimEnd(withoutStack);
  const bool isProblem = kind != LogKind::Info && kind != LogKind::Warning;
  const auto isInMessage = [&](const std::string& words) { return message.find(words) != message.npos; };
  if (kind != LogKind::Info || shownWords.empty() || std::ranges::any_of(shownWords, isInMessage))
    Print(isProblem ? "  ! " : "  > ", message);
  const std::lock_guard lock(mutex);
  lines.push_back({std::string(message), isProblem && !std::ranges::any_of(allowedWords, isInMessage)});
}

void Tour::Print(std::string_view speaker, std::string_view text) {
  if (IsMainThread() && client.IsStarted()) gameTime = std::max(gameTime.load(), Clock::GameTime());
  fmt::print("{:7.2f}  {}{}\n", gameTime.load(), speaker, text);
  std::fflush(stdout);
}

std::vector<Tour::Line>::iterator Tour::FindLine(std::string_view words) {
  return std::ranges::find_if(lines,
                              [&](const Line& line) { return line.text.find(words) != line.text.npos; });
}
}  // namespace demo
