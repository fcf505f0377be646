#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "foundation/files/file_utils.h"
#include "loader/configuration/system_config_steps.h"
#include "loader/configuration/update_mgr.h"
#include "loader/screens/default_confirm_box.h"
#include "loader/screens/default_progress_bar.h"
#include "platform/core/singleton.h"
#include "support/boot_test.h"
#include "support/data_path.h"

namespace test {
using foundation::CfgTable;

inline std::string CfgFile(const CfgTable& entries) {
  std::string text = "<cfg>";
  for (const auto& [key, value] : entries) text += fmt::format("<{0}>{1}</{0}>", key, value);
  return text + "</cfg>";
}

inline std::string StoredPath(const std::string& name) { return DataPath("RuntimeResource/Config/" + name); }
inline void Store(const std::string& name, std::string_view text) {
  FileUtils::SaveText(StoredPath(name), text);
}

// Runs the first updater, or the steps of `SystemConfig`, against the stand-in.
class ConfigurationTest : public BootTest {
 protected:
  // A boot that ends with the world.
  struct Boot {
    DefaultConfirmBox box;
    DefaultProgressBar bar;
    UpdateMgr updater{box, bar};
  };
  static Boot& GetBoot() { return platform::Singleton<Boot>(); }

  std::string Url(const std::string& path) { return server.Address() + path; }
  std::vector<std::string> TakePaths() {
    std::vector<std::string> paths;
    for (const standin::RecordedRequest& request : server.TakeRequests()) paths.push_back(request.path);
    return paths;
  }

  // The chain begins at "/a". `more` stands in the file beside that.
  void StoreSystemConfig(const std::string& more = "",
                         const std::string& name = "system_config_android.xml") {
    Store(name, fmt::format(R"(<config><cfg url="{}"/>{}</config>)", Url("/a"), more));
  }
  void Update() {
    updatesDone = 0;
    GetBoot().bar.Show();
    GetBoot().updater.Update(platform::Action<>::Unowned([this] { ++updatesDone; }));
  }

  loader::SystemConfigSteps::Callback NoteAnswer() {
    return loader::SystemConfigSteps::Callback::Unowned(
        [this](bool result, bool downloadCfgResult) { answers.emplace_back(result, downloadCfgResult); });
  }
  using Answers = std::vector<std::pair<bool, bool>>;
  Answers TakeAnswers() { return std::exchange(answers, {}); }

  int updatesDone = 0;
  Answers answers;
};
}  // namespace test
