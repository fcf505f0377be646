/*
 * Runs a client frame by frame, listens to its log and prints a story with game times. Start puts
 * Hear onto the engine's log; Hear prints the lines that are wanted and stores all of them, and
 * the expectations later search that store. Everything that waits does so through Step, which ends
 * the chapter with an exception if the client has quit, was interrupted or has reached its frame
 * limit. Lines may come from other threads, so the store and the word lists share one mutex.
 */
#include "demo/tour.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "engine/start/bare_driver.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/text_utils.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/core/pool.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/picture/copies.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/pool/asset_status.h"

namespace demo {
using namespace platform;
using namespace std::string_view_literals;

namespace {
// The size of the pictures in a terminal.
constexpr int SmallWidth = 96;
constexpr int SmallHeight = 54;

// A terminal that does not announce 24-bit colour, or output into a file or pipe, gets no picture
// in the text.
bool HasColors() {
  const char* colors = std::getenv("COLORTERM");
  return isatty(STDOUT_FILENO) && colors && (colors == "truecolor"sv || colors == "24bit"sv);
}

// The loggers begin their lines with "2030-01-01 00:00:01,250 [INFO]: ".
std::string_view WithoutStamp(std::string_view line) {
  const size_t end = line.find("]: ");
  return line.starts_with("20") && end != line.npos ? line.substr(end + 3) : line;
}
}  // namespace

void Tour::Start(std::string_view scene, const std::function<void()>& prepare) {
  client.options.firstScene = scene;
  gameTime = 0;
  lines.clear();
  client.Start([&] {
    // The listener comes first, so that whatever the steps below log is heard as well.
    EngineLog::AddListener(EngineLog::Listener::Unowned(
        [this](std::string_view text, const StackTrace&, LogKind kind) { Hear(text, kind); }));
    Pool::Run(&StackTrace::ReadSymbols);
    Folders::Instance().working = Folders::Instance().data;
    Pictures::Instance().areWanted = !picturePath.empty();
    if (prepare) prepare();
  });
}

void Tour::StartBare() { Start("", engine::BareDriver::Create); }

void Tour::Step(int frames) {
  for (int frame = 0; frame < frames; ++frame) {
    Expect("a client that has not quit", !Application::Asked().quit);
    // Tested before the frame is run, so a chapter that ends exactly at the limit is not cut
    // short; only one that asks for another frame is.
    if (client.options.frames == Clock::FrameCount()) throw CutShort();
    if (client.IsOver()) throw Error("it was interrupted");
    client.Step();
    // Kept as a copy so that Print has a time to show on other threads, and after the client has
    // ended.
    gameTime = Clock::GameTime();
    LoggerHelper::WriteWaiting();
  }
}

// Tests before it steps, so what is already so costs no frame. The patience is 60 seconds of real
// time, however far the game's clock has come, and running out of it throws with `what` in the
// message.
void Tour::StepUntil(std::string_view what, const std::function<bool()>& isSo) {
  constexpr double Patience = 60;
  const double end = Clock::RealTime() + Patience;
  while (!isSo()) {
    Expect(what, Clock::RealTime() < end);
    Step();
  }
}

// What has just come is seen at the end of the next frame.
void Tour::WaitForTextures() {
  Step();
  StepUntil("the textures", [] {
    return !AssetStatus::IsNeedLoadingAsset() && DelayedRendererAssembler::CountWaiting() == 0;
  });
}

// The log is checked after the client has ended, so that errors from its shutdown count too.
void Tour::ShutDown() {
  client.ShutDown();
  ExpectNoProblem();
}

void Tour::TakePicture(std::string_view name) {
  if (picturePath.empty()) return;
  SavePicture(name, Paint(Pass::OfScreen(), Display::Instance().width, Display::Instance().height));
}

void Tour::ShowTexture(std::string_view name, Texture& texture) {
  if (!picturePath.empty()) SavePicture(name, texture.GetPixels());
}

void Tour::SavePicture(std::string_view name, const Pixels& picture) {
  // With a count, the first picture "camp" becomes "01-camp.png"; without one it is "camp.png".
  const std::string number = pictureCount ? fmt::format("{:02}-", ++*pictureCount) : "";
  const std::string path = fmt::format("{}{}{}.png", picturePath, number, name);
  Files::Write(path, picture.ToPng());
  Tell("A picture: {}", path);
  if (HasColors()) fmt::print("{}", picture.ShrinkTo(SmallWidth, SmallHeight).ToText());
}

void Tour::TellCopies() {
  const Display& screen = Display::Instance();
  // The listing is made as if pictures were wanted, even in a tour without a folder for them, and
  // the old setting is put back below.
  const bool areWanted = std::exchange(Pictures::Instance().areWanted, true);
  const std::vector<CopyStep> steps = ListCopies(Pass::OfScreen(), screen.width, screen.height);
  if (steps.empty()) Tell("  The camera draws straight onto the screen.");
  for (size_t i = 0; i < steps.size(); ++i) Tell("  {}", steps[i].ToText(i > 0 ? &steps[i - 1] : nullptr));
  Pictures::Instance().areWanted = areWanted;
}

void Tour::Expect(std::string_view what, bool isSo) {
  if (!isSo) throw Error("it did not see {}", what);
}

std::string Tour::ExpectLine(std::string_view words) {
  // Written before the lock is taken, because Hear locks the same mutex.
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  const auto line = FindLine(words);
  Expect(fmt::format("the line \"{}\"", words), line != lines.end());
  std::string text = std::move(line->text);
  // A line is used up by being expected: a second call needs a second line. A problem that was
  // expected here no longer fails ExpectNoProblem.
  lines.erase(line);
  return text;
}

bool Tour::HasLine(std::string_view words) {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  return FindLine(words) != lines.end();
}

// The problem stays in the store, so later calls throw again until the line is taken by ExpectLine
// or the client starts anew.
void Tour::ExpectNoProblem() {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  const auto problem = std::ranges::find(lines, true, &Line::isProblem);
  if (problem != lines.end()) throw Error("it did not expect: {}", problem->text);
}

// Counts only for lines heard from now on, since Hear decides on a line as it comes.
void Tour::Allow(std::string_view words) {
  const std::lock_guard lock(mutex);
  allowedWords.emplace_back(words);
}

void Tour::Hush(std::string_view words) {
  const std::lock_guard lock(mutex);
  hushedWords.emplace_back(words);
}

void Tour::Narrate(std::string_view text) {
  LoggerHelper::WriteWaiting();
  Print("", text);
}

void Tour::Hear(std::string_view text, LogKind kind) {
  // The text ends where a stack trace begins, so words are never looked for in the trace.
  const std::string_view withoutStack = text.substr(0, text.find("  at "));
  const std::string_view message = foundation::TrimEnd(withoutStack);
  const bool isProblem = kind != LogKind::Info && kind != LogKind::Warning;
  const auto hasOneOf = [&](const std::vector<std::string>& words) {
    return std::ranges::any_of(words,
                               [&](const std::string& one) { return message.find(one) != message.npos; });
  };
  const std::lock_guard lock(mutex);
  // Once there are words to show, plain information is printed only if it has one of them, while
  // warnings and errors still are unless hushed. A shown word beats a hushed one.
  const bool isPlain = kind == LogKind::Info && !shownWords.empty();
  if (hasOneOf(shownWords) || (!isPlain && !hasOneOf(hushedWords)))
    Print(isProblem ? "  ! " : "  > ", WithoutStamp(message));
  // Stored even if it was not printed: a hushed error still fails the chapter unless its words are
  // allowed too.
  lines.push_back({std::string(message), isProblem && !hasOneOf(allowedWords)});
}

void Tour::Print(std::string_view speaker, std::string_view text) {
  // Only the main thread reads the clock, and others print the last time kept. The larger value
  // wins, so the times do not run backwards within a start.
  if (IsMainThread() && client.IsStarted()) gameTime = std::max(gameTime.load(), Clock::GameTime());
  fmt::print("{:7.2f}  {}{}\n", gameTime.load(), speaker, text);
  std::fflush(stdout);
}

// Gives the oldest line with these words, or the end. The caller must hold the mutex for as long
// as it uses the result.
std::vector<Tour::Line>::iterator Tour::FindLine(std::string_view words) {
  return std::ranges::find_if(lines,
                              [&](const Line& line) { return line.text.find(words) != line.text.npos; });
}
}  // namespace demo
