#include "tools/content_builder/config_table.h"

#include <algorithm>
#include <memory>

#include "config/tables/xml_manager.h"
#include "config/xml/security_parser.h"
#include "config/xml/xml_data_decoder.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/files/files.h"
#include "platform/files/temporary_folder.h"

namespace builder {
namespace {
using platform::Error;

// Takes the place of the decoder's log file.
class Complaints final : public ILogHelper {
 public:
  void BeginSaveLog(std::string_view) override {}
  void Log(std::string_view content) override {
    if (++count > MostTold) return;
    if (count > 1) told += "; ";
    told += foundation::OneLine(foundation::Trim(content));
  }
  void LogError(std::string_view content) override { Log(content); }
  void EndSaveLog() override {}

  void ExpectNone() const {
    if (count > 0) throw Error("{}", told);
  }

 private:
  static constexpr int MostTold = 3;  // of a bad cell, only the third line tells where it is

  int count = 0;
  std::string told;
};

// The decoder would take a tag inside a cell, or a text behind one, and make of the cell what nobody meant.
void CheckCells(const config::XmlNode& root) {
  for (const config::XmlNode& row : root) {
    for (const config::XmlNode& cell : row) {
      if (cell.HasChildren())
        throw Error("there is a tag inside the cell {}", foundation::OneLine(cell.ToXml()));
      if (cell.isTextOutside)
        throw Error("\"{}\" stands behind a cell {}", foundation::OneLine(foundation::Trim(cell.text)),
                    cell.tag);
    }
  }
}

void CheckColumns(const config::TableType& table, const config::XmlNode& root) {
  const auto columns = table.columns.subspan(1);  // a second id would be passed over, too
  for (const auto& [id, cells] : XMLDataDecoder::xml2Dic(root)) {
    for (const config::XmlCell& cell : cells) {
      if (std::ranges::find(columns, cell.column, &config::Column::name) == columns.end())
        throw Error("row {} has the unknown column {}", id, cell.column);
    }
  }
}

std::string Exported(std::string_view name) {
  const platform::TemporaryFolder folder;
  XMLManager::Export(name, folder.Path());
  return platform::Files::Read(fmt::format("{}/{}{}", folder.Path(), name, XMLManager::PBUF_SUFFIX)).value();
}
}  // namespace

std::string ConfigTableFile(std::string_view name, const std::string& xml) {
  const auto complaints = std::make_shared<Complaints>();
  XMLDataDecoder::Instance().s_logHelper = complaints;
  XMLManager::Reload(name, xml);
  complaints->ExpectNone();
  const SecurityParser document(xml);
  CheckCells(document.Root());
  CheckColumns(config::GetTable(name), document.Root());
  return Exported(name);
}
}  // namespace builder
