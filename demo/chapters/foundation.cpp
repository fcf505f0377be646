/*
 * Runs the base services of the client one after the other, without a game: texts, worker threads,
 * timers, events, fades, tables for scripts, the chat filter and the log. Callbacks and scripts
 * mostly report by writing log lines, and the tour then looks for those lines to see whether they
 * ran, in which order and on which thread. The texts come first, since that step starts the tour
 * and sets the log levels on which the others rely. The log file comes last, because it is
 * searched for a line from the events.
 */
#include "demo/chapters.h"
#include "engine/core/text/ui_chat_manager.h"
#include "engine/core/update/game_tween_utils.h"
#include "engine/start/script_runner.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/table_text/cs_lua_table_utils.h"
#include "foundation/table_text/table_codec.h"
#include "foundation/text/default_language.h"
#include "foundation/time/timer_heap.h"
#include "platform/core/clock.h"
#include "platform/core/pool.h"
#include "platform/data/lua_table.h"
#include "platform/render/material.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "platform/script/lua_state.h"

namespace demo {
namespace {
using namespace platform;
using foundation::DriverHost;

constexpr int32_t EventMismatchTextId = 11222;

void LoadTheTexts(Tour& tour) {
  tour.StartBare();
  const std::string& text = a10001::GetString(EventMismatchTextId);
  // The float nearest to 2.345 lies a little above it, so two decimals give 2.35, the ending that
  // is checked below.
  const std::string tip =
      foundation::Format(DefaultLanguage::GetString("downloading"), "patch.pkg", 1, 3, 2.345f);
  tour.Tell("Both text tables are loaded. Text {} is \"{}\".", EventMismatchTextId, text);
  tour.Tell("The loader's tip for a download is \"{}\".", tip);
  Tour::Expect("a text of each", !text.empty() && tip.ends_with("2.35 MB"));

  // Each line would also come back from the engine log, as a DEBUG line.
  using enum LogLevel;
  // INFO and EXCEPT must stay in this mask, because later steps wait for lines of these two
  // levels.
  LoggerHelper::Instance().CurrentLogLevels = INFO | WARNING | ERROR | EXCEPT | CRITICAL;
}

// The line itself carries the proof: it says "main" only if this runs on the main thread, and the
// caller looks for exactly those words.
void TakeDigest(std::string digest) {
  LoggerHelper::Info("{0} arrives on the {1} thread", digest, IsMainThread() ? "main" : "wrong");
}

void HearFromAWorker(Tour& tour) {
  tour.Tell("A worker digests a million letters, and hands the result over.");
  // The digest is an argument of `Invoke`, so it is worked out here on the worker, and only the
  // finished text is handed over. The lambda captures nothing, so the worker shares no local with
  // the waiting function.
  Pool::Run([] {
    DriverHost::Invoke(Action<std::string>::Of<&TakeDigest>(),
                       MD5Utils::CreateMD5(std::string(1'000'000, 'a')));
  });
  tour.StepUntil("the result arrive", [&] { return tour.HasLine("arrives"); });
  tour.ExpectLine("7707d6ae4e027c70eea2a935c2296f21 arrives on the main thread");
}

struct Metronome : Object {
  void Beat() { ++beats; }
  int beats = 0;
};

void RunTimers(Tour& tour) {
  constexpr int32_t IntervalMs = 100;
  Metronome real, game;
  TimerHeap::AddTimer(0, IntervalMs, Action<>::Of<&Metronome::Beat>(&real));
  FrameTimerHeap::AddTimer(0, IntervalMs, Action<>::Of<&Metronome::Beat>(&game));
  tour.Tell("Two timers beat every {} ms, one on real time and one on game time.", IntervalMs);
  tour.Step();

  const auto playASecond = [&](float timeScale, std::string_view words, int realBeats, int gameBeats) {
    // Beats from before this moment, such as those in the step after the timers were added, don't
    // count.
    real.beats = game.beats = 0;
    Clock::SetTimeScale(timeScale);
    // The end is set on real time, since game time would never reach it during the pause.
    const double end = Clock::RealTime() + 1;
    // Half a frame is added so as to stop at the frame nearest to the end. With frames of 0.03 s
    // it stops at 0.99, as 0.99 + 0.015 is above 1, and not at 1.02.
    tour.StepUntil("a second pass", [&] { return Clock::RealTime() + Clock::RealDelta() / 2 > end; });
    tour.Tell("  {:<28}{:2} beats on real time, {:2} on game time", words, real.beats, game.beats);
    Tour::Expect("about so many beats",
                 std::abs(real.beats - realBeats) <= 1 && std::abs(game.beats - gameBeats) <= 1);
  };
  playASecond(1, "a second at full speed:", 10, 10);
  playASecond(0, "a second of pause:", 0, 0);
  // The real timer made no beat during the pause and now makes up for it: 10 missed beats and 10
  // of this second are 20. Game time ran for only half a second, which gives 5.
  playASecond(0.5f, "at half speed, catching up:", 20, 5);
  playASecond(0.5f, "another at half speed:", 10, 5);
  // Back to full speed, or the steps after this one would run at half speed.
  Clock::SetTimeScale(1);
}

void Select(uint32_t entityId) { LoggerHelper::Info("entity {0} is selected", entityId); }

void Greet(uint32_t entityId) {
  if (entityId == 0) throw Error("there is no entity {}", entityId);
  LoggerHelper::Info("entity {0} is greeted", entityId);
}

void SurviveAListener(Tour& tour) {
  const std::string& touch = TouchEvents::Instance().ON_TOUCH_ENTITY;
  // `Greet` has to be added before `Select`. It is the one that raises, and the check that
  // `Select` wasn't reached rests on this order.
  EventDispatcher::AddEventListener<&Greet>(touch);
  EventDispatcher::AddEventListener<&Select>(touch);

  tour.Tell("Two listeners hear \"{}\". The first raises, which ends that trigger.", touch);
  // The suffix makes the argument unsigned, the type that both listeners take.
  EventDispatcher::TriggerEvent(touch, 0u);
  tour.ExpectLine("[EXCEPT]: there is no entity 0");
  Tour::Expect("the trigger end", !tour.HasLine("is selected"));

  tour.Tell("The next trigger reaches both.");
  EventDispatcher::TriggerEvent(touch, 7u);
  tour.ExpectLine("entity 7 is greeted");
  tour.ExpectLine("entity 7 is selected");
}

void FadeOut(Tour& tour) {
  const Ref<SceneObject> warning = SceneObject::Create("Warning");
  const Ref<MeshRenderer> renderer = warning->Add<MeshRenderer>();
  ShaderDescription mark;
  mark.floats.Set("_InternalAlpha", 1);
  mark.colors.Set("_BaseColor", Color::White);
  const Ref<Material> shared = Material::Create(Shader::Create("Mark", mark));
  renderer->SetSharedMaterial(shared);
  const auto alphaOf = [](Ref<Material> material) { return material->GetColor("_BaseColor").a; };

  tour.Tell("A warning on the ground fades out, after 0.2 s and in 30 frames.");
  GameTweenUtils::instance().AddTween(*warning, 0, 0.2f, 1, Color::White, GameTweenType::SUB);
  // Each mark is a limit from above: the loop tells the alpha of the first step at which it has
  // come down to 0.7, then 0.35, then nothing at all.
  for (const float mark : {0.7f, 0.35f, 0.0f}) {
    tour.StepUntil("the fade go on", [&] { return alphaOf(renderer->GetOwnMaterial()) <= mark; });
    tour.Tell("  its alpha is {:.2f}", alphaOf(renderer->GetOwnMaterial()));
  }
  // The fade is read from the renderer's own material. Were it to change the shared one,
  // everything else drawn with that would fade too.
  Tour::Expect("the shared material stay as it was", alphaOf(shared) == 1);
}

void SendATable(Tour& tour) {
  const auto position = std::make_shared<LuaTable>();
  position->Add(1, 1.5f);
  position->Add(2, -2);
  LuaTable hero;
  hero.Add("name", "O'Hara");
  hero.Add("hp", 120);
  hero.Add("pos", position);
  std::string text = CommonUtils::PackLuaTable(hero);
  tour.Tell("A table becomes text:    {}", text);

  // The id goes in before the last character, which closes the table. The number is 2^53 + 1, the
  // smallest positive whole number that a double can't hold, so a way through a double would
  // change its last digit and the line expected below would not appear.
  text.insert(text.size() - 1, ",s002id=L9007199254740993");
  const std::shared_ptr<LuaTable> converted = CSLuaTableUtils::ParseLuaTable(text);
  Tour::Expect("a chunk", converted != nullptr);
  tour.Tell("With an id of 64 bits, as a server would add it, that becomes a chunk for a script:");
  tour.Tell("  {}", converted->GetLuaString());

  const Ref<engine::ScriptRunner> scripts = DriverHost::GetObject().Add<engine::ScriptRunner>();
  scripts->script = "tour/foundation";
  // The script's name is set before this step and its state is used after it, so the runner has a
  // frame in which to start before `ShowHero` is called.
  tour.Step();
  scripts->GetState()->Call("ShowHero", converted->GetLuaString());
  tour.ExpectLine("O'Hara has 120 hit points, stands at (1.5, -2) and has the id 9007199254740993.");
}

void FilterAChatLine(Tour& tour) {
  constexpr std::string_view Typed = "You scoundrel, 坏蛋! gold  for sale";
  const std::string shown = UIChatManager::Instance().FilterWords(Typed);
  tour.Tell("A player types \"{}\". The others read \"{}\".", Typed, shown);
  // Each match becomes a single star, however long it is. "gold  for sale" gives one star for
  // three words, in spite of its doubled space.
  Tour::Expect("three stars", shown == "You *, *! *");
}

void ShowTheLog(Tour& tour) {
  // Comes before the file is read, as the check at the end needs the lines of the earlier steps to
  // be in it.
  LoggerHelper::Release();
  const std::string& path = LoggerHelper::GetLogWriter().LogFilePath();
  // A file that can't be loaded counts as empty, and then the last check fails.
  const std::string log = FileUtils::LoadFile(path).value_or("");
  tour.Tell("The day's log file, {}, here without its stacks:", StringExternsions::FileName(path));
  for (const std::string_view line : foundation::Split(log, '\n')) {
    // Cuts off the stack. Where there is none, `find` gives npos and the whole line stays. A line
    // that begins with "  at " becomes empty and is left out.
    const std::string_view words = line.substr(0, line.find("  at "));
    if (!words.empty()) tour.Tell("  {}", words);
  }
  Tour::Expect("the lines in the file", log.find("entity 7 is selected") != log.npos);
}
}  // namespace

void PlayFoundation(Tour& tour) {
  LoadTheTexts(tour);
  HearFromAWorker(tour);
  RunTimers(tour);
  SurviveAListener(tour);
  FadeOut(tour);
  SendATable(tour);
  FilterAChatLine(tour);
  ShowTheLog(tour);
}
}  // namespace demo
