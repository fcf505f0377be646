/*
 * Gives table tests a client whose table files they write themselves and whose requests to the
 * loader they can read back. The constructor exports three video rows to get the bytes of a good
 * file; StartAfresh then restarts the client, chooses the source, installs a new watched loader
 * and stores the files. A test changes the bytes first and then calls StartAfresh, or StoreFiles
 * alone as long as the table is not open.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/tables/xml_data_runtime_loader.h"
#include "config/tables/xml_manager.h"
#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "loader/package/vorn_file_system.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace test {
// The client's loader, and a record of what it is asked for: "video" for a file, "video 7" for a row.
struct WatchedLoader : IXMLDataLoader {
  Bytes LoadStream(std::string_view name) override {
    asked.emplace_back(name);
    const Bytes bytes = loader.LoadStream(name);
    // Held weakly, so that expired() tells whether anyone still keeps the file in memory.
    lastFile = bytes;
    return bytes;
  }
  config::AnyRow GetValue(int32_t key, const config::TableIndex& index,
                          const config::TableType& table) override {
    asked.push_back(fmt::format("{} {}", table.name, key));
    return loader.GetValue(key, index, table);
  }
  void Forget(std::string_view name) override { loader.Forget(name); }

  XMLDataRuntimeLoader loader;
  std::vector<std::string> asked;
  std::weak_ptr<const std::string> lastFile;
};

enum class Source { LooseFiles, Package };

// A world whose table files the test writes. It begins with video, which has the rows 3, 1 and 2.
class TableFiles : public GameTest {
 protected:
  explicit TableFiles(Source source = Source::LooseFiles) : source(source) {
    SetRows("video", {"<id>3</id><path>c</path>", "<id>1</id><path>a</path>", "<id>2</id><path>b</path>"});
    // The export has to come before StartAfresh, whose restart drops the rows just set in memory.
    files["video"] = Exported("video");
    StartAfresh();
  }

  static std::string Exported(const std::string& table) {
    XMLManager::Export(table, DataPath(""));
    return platform::Files::Read(DataPath(table + ".pbuf")).value();
  }

  // No table is open then.
  void StartAfresh() {
    Restart();
    SystemConfig::Instance().ReleaseMode = source == Source::Package;
    SystemConfig::Instance().ResPath = DataPath("loose/");
    XMLManager::Instance().dataLoader = loader = std::make_shared<WatchedLoader>();
    StoreFiles();
  }

  void StoreFiles() const {
    std::map<std::string, std::string> entries;
    for (const auto& [table, bytes] : files) entries["data/pbufs/" + table + ".pbuf"] = bytes;
    if (source == Source::Package) {
      // Closed before the file is overwritten and opened again after, so that the package does not
      // change under its reader.
      VornFileSystem::Instance().Close();
      platform::Files::Write(DataPath("package"), VornFileSystem::Pack(entries));
      VornFileSystem::Instance().Init(DataPath("package"));
    } else {
      for (const auto& [path, bytes] : entries) FileUtils::SaveBytes(DataPath("loose/" + path), bytes);
    }
  }

  // Empties the record too, so each check sees only the requests made since the one before.
  std::vector<std::string> TakeAsked() const { return std::exchange(loader->asked, {}); }

  const Source source;
  std::map<std::string, std::string> files;  // by table
  std::shared_ptr<WatchedLoader> loader;
};

// "3:c 1:a", as a walk finds them.
inline std::string Walk(const GameDataTable<GameData::video>& videos) {
  std::string text;
  for (const auto& [key, row] : videos.GetEnumerator()) {
    text += fmt::format("{}{}:{}", text.empty() ? "" : " ", key, std::string_view(row->__path));
  }
  return text;
}
}  // namespace test
