#include "lua/api/tools/lua_console.h"

#include <algorithm>
#include <sstream>
#include <thread>

#include "combat/range/draw_range_tools.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "lua/api/api_test.h"
#include "net/proxy/connection_test.h"
#include "platform/core/display.h"
#include "platform/input/mouse.h"
#include "platform/ui/debug_gui.h"
#include "view/camera/camera_manager.h"
#include "world/entity/entity_player.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// A developer with an open console, who has clicked into its field.
template <class World> struct WithConsole : World {
  using World::Step, World::FrameSeconds;

  WithConsole() {
    SystemConfig::Instance().isShowGMGUI = true;
    SwitchConsole();
    Open();
  }

  void SwitchConsole() {
    LuaConsole::Switch(*driver);
    Step();
  }
  static void Click(Vector2 place) {
    Mouse::Instance().MoveTo({place.x, static_cast<float>(Display::Instance().height) - place.y});
    Mouse::Instance().Press(0);
    Step();
    Mouse::Instance().Release(0);
    Step(FrameSeconds, 2);
  }
  static void Open() {
    Click({20, 20});
    Click(Find(DebugGui::Kind::Field)->place.Min() + Vector2{5, 5});
  }

  static const DebugGui::Element* Find(DebugGui::Kind kind) {
    const auto& elements = DebugGui::Instance().GetElements();
    const auto found = std::ranges::find(elements, kind, &DebugGui::Element::kind);
    return found == elements.end() ? nullptr : &*found;
  }
  // The lines that it shows.
  static std::vector<std::string> Read() {
    std::vector<std::string> lines;
    std::istringstream text(Find(DebugGui::Kind::Text)->text);
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    return lines;
  }
  static std::string ReadField() { return Find(DebugGui::Kind::Field)->text; }

  static void Strike(Key key, double seconds = 1) {
    Keyboard::Instance().Press(key);
    Keyboard::Instance().Release(key);
    Step(seconds);
  }
  static void Run(std::string_view line) {
    Keyboard::Instance().Type(line);
    Keyboard::Instance().Type("\n");
    Step(FrameSeconds, 2);
  }

  const Ref<SceneObject> driver =
      LuaDriver::Instance() ? Ref(LuaDriver::Instance()->GetOwner()) : SceneObject::Create("driver");
};
using Consoles = WithConsole<test::ApiTest>;
using ConsolesOnline = WithConsole<test::ConnectionTest>;

TEST_F(Consoles, TellEachLineOnceAndWithoutItsCalls) {
  Run("print('rain') print('')");
  Run("error('hail')");
  LoggerHelper::Info("snow {0}", 1);
  LoggerHelper::Error("storm");
  EngineLog::Warning("fog\nand mist");
  std::thread([] { LoggerHelper::Warning(foundation::WithoutStack("a far thunder")); }).join();
  Settle();
  Step(FrameSeconds, 2);
  EXPECT_EQ(TakeLog().size(), 4);
  EXPECT_THAT(Read(), ElementsAre(">>> print('rain') print('')", ">>> rain", ">>> ", ">>> error('hail')",
                                  HasSubstr("hail"), HasSubstr("snow 1"), "[ERROR]: storm",
                                  "[SYS_WARNING]: fog", "and mist", "[WARNING]: a far thunder"));
}

TEST_F(Consoles, ShowTheLastLinesOfTheLastTexts) {
  for (int i = 1; i <= 21; ++i) Run(fmt::format("--{}", i));
  EXPECT_EQ(Read().size(), 19);
  EXPECT_EQ(Read().front(), ">>> --3");
  Run("print(('a\\n'):rep(17) .. 'z')");
  EXPECT_EQ(Read().front(), ">>> print(('a\\n'):rep(17) .. 'z')");
  EXPECT_EQ(Read().back(), "z");
}

TEST_F(Consoles, GoBackAndForthThroughTheLastLines) {
  Strike(Key::Up);
  EXPECT_EQ(ReadField(), "|");
  for (const char* const line :
       {"--0", "--1", "--2", "--3", "--4", "--5", "--6", "--7", "--8", "--9", "--x", "--5", "--5", ""})
    Run(line);
  // After such a pause, and what the field shows then.
  constexpr std::tuple<Key, double, const char*> Steps[] = {
      {Key::Up, 0.2, "--5|"}, {Key::Up, 0.2, "--5|"}, {Key::Up, 0.2, "--x|"}, {Key::Down, 0.2, "--5|"},
      {Key::Down, 1, "--1|"}, {Key::Down, 1, "--2|"}, {Key::Up, 1, "--1|"},   {Key::Up, 1, "--5|"},
  };
  for (const auto& [key, pause, shown] : Steps) {
    Strike(key, pause);
    EXPECT_EQ(ReadField(), shown);
  }
}

TEST_F(ConsolesOnline, SendCommandsToTheServer) {
  Run("@gold 5");
  EXPECT_THAT(TakeLog(), test::Lines("there is no player"));
  servers.Run("wait_for('entry') attach('Avatar')");
  Enter();
  EntityPlayer player;
  EntityPlayer::Shared().Player = player;
  Received();
  CameraManager::GetInstance().isOpenLock = true;
  Run("@c ");
  EXPECT_FALSE(CameraManager::GetInstance().isOpenLock);
  Run("@s");
  EXPECT_TRUE(DrawRangeTools::Instance().ShowDebugRange);
  Run("@gold 5 ");
  Play();
  EXPECT_THAT(Received(), ElementsAre("gm_command_req(351, \"1,@gold 5\")"));
}

TEST_F(ConsolesOnline, HoldBackMessagesOnlyAsLongAsTheyAreThere) {
  Run("@shownetcontrol");
  const auto& elements = DebugGui::Instance().GetElements();
  const auto stop = std::ranges::find(elements, "StopRec", &DebugGui::Element::text);
  ASSERT_NE(stop, elements.end());
  Click(stop->place.Min() + Vector2{5, 5});
  const auto countWaiting = [] {
    return ServerProxy::Instance().GetRecieveQueueCount() + ServerProxy::Instance().GetHandleQueueCount();
  };
  servers.Run("wait_for('entry') attach('Avatar')");
  Enter();
  Play();
  EXPECT_GT(countWaiting(), 0);
  SwitchConsole();
  Play();
  EXPECT_EQ(countWaiting(), 0);
}

TEST_F(Consoles, GoOnAfterALineThatFails) {
  for (const char* const line : {"nothing()", "print('open)", " @gold 5", "LuaFacade.CSGM('sobj')"}) {
    Run(line);
    EXPECT_EQ(TakeLog().size(), 1) << line;
    EXPECT_EQ(ReadField(), "|") << line;
  }
}

TEST_F(Consoles, EndByACommandAndComeOnlyWhereTheyMay) {
  LuaDriver::SwitchLuaConsole.Set<&LuaConsole::Switch>();
  Run("LuaFacade.CSGM('console')");
  EXPECT_THAT(DebugGui::Instance().GetElements(), IsEmpty());
  EXPECT_FALSE(DebugGui::Instance().HasFocus());
  LoggerHelper::Info("nobody hears that");
  SwitchConsole();
  Open();
  EXPECT_THAT(Read(), IsEmpty());

  SystemConfig::Instance().isShowGMGUI = false;
  SwitchConsole();
  EXPECT_THAT(DebugGui::Instance().GetElements(), IsEmpty());
  SwitchConsole();
  EXPECT_THAT(DebugGui::Instance().GetElements(), IsEmpty());
  EXPECT_THAT(TakeLog(), test::Lines("The console is not allowed here."));
}
}  // namespace
