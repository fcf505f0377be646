#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/text_utils.h"
#include "foundation/time/timer_heap.h"
#include "foundation/upload/full_log_uploader.h"
#include "foundation/upload/log_uploader.h"
#include "foundation/upload/upload_log_mgr.h"
#include "lua/api/facade/local_player.h"
#include "lua/api/facade/lua_facade.h"
#include "lua/api/server/upload_log_manager.h"
#include "lua/api/tools/gm_manager.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/script/binding.h"
#include "view/input/player_operate_log.h"

// The log and its pages, what the operator hears, and what developers try.
namespace lua_api {
namespace {
using namespace platform;
using Text = std::string_view;

// ---- Today's log, page by page ----

// A log of exactly full pages ends with an empty one.
struct LogPages {
  static constexpr int32_t PAGE_SIZE = 50;  // lines
  static constexpr uint64_t Megabyte = 1 << 20, LargestLog = 100 * Megabyte;

  void Load();
  std::string GetCurrPageContent() const;

  std::optional<std::vector<std::string>> m_tempLogTexts;  // the lines, while they are loaded
  int32_t m_currPage = 0;
  int32_t m_totalPage = 0;  // the number of the last one
};

std::vector<std::string> ReadLines(const std::string& path, uint64_t size) {
  if (size > LogPages::LargestLog)
    return {fmt::format("Log file over size: {} \nsize: {}M", path, size / LogPages::Megabyte)};
  const std::string text = Files::Read(path).value_or("");
  std::vector<Text> lines = foundation::Split(text, '\n');
  if (lines.back().empty()) lines.pop_back();  // the last line ends with a break, too
  return {lines.begin(), lines.end()};
}

void LogPages::Load() {
  LoggerHelper::WriteWaiting();
  const std::string& path = LoggerHelper::GetLogWriter().LogFilePath();
  const std::optional<uint64_t> size = Files::Size(path);
  if (!size) return;
  m_tempLogTexts = ReadLines(path, *size);
  m_currPage = m_totalPage = static_cast<int32_t>(m_tempLogTexts->size()) / PAGE_SIZE;
}

std::string LogPages::GetCurrPageContent() const {
  if (!m_tempLogTexts) throw Error("no log is loaded");
  const size_t first = PAGE_SIZE * m_currPage, end = std::min(first + PAGE_SIZE, m_tempLogTexts->size());
  std::string content;
  for (size_t i = first; i < end; ++i) content += (*m_tempLogTexts)[i] + '\n';
  return content;
}

LogPages& Pages() { return Singleton<LogPages>(); }

void OpenTodayLogFile() {
  const std::string& path = LoggerHelper::GetLogWriter().LogFilePath();
  if (Files::Exists(path)) Application::OpenFile(path);
}

void AddLogRows(FacadeRows& rows) {
  rows.Method("WriteInfoLog", [](Text msg) { LoggerHelper::Info(msg); })
      .Method("SetDebugLogEnable", &EngineLog::SetEnabled)
      .Method("GetTodayLogText", [] { Pages().Load(); })
      .Method("GetCurrPage", [] { return Pages().m_currPage; })
      .Method("GetTotalPage", [] { return Pages().m_totalPage; })
      .Method("LastPage", [] { Pages().m_currPage = std::max(0, Pages().m_currPage - 1); })
      .Method("NextPage", [] { Pages().m_currPage = std::min(Pages().m_totalPage, Pages().m_currPage + 1); })
      .Method("GetCurrPageContent", [] { return Pages().GetCurrPageContent(); })
      .Method("ClearLog", [] { Pages().m_tempLogTexts.reset(); })
      .Method("OpenTodayLogFile", &OpenTodayLogFile);
}

// ---- What the operator hears ----

void AddUploads(FacadeRows& rows) {
  // Who reports: some of that goes to both uploaders.
  constexpr struct {
    const char* name;
    std::string LogUploader::*ofErrors;
    std::string FullLogUploader::*ofLogs = nullptr;
  } Senders[] = {
      {"SetServerId", &LogUploader::ServerId, &FullLogUploader::ServerId},
      {"SetAccount", &LogUploader::Account, &FullLogUploader::Account},
      {"SetAvatarName", &LogUploader::AvatarName},
      {"SetSceneId", &LogUploader::SceneId},
  };
  for (const auto& [name, ofErrors, ofLogs] : Senders) {
    rows.Method(name, [ofErrors = ofErrors, ofLogs = ofLogs](Text value) {
      LogUploader::GetInstance().*ofErrors = value;
      if (ofLogs) FullLogUploader::GetInstance().*ofLogs = value;
    });
  }
  rows.Method("SetParas",
              [](std::optional<Text> paras) { LogUploader::GetInstance().Paras += paras.value_or(""); })
      .Method("GetParas", [] { return LogUploader::GetInstance().Paras; })
      .Method("UploadBug", ToService<&LogUploader::UploadBug>)
      .Method("CheckFullUploadLog", ToService<&FullLogUploader::CheckUpload>)
      .Method("SetUploadLogHead", [](Text head) { UploadLogMgr::GetInstance().ContentHead = head; })
      .Method("SetUploadLogServer", ToService<&UploadLogMgr::UpdateUrl>)
      .Method("UploadInfo", ToService<&UploadLogManager::UploadInfo>)
      .Method("UploadLog", ToService<&UploadLogManager::UploadLog>)
      .Method("SetPlayerOperateLogOpen", ToService<&PlayerOperateLog::SetPlayerOperateLogOpen>)
      .Method("AddPlayerOperateLog", ToService<&PlayerOperateLog::AddPlayerOperateLog>);
}

// ---- What developers try ----

void SetIsPrintDamageLog() {
  bool& isOn = CombatSystemTools::Shared().IsPrintDamageLog;
  isOn = !isOn;
  EngineLog::Info(fmt::format("IsPrintDamageLog: {}", foundation::ToText(isOn)));
}

struct WeaponTest {
  bool State = false;  // the player takes his weapons next, and doesn't put them away
};

// The weapons follow when his hand is there.
void TestLuaCall() {
  constexpr uint32_t HandMs = 400;
  bool& takes = Singleton<WeaponTest>().State;
  EntityPlayer& player = LocalPlayer();
  ACTAnimationController& animation = *player.actor->animationController;
  takes ? animation.IdleToReady() : animation.ReadyToIdle();
  const auto move = [&player, packsUp = !takes] {
    if (player.actor) player.actor->equipController->PackUpWeapon(packsUp);
  };
  TimerHeap::AddTimer(HandMs, 0, Action<>::Of(player, move));
  takes = !takes;
}
}  // namespace

void AddLogs(FacadeRows& rows) {
  AddLogRows(rows);
  AddUploads(rows);
  rows.Method("CSGM", ToService<&GMManager::ProcessCommand>)
      .Method("SetIsPrintDamageLog", &SetIsPrintDamageLog)
      .Method("TestLuaCall", &TestLuaCall)
      .Field("State", &WeaponTest::State, Singleton<WeaponTest>);
}
}  // namespace lua_api
