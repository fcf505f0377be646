#include "lua/api/tools/lua_console.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "combat/range/draw_range_tools.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "lua/api/facade/local_player.h"
#include "lua/driver/lua_driver.h"
#include "net/proxy/remote_proxy.h"
#include "platform/core/display.h"
#include "platform/ui/debug_gui.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
struct ConsoleNames : foundation::Names<ConsoleNames> {
  const std::string StopRec = Text(20090);
  const std::string StartRec = Text(20091);
  const std::string GetRecCount = Text(20092);
  const std::string NextRec = Text(20093);
  const std::string gm_command_req = Text(20094);  // the call to the server
};

constexpr size_t MostLogs = 20, MostShownLines = 19, MostRunStrings = 10;
constexpr float KeyPause = 0.3f;  // seconds between two steps through the last lines that ran

// Pixels.
constexpr float ButtonSize = 40, RowHeight = 20, PromptWidth = 30, LogHeight = 300, NetButtonWidth = 200;

// Whether a line of the log tells of a call that led there, in the client or in a script.
bool IsCall(std::string_view line) {
  return line.starts_with("  at ") || (line.starts_with('\t') && line.find(": in ") != line.npos);
}

std::string_view WithoutCalls(std::string_view text) {
  const std::vector<std::string_view> lines = foundation::Split(text, '\n');
  const auto call = std::ranges::find_if(lines, IsCall);
  if (call != lines.end()) text = text.substr(0, call->data() - text.data());
  return foundation::Trim(text);
}
}  // namespace

void LuaConsole::Switch(SceneObject& driver) {
  if (const Ref<LuaConsole> console = driver.Get<LuaConsole>()) return Destroy(console);
  if (SystemConfig::Instance().isShowGMGUI) {
    driver.Add<LuaConsole>();
  } else {
    LoggerHelper::Warning("The console is not allowed here.");
  }
}

// All three fall silent with the console.
void LuaConsole::OnCreated() {
  LoggerHelper::Instance().SetLogDelegate(Action<std::string_view>::Of<&LuaConsole::HearLog>(this));
  LuaState::Printed().Add<&LuaConsole::HearPrint>(this);
  DebugGui::Instance().drawing.Add<&LuaConsole::Draw>(this);
}

// Nobody else could let the messages through.
void LuaConsole::OnDestroyed() { RemoteProxy::Instance().SetRecieveState(true); }

// ---- What it shows ----

// The log tells it right after, unless it leaves out such lines.
void LuaConsole::HearPrint(std::string_view text) {
  printInLog = fmt::format(" [SYS_DEBUG]: {}\n", text);
  AddLog(fmt::format(">>> {}", text));
}

void LuaConsole::HearLog(std::string_view text) {
  const std::string print = std::exchange(printInLog, {});
  if (print.empty() || !text.starts_with(print)) AddLog(std::string(WithoutCalls(text)));
}

void LuaConsole::AddLog(std::string text) {
  lastLogs.push_back(std::move(text));
  if (lastLogs.size() > MostLogs) lastLogs.pop_front();
}

std::string LuaConsole::GetShownLines() const {
  std::vector<std::string_view> lines;
  for (const std::string& text : lastLogs)
    std::ranges::copy(foundation::Split(text, '\n'), std::back_inserter(lines));
  const size_t first = lines.size() - std::min(lines.size(), MostShownLines);
  return fmt::format("{}", fmt::join(lines.begin() + first, lines.end(), "\n"));
}

void LuaConsole::Draw() {
  const float width = static_cast<float>(Display::Instance().width) - ButtonSize;
  if (DebugGui::Instance().Button({0, 0, ButtonSize, ButtonSize}, "log")) isShowLog = !isShowLog;
  const float top = isShowLog ? DrawLog(ButtonSize, width) : 0;
  if (isShowNetControl) DrawNetControl(ButtonSize, top);
}

// Gives where the panel ends.
float LuaConsole::DrawLog(float left, float width) {
  DebugGui& gui = DebugGui::Instance();
  const std::string lines = GetShownLines();
  const float height = std::max(LogHeight, DebugGui::HeightOf(lines));
  gui.Text({left, 0, width, height}, lines);
  gui.Text({left, height, PromptWidth, RowHeight}, ">>>");
  const bool runs = gui.Button({left + width - ButtonSize, height, ButtonSize, RowHeight}, "->");
  gui.TextField("input", {left + PromptWidth, height, width - PromptWidth - ButtonSize, RowHeight},
                inputString, [this](Key key) { HearKey(key); });
  if (runs) RunInput();
  return height + RowHeight;
}

void LuaConsole::DrawNetControl(float left, float top) {
  RemoteProxy& proxy = RemoteProxy::Instance();
  const ConsoleNames& names = ConsoleNames::Instance();
  const auto isClicked = [&](const std::string& caption) {
    const Rect place = {left, std::exchange(top, top + RowHeight), NetButtonWidth, RowHeight};
    return DebugGui::Instance().Button(place, caption);
  };
  if (isClicked(names.StopRec)) proxy.SetRecieveState(false);
  if (isClicked(names.StartRec)) proxy.SetRecieveState(true);
  const bool counts = isClicked(names.GetRecCount), takesOne = isClicked(names.NextRec);
  if (takesOne) proxy.RevieveOne();
  if (counts || takesOne) AddLog(fmt::to_string(proxy.GetRecieveQueueCount() + proxy.GetHandleQueueCount()));
}

// ---- What it does ----

// What a script raises ends this frame's drawing, and is logged there.
void LuaConsole::RunInput() {
  const std::string line = std::exchange(inputString, {});
  if (line.empty()) return;
  if (line == "@shownetcontrol") {
    isShowNetControl = !isShowNetControl;
    return;
  }
  AddLog(fmt::format(">>> {}", line));
  Remember(line);
  if (!ExCommand(line)) LuaDriver::Instance()->DoString(line);
}

// False for a line that is no command.
bool LuaConsole::ExCommand(std::string_view line) {
  constexpr int32_t GmCommand = 351;  // as the servers number it
  if (!line.starts_with('@')) return false;
  const std::string_view command = foundation::Trim(line);
  if (command == "@c") {
    CameraManager::GetInstance().isOpenLock = false;
  } else if (command == "@s") {
    DrawRangeTools::Instance().ShowDebugRange = !DrawRangeTools::Instance().ShowDebugRange;
  } else {
    lua_api::LocalPlayer().RpcCall(ConsoleNames::Instance().gm_command_req,
                                   {GmCommand, fmt::format("1,{}", command)});
  }
  return true;
}

void LuaConsole::Remember(const std::string& line) {
  std::erase(lastRunStrings, line);
  lastRunStrings.push_back(line);
  if (lastRunStrings.size() > MostRunStrings) lastRunStrings.erase(lastRunStrings.begin());
  lastIndex = static_cast<int>(lastRunStrings.size());
}

void LuaConsole::HearKey(Key key) {
  if (key == Key::Enter) RunInput();
  if (key == Key::Up) StepThroughLines(-1, upCD);
  if (key == Key::Down) StepThroughLines(1, downCD);
}

void LuaConsole::StepThroughLines(int way, double& lastStep) {
  const int count = static_cast<int>(lastRunStrings.size());
  const double now = EnginePropUtils::Now();
  if (count == 0 || now - lastStep < KeyPause) return;
  lastStep = now;
  lastIndex += way;
  if (lastIndex < 0) lastIndex = count - 1;
  if (lastIndex >= count) lastIndex = 0;
  inputString = lastRunStrings[lastIndex];
}
