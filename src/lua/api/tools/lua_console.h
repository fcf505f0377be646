#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "platform/input/keyboard.h"
#include "platform/scene/component.h"

// The developers' console, over all else on the screen. It shows the last lines of the log and of the
// scripts, and takes a line: one that begins with "@" is a command for the server, and any other one runs as
// a script. "@shownetcontrol" shows buttons that hold back the server's messages and let them through one by
// one; when the console goes, all come again.
class LuaConsole final : public platform::Component {
 public:
  // Adds the console to the driver's object, or removes it. It can run anything, so it comes only where
  // `SystemConfig::isShowGMGUI` allows it.
  static void Switch(platform::SceneObject& driver);

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  void HearLog(std::string_view text);
  void HearPrint(std::string_view text);
  void AddLog(std::string text);

  void Draw();
  float DrawLog(float left, float width);
  void DrawNetControl(float left, float top);
  std::string GetShownLines() const;

  void RunInput();
  bool ExCommand(std::string_view line);
  void Remember(const std::string& line);
  void HearKey(platform::Key key);
  void StepThroughLines(int way, double& lastStep);

  std::deque<std::string> lastLogs;         // the oldest first
  std::string printInLog;                   // how the log tells what was printed last; empty once it has
  std::vector<std::string> lastRunStrings;  // the oldest first, each once
  int lastIndex = -1;                       // of the line that the field shows; one past them after a run
  bool isShowLog = false;
  bool isShowNetControl = false;
  std::string inputString;
  double upCD = 0, downCD = 0;  // the real time of the last step each way
};
