// In the editor a developer opens the console with the mouse and types. He hides the interface, slows the
// time, asks the server for something, holds back its messages and takes one. He fetches a text from the web,
// keeps another in the cache and turns the pages of today's log. Then the inspectors tell how the client is.

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "loader/screens/progress_bar.h"
#include "lua/api/tools/inspecting_tool.h"
#include "platform/core/clock.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/files/temporary_folder.h"
#include "platform/input/keyboard.h"
#include "platform/input/mouse.h"
#include "platform/scene/scene.h"
#include "platform/ui/debug_gui.h"

namespace demo {
namespace {
using namespace platform;

// ---- The developer's mouse and keyboard ----

using Element = DebugGui::Element;

const Element& FindElement(DebugGui::Kind kind, std::string_view text = {}) {
  const std::vector<Element>& elements = DebugGui::Instance().GetElements();
  const auto found = std::ranges::find_if(elements, [&](const Element& element) {
    return element.kind == kind && (text.empty() || element.text == text);
  });
  Tour::Expect(text.empty() ? "the console" : text, found != elements.end());
  return *found;
}

void ClickOn(Game& game, const Element& element) {
  const Vector2 middle = element.place.Min() + element.place.Size() * 0.5f;
  Mouse& mouse = Mouse::Instance();
  mouse.MoveTo({middle.x, static_cast<float>(Display::Instance().height) - middle.y});
  mouse.Press(0);
  game.tour.Step();
  mouse.Release(0);
  game.tour.Step(2);  // what a click changes is drawn in the next frame
}

void ClickOn(Game& game, std::string_view button) {
  game.tour.Tell("He clicks on \"{}\".", button);
  ClickOn(game, FindElement(DebugGui::Kind::Button, button));
}

void Enter(Game& game, std::string_view line) {
  game.tour.Tell("He types: {}", line);
  Keyboard::Instance().Type(fmt::format("{}\n", line));
  game.tour.Step(2);
}

// The console has to show this answer at last.
void EnterAndRead(Game& game, std::string_view line, std::string_view answer) {
  Enter(game, line);
  game.WatchUntil(answer, [&] { return FindElement(DebugGui::Kind::Text).text.ends_with(answer); });
}

// ---- What he tries ----

void HideTheInterface(Game& game) {
  Enter(game, "LuaFacade.CSGM('cuiroot 0')");
  ClickOn(game, "log");
  Tour::Expect("no interface", !Scenes::Find("UIRoot"));
  game.tour.Tell("Neither the interface nor the console hides the camp.");
  game.tour.TakePicture("without_interface");
  ClickOn(game, "log");
  ClickOn(game, FindElement(DebugGui::Kind::Field));
  Enter(game, "LuaFacade.CSGM('cuiroot 1')");
  Tour::Expect("the interface", bool(Scenes::Find("UIRoot")));
  game.tour.Tell("The interface is there again.");
}

void SlowTimeDown(Game& game) {
  const auto measure = [&] {
    const double start = Clock::GameTime(), realStart = Clock::RealTime();
    game.tour.Step(30);
    return (Clock::GameTime() - start) / (Clock::RealTime() - realStart);
  };
  Enter(game, "LuaFacade.CSGM('timescale 0.25 2')");
  const double speed = measure();
  game.tour.Tell("Time runs at {:.0f} %.", speed * 100);
  Tour::Expect("slow time", speed < 0.3);
  game.WatchUntil("the usual time", [] { return Clock::TimeScale() == 1; });
}

void AskTheServer(Game& game) {
  EnterAndRead(game, "@exp 50", "You have 50 points of experience.");
  Enter(game, "@shownetcontrol");
  ClickOn(game, "StopRec");
  ClickOn(game, FindElement(DebugGui::Kind::Field));
  Enter(game, "@exp 60");
  Enter(game, "@exp 70");
  game.WatchUntil("both answers", After(0.5));
  for (const auto& [button, waiting] : {std::pair("GetRecCount", "2"), std::pair("NextRec", "1")}) {
    ClickOn(game, button);
    Tour::Expect("the messages that wait", FindElement(DebugGui::Kind::Text).text.ends_with(waiting));
    game.tour.Tell("The console tells that {} wait.", waiting);
  }
  game.tour.TakePicture("messages");
  ClickOn(game, "StartRec");
  game.WatchUntil("the rest", [&] { return game.tour.HasLine("You have 70 points"); });
  ClickOn(game, FindElement(DebugGui::Kind::Field));
  Enter(game, "@shownetcontrol");
}

void UseTheWeb(Game& game, const std::string& address) {
  EnterAndRead(game, fmt::format("LuaFacade.GetHttpUrl('{}/news', print, print)", address),
               ">>> The well is open again.");
  EnterAndRead(game, fmt::format("LuaFacade.GetHttpUrl('{}/gossip', print, print)", address), ">>> 404");
}

void KeepSomething(Game& game) {
  Enter(game, "LuaFacade.SaveCache('notes', {'the gate squeaks'}, false)");
  EnterAndRead(game, "print(LuaFacade.ReadCache('notes', false)[1])", ">>> the gate squeaks");
}

void ReadTheLog(Game& game) {
  Enter(game, "LuaFacade.GetTodayLogText() print('page ' .. LuaFacade.GetCurrPage())");
  Enter(game, "LuaFacade.LastPage() print('page ' .. LuaFacade.GetCurrPage())");
  Enter(game, "print(LuaFacade.GetCurrPageContent():match('[^\\n]+'))");
}

void MakeMistakes(Game& game) {
  constexpr std::pair<const char*, const char*> Mistakes[] = {
      {"HideEverything()", "attempt to call global 'HideEverything' (a nil value)"},
      {"print('open)", "unfinished string"},
      {"LuaFacade.CSGM('sobj UIRoot')", "sobj takes other words: 2 in place of 1"},
      {"LuaFacade.CSGM('timescale slow 2')", "\"slow\" is no number"},
  };
  for (const auto& [line, answer] : Mistakes) {
    game.tour.Allow(answer);
    Enter(game, line);
    Tour::Expect(answer, FindElement(DebugGui::Kind::Text).text.find(answer) != std::string::npos);
  }
}

// ---- What the inspectors tell ----

void Inspect(Tour& tour) {
  constexpr size_t MostLines = 4;
  for (const Ref<BeInspectedBehaviour>& inspector : Scenes::FindAll<BeInspectedBehaviour>()) {
    tour.Tell("The inspector of \"{}\" tells:", inspector->GetOwner().GetName());
    for (const auto& [title, lines, color] : inspector->beInspectedObject->GetInspectingData()) {
      tour.Tell("  {}", title);
      for (size_t i = 0; i < std::min(lines.size(), MostLines); ++i) tour.Tell("    {}", lines[i]);
      if (lines.size() > MostLines) tour.Tell("    and {} more lines", lines.size() - MostLines);
    }
  }
}

void MeetTheWolf(Game& game) {
  game.WatchForOthers({"Monster"});
  game.WatchUntil("the models", [] { return Player().actor && Find("Wolf").actor; });
  game.WatchUntil("the end of the loading screen", [] { return !ProgressBar::Instance()->IsShowing; });
  RunScript("require('hud').Open()");
  game.WatchUntil("the interface", After(1));
}
}  // namespace

void PlayConsole(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  const TemporaryFolder project;  // an editor installs the package beside the content
  std::filesystem::copy(tour.ContentFolder(), project.Path(), std::filesystem::copy_options::recursive);
  tour.Options().contentFolder = project.Path();
  Phone phone(tour);
  tour.Options().platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  phone.ServeCfg("common.xml", "<isShowGMGUI>1</isShowGMGUI>");
  phone.server.Put("/news", "The well is open again.");
  phone.Start();
  {
    Game game(phone, "console");
    game.Boot();
    MeetTheWolf(game);
    ClickOn(game, "log");
    ClickOn(game, FindElement(DebugGui::Kind::Field));
    HideTheInterface(game);
    SlowTimeDown(game);
    AskTheServer(game);
    UseTheWeb(game, phone.server.Address());
    KeepSomething(game);
    ReadTheLog(game);
    MakeMistakes(game);
    Keyboard::Instance().Type("LuaFacade.CSGM('radialblur 0.3 20 0')");
    tour.Step(2);
    tour.TakePicture("console");
    Inspect(tour);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
